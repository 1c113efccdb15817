#include "foundation/Module.h"

#include "items/BlacksmithDataManager.h"
#include "items/ItemPages.h"
#include "items/bag/CurrencyInfoPopupUiHandler.h"
#include "items/bag/EquipmentInfoPopupUiHandler.h"
#include "items/bag/InventoryMenuUiHandler.h"
#include "items/bag/ItemInfoPopupUiHandler.h"
#include "items/blacksmith/BlacksmithCraftPopupUiHandler.h"
#include "items/blacksmith/BlacksmithMenuUiHandler.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
    &BlacksmithCraftPopupUiHandler::Info,
    &BlacksmithCraftResultPopupUiHandler::Info,
    &BlacksmithCraftingPopupUiHandler::Info,
    &BlacksmithMenuUiHandler::Info,
    &CurrencyInfoPopupUiHandler::Info,
    &EquipmentInfoPopupUiHandler::Info,
    &InventoryMenuUiHandler::Info,
    &ItemInfoPopupUiHandler::Info,
    &LootboxLoadingUIHandler::Info,
};

void InstallServices(Container& container) { container.Bind<BlacksmithDataManager>(); }

}  // namespace

Module ItemsModule() { return {.Game = InstallServices, .Components = components, .Pages = {ItemPages()}}; }

}  // namespace ZVK

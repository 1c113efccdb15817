#include "items/Components.h"

#include "views/AmountPicker.h"
#include "items/bag/CurrencyInfoPopupUiHandler.h"
#include "items/bag/EquipmentInfoPopupUiHandler.h"
#include "items/bag/InventoryMenuUiHandler.h"
#include "items/bag/ItemInfoPopupUiHandler.h"
#include "items/blacksmith/BlacksmithCraftPopupUiHandler.h"
#include "items/blacksmith/BlacksmithMenuUiHandler.h"
#include "heroes/equipment/EquipmentPopups.h"
#include "heroes/equipment/EquipmentView.h"
#include "heroes/equipment/EquippableMenuUiHandler.h"
#include "heroes/equipment/SkinDetailPopupUiHandler.h"
#include "heroes/mudra/MudraDetailPopupUiHandler.h"
#include "heroes/mudra/MudraViews.h"

namespace ZVK {

Engine::ComponentTable ItemComponents() {
    static constexpr const Engine::ComponentInfo& (*all[])() = {
        &AmountPicker::Info,
        &BlacksmithCraftingPopupUiHandler::Info,
        &BlacksmithCraftPopupUiHandler::Info,
        &BlacksmithCraftResultPopupUiHandler::Info,
        &BlacksmithMenuUiHandler::Info,
        &CurrencyInfoPopupUiHandler::Info,
        &EquipmentDetailPopupUiHandler::Info,
        &EquipmentInfoPopupUiHandler::Info,
        &EquipmentItemView::Info,
        &EquipmentView::Info,
        &EquippableMenuUiHandler::Info,
        &HeroEquipmentDetailPopupUiHandler::Info,
        &InventoryMenuUiHandler::Info,
        &ItemInfoPopupUiHandler::Info,
        &LootboxLoadingUIHandler::Info,
        &MudraCostView::Info,
        &MudraDetailPopupUiHandler::Info,
        &MudraEvolvePopupUiHandler::Info,
        &MudraRankupPopupUiHandler::Info,
        &MudraRerollPopupUiHandler::Info,
        &MudraStatsView::Info,
        &MudraUnlockPopupUiHandler::Info,
        &SkinDetailPopupUiHandler::Info,
    };
    return all;
}

}  // namespace ZVK

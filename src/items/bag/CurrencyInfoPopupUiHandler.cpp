#include "items/bag/CurrencyInfoPopupUiHandler.h"

#include "data/items/ItemCollectionService.h"
#include "data/items/ItemExtensions.h"
#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationManager.h"
#include "foundation/RecordTexts.h"
#include "views/InventoryItemView.h"

namespace ZVK {

DEFINE_COMPONENT(CurrencyInfoPopupUiHandler, FIELDS(_itemName, _itemType, _itemDescription, _itemView), EVENTS())

void CurrencyInfoPopupUiHandler::DisplayCurrencyItemInfo(const Shared::ItemDataModel& item, int amount) {
    std::string name = GetName(item), description = GetDescription(item);
    if (name.empty()) name = _itemCollectionService->GetGeneralName(item.ItemId);
    if (description.empty()) description = _itemCollectionService->GetGeneralDescription(item.ItemId);
    _itemView->Init(item, static_cast<float>(amount));
    Say(name, Item::GetItemType(&item), description);
}

void CurrencyInfoPopupUiHandler::DisplayCurrencyOnlyInfo(Shared::CurrencyType type) {
    Shared::CurrencyRewardItem held(type, _player->GetCurrency(type));
    _itemView->Init(&held);
    Say(_itemCollectionService->GetCurrencyName(type), Localize("SYSTEM_ITEM_TYPE", "CURRENCY", "Currency"),
        _itemCollectionService->GetCurrencyDescription(type));
}

void CurrencyInfoPopupUiHandler::Say(const std::string& name, const std::string& type, const std::string& description) {
    _itemName->SetValue(name);
    _itemType->SetValue(type);
    _itemDescription->SetValue(description);
    Show();
}

}  // namespace ZVK

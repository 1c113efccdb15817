#include "items/bag/EquipmentInfoPopupUiHandler.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ControlGroup.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "foundation/WhileShown.h"
#include "heroes/equipment/EquipmentView.h"
#include "items/bag/InventoryMenuUiHandler.h"
#include "views/AmountPicker.h"
#include "views/DisplayPlayerDataHandler.h"

namespace ZVK {

DEFINE_COMPONENT(EquipmentInfoPopupUiHandler,
    FIELDS(_view, _equipmentDescription, _equipmentSellResourceAmount, _picker, _sellItem, _controls), EVENTS())

void EquipmentInfoPopupUiHandler::OnCreate() {
    InfoPopupUiHandler::OnCreate();
    _picker->Changed.Add(On(&EquipmentInfoPopupUiHandler::DisplayAmount));
    _sellItem->Clicked.Add(On([this] {
        ShowChoicePopupSignal question(
            "popup.equipment_sell_confirmation", {}, On(&EquipmentInfoPopupUiHandler::SellItem));
        question.IsDestructive = true;
        _signalManager->Fire(question);
    }));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] { Count(_picker->Amount()); });
}

void EquipmentInfoPopupUiHandler::DisplayEquipmentInfo(const std::string& itemId) {
    _piece = _itemDataLibrary->GetItemEquipment(itemId);
    if (!_piece) return;
    Show();
    _equipmentDescription->SetValue(GetDescription(*_piece));
    _controls->SetInteractable(true);
    Count(0);
}

void EquipmentInfoPopupUiHandler::Count(int chosen) {
    int held = _player->GetItemCount(_piece->ItemId);
    _view->Show(*_piece, nullptr, held);
    _picker->Begin(held, chosen);
    DisplayAmount();
}

void EquipmentInfoPopupUiHandler::DisplayAmount() {
    _sellItem->Object().SetActive(_picker->Amount() > 0);
    _equipmentSellResourceAmount->SetValue(ToCurrency(_picker->Amount() * _piece->SellPrice));
}

void EquipmentInfoPopupUiHandler::SellItem() {
    _controls->SetInteractable(false);
    _playerBag->SellBag(_piece->ItemId, _picker->Amount(), On([this](auto reply) {
        _controls->SetInteractable(true);
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.equipment_sell_failed");
        if (IsActiveAndEnabled()) FadeOut();
        _inventoryMenuUiHandler->RefreshInventory(false);
        _displayPlayerDataHandler->DisplayPlayerData();
    }));
}

}  // namespace ZVK

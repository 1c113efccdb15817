#include "heroes/equipment/EquipmentPopups.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/WhileShown.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "heroes/equipment/EquipmentView.h"
#include "heroes/equipment/EquippableMenuUiHandler.h"

namespace ZVK {

DEFINE_COMPONENT(
    EquipmentDetailPopupUiHandler, FIELDS(_view, _changeEquippableButton, _removeEquippableButton), EVENTS())
DEFINE_COMPONENT(HeroEquipmentDetailPopupUiHandler, FIELDS(_view), EVENTS())

void EquipmentDetailPopupUiHandler::OnCreate() {
    InfoPopupUiHandler::OnCreate();
    _changeEquippableButton->Clicked.Add(On(&EquipmentDetailPopupUiHandler::Change));
    _removeEquippableButton->Clicked.Add(On(&EquipmentDetailPopupUiHandler::Remove));
    // What isn't worn any more can't be taken off.
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] {
        auto hero = _playerHeroes->HeroFrontDetails.Find(_screen->Hero()->RosterId);
        bool isWorn = hero && (*hero)->GetEquipment(_slot) == _itemId;
        if (_removeEquippableButton->Object().IsActive() && !isWorn) FadeOut();
    });
}

void EquipmentDetailPopupUiHandler::ShowEquippableActionDetail(
    const std::string& itemId, bool canChange, bool canRemove) {
    const Shared::ItemEquipment* piece = _items->GetItemEquipment(itemId);
    if (!piece) return;
    _itemId = itemId;
    _slot = piece->EquipSlot;
    Show();
    _view->Show(*piece, _screen->Hero().get());
    _changeEquippableButton->Object().Parent()->SetActive(canChange || canRemove);  // or its place stays empty
    _changeEquippableButton->Object().SetActive(canChange);
    _removeEquippableButton->Object().SetActive(canRemove);
}

void EquipmentDetailPopupUiHandler::Change() {
    FadeOut(On([this] { _menu->ShowEquippableEquipmentMenu(_screen->Hero()->RosterId, _slot); }));
}

void EquipmentDetailPopupUiHandler::Remove() {
    _removeEquippableButton->SetInteractable(false);
    std::string rosterId = _screen->Hero()->RosterId;
    _playerHeroes->UnequipHero(rosterId, _slot, _itemId, On([this, rosterId, slot = _slot](auto reply) {
        _removeEquippableButton->SetInteractable(true);
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.not_done");
        if (_audioManager) _audioManager->PlaySfx("SFX_ItemUnequip");
        if (IsActiveAndEnabled()) FadeOut();
        if (_menu->IsActiveAndEnabled()) _menu->ShowEquippableEquipmentMenu(rosterId, slot);
        _screen->DisplayZiviDetail();
    }));
}

void HeroEquipmentDetailPopupUiHandler::Show(const Shared::ItemEquipment& piece, const Hero::HeroFrontDetail& hero) {
    Show();
    _view->Show(piece, &hero);
}

}  // namespace ZVK

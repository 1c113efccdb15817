#include "heroes/EquippableSlotView.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "heroes/ZiviLevelUpHandler.h"
#include "heroes/equipment/EquipmentPopups.h"
#include "heroes/equipment/EquippableMenuUiHandler.h"
#include "heroes/mudra/MudraDetailPopupUiHandler.h"
#include "heroes/mudra/MudraSignals.h"
#include "heroes/mudra/MudraViews.h"
#include "views/InventoryItemView.h"

namespace ZVK {

DEFINE_COMPONENT(EquippableSlotView,
    FIELDS(_inventoryItemView, _equipmentSlotButton, _modularViewComponents, _lockImage, _animator), EVENTS())

void EquippableSlotView::SetSlotLockState(bool isLocked) { _lockImage->SetActive(isLocked); }

void EquippableSlotView::ShowItem(bool hasItem, Callback<> action) {
    for (const auto& part : _modularViewComponents) part->SetActive(!hasItem && !_lockImage->IsActive());
    _inventoryItemView->Object().SetActive(hasItem);
    _equipmentSlotButton->Clicked.Set(hasItem ? Callback<>() : action);
    if (hasItem) _inventoryItemView->SetOnClick(std::move(action));
}

// ---- Equipment

DEFINE_COMPONENT(EquipmentSlotView, FIELDS(_equipSlotType), EVENTS())

void EquipmentSlotView::SetupSlotView(const Shared::HeroRosterData& hero) {
    auto detail = _playerHeroes->HeroFrontDetails.Find(hero.RosterId);
    if (!detail) return Log::Error("HeroFrontDetail Null");
    const std::string& itemId = (*detail)->GetEquipment(_equipSlotType);
    const Shared::ItemDataModel* item = _itemDataLibrary->GetItemData(itemId);
    if (item) _inventoryItemView->Init(*item, 0);
    ShowItem(item != nullptr, On([this, rosterId = hero.RosterId, itemId, isWorn = item != nullptr] {
        if (isWorn)
            _equipmentDetail->ShowEquippableActionDetail(itemId, true, true);
        else
            _equippableMenu->ShowEquippableEquipmentMenu(rosterId, _equipSlotType);
    }));

    bool isNew = item && hero.RosterId == _currentRosterId && itemId != _currentItemId;
    if (isNew) _animator->SetTrigger("SlotEquip");
    _currentRosterId = hero.RosterId;
    _currentItemId = itemId;
}

// ---- The mudra

DEFINE_COMPONENT(MudraSlotView, FIELDS(_notification), EVENTS())

void MudraSlotView::SetupSlotView(const Shared::HeroRosterData& hero) {
    auto detail = _playerHeroes->HeroFrontDetails.Find(hero.RosterId);
    if (!detail) return Log::Error("HeroFrontDetail Null");
    bool isOpen = _playerProgress->CurrentCampaignChapterInt() >= _conditions->ChapterNeeded &&
                  (*detail)->Level() >= _conditions->LevelNeeded;
    auto mudra = isOpen ? _playerBag->GetMudra(hero.RosterId) : nullptr;
    SetSlotLockState(!isOpen);
    _notification->SetActive(isOpen && !mudra);
    if (mudra) _inventoryItemView->SetMudra(mudra.get());
    ShowItem(mudra != nullptr, On([this, isOpen, isUnlocked = mudra != nullptr, rosterId = hero.RosterId] {
        if (!isOpen)
            _signalManager->Fire(ShowPopupSignal(
                "popup.zividetail_mudra_locked", {{"Chapter", std::to_string(_conditions->ChapterNeeded)},
                                                     {"Level", std::to_string(_conditions->LevelNeeded)}}));
        else if (isUnlocked)
            _mudraDetailPopup->ShowMudraDetail(rosterId);
        else
            _mudraUnlockPopup->ShowPopup(On([this, rosterId] {
                _raising->Settle(On([this, rosterId] { Unlock(rosterId); }));  // its levels count
            }));
    }));
}

void MudraSlotView::Unlock(const std::string& rosterId) {
    auto unlocked = [this, rosterId](const auto& reply) {
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.mudra_failed");
        auto hero = _playerHeroes->HeroFrontDetails.Find(rosterId);
        if (!reply->PlayerMudra || !hero) return;
        _mudraDetailPopup->Celebrate(rosterId);
        _signalManager->Fire(
            MudraUnlockedSignal(DescribeHero(**hero), ToLower(NameOf(GetPower(reply->PlayerMudra.get())))));
    };
    _playerBag->UnlockMudra(rosterId, On(unlocked));
}

}  // namespace ZVK

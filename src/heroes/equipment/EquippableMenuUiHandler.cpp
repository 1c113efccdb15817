#include "heroes/equipment/EquippableMenuUiHandler.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "heroes/ZiviEquipHandler.h"
#include "heroes/equipment/EquipmentPopups.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "views/InventoryItemView.h"

namespace ZVK {

// ---- A row

DEFINE_COMPONENT(EquipmentItemView,
    FIELDS(_equippableNameText, _equippableAmountText, _equippableRatingText, _actionButton, _itemView), EVENTS())

void EquipmentItemView::InitEquipmentItemView(const Shared::ItemEquipment& piece, int amount, Callback<> onEquip,
    Callback<> onLook) {
    _equippableNameText->SetValue(GetName(piece));
    _equippableAmountText->SetValue(std::to_string(amount));
    _equippableRatingText->SetValue(std::to_string(piece.Rating));
    _actionButton->Clicked.Set(std::move(onEquip));
    _itemView->Init(piece, 0, std::move(onLook));
}

void EquipmentItemView::SetInteractable(bool isInteractable) { _actionButton->SetInteractable(isInteractable); }

// ---- The list

DEFINE_COMPONENT(EquippableMenuUiHandler,
    FIELDS(_title, _equippedContainer, _noEquipmentInfo, _nothingFits, _equippedName, _equippedRating,
        _equippedItemView, _rows, _scroll, _back, _closeFull),
    EVENTS())

void EquippableMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    for (const auto& button : {_back, _closeFull}) button->Clicked.Add({this, [this] { CloseScreen(); }});
}

void EquippableMenuUiHandler::ShowEquippableEquipmentMenu(const std::string& rosterId, Hero::EquipSlotType slot) {
    auto hero = _playerHeroes->HeroFrontDetails.ValueOr(rosterId, nullptr);
    if (!hero) return;
    _hero = hero;
    _slot = slot;
    if (!IsActiveAndEnabled()) Show();
    _title->SetValue(GetEquipmentType(slot));
    SetCurrentEquippedEquipment();
    SetEquippableEquipmentList();
}

void EquippableMenuUiHandler::SetCurrentEquippedEquipment() {
    const Shared::ItemEquipment* worn = _items->GetItemEquipment(_hero->GetEquipment(_slot));
    _equippedContainer->SetActive(worn != nullptr);
    _noEquipmentInfo->SetActive(!worn);
    if (!worn) return;
    _equippedName->SetValue(GetName(*worn));
    _equippedRating->SetValue(std::to_string(worn->Rating));
    _equippedItemView->Init(*worn, 0,
        {this, [this, worn] { _popup->ShowEquippableActionDetail(worn->ItemId, false, true); }});
}

void EquippableMenuUiHandler::SetEquippableEquipmentList() {
    _rows.Clear();
    _playerBag->SortInventory();
    for (const auto& [itemId, amount] : _player->InventoryItems()) {
        const Shared::ItemEquipment* piece = Item::IsShard(itemId) ? nullptr : _items->GetItemEquipment(itemId);
        if (!piece || piece->EquipSlot != _slot || amount <= 0) continue;
        auto wearer = piece->ClassBonus.Class;
        if (wearer != Hero::HeroClassType::None && wearer != _hero->HeroClassType()) continue;
        Callback<> equip{this, [this, id = itemId] { OnEquipEquipment(id); }};
        Callback<> look{this, [this, id = itemId] { _popup->ShowEquippableActionDetail(id, false, false); }};
        _rows.Add([&](EquipmentItemView& row) {
            row.SetInteractable(true);
            row.InitEquipmentItemView(*piece, amount, equip, look);
        });
    }
    _nothingFits->SetActive(_rows.Count() == 0);
    _scroll->SetVerticalPosition(1);
}

void EquippableMenuUiHandler::OnEquipEquipment(const std::string& itemId) {
    auto lock = [this](bool isLocked) {
        for (size_t i = 0; i < _rows.Count(); ++i) _rows[i].SetInteractable(!isLocked);
    };
    lock(true);
    _playerHeroes->EquipHero(_hero->RosterId, _slot, itemId, {this, [this, lock, itemId](auto reply) {
        lock(false);
        if (!reply->IsSuccess) return _signalManager->Fire(ShowPopupSignal("popup.equip_failed"));
        FadeOut();
        if (_audioManager) _audioManager->PlaySfx("SFX_ItemEquip");
        _equipment->CheckEquipableItems(_hero->HeroClassType());
        _analytics->TrackHeroModify_Equip(itemId);
        OnItemEquipped();
    }});
}

}  // namespace ZVK

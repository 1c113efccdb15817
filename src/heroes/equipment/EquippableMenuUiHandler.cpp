#include "heroes/equipment/EquippableMenuUiHandler.h"

#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "foundation/WhileShown.h"
#include "heroes/HeroSignals.h"
#include "heroes/ZiviEquipHandler.h"
#include "heroes/equipment/EquipmentPopups.h"
#include "heroes/equipment/SkinDetailPopupUiHandler.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "views/InventoryItemView.h"

namespace ZVK {

// ---- A row

DEFINE_COMPONENT(EquipmentItemView,
    FIELDS(_equippableNameText, _equippableAmountText, _equippableRatingText, _equippableRatingGO,
        _equippableActionButtonText, _actionButton, _itemView),
    EVENTS())

void EquipmentItemView::InitEquipmentItemView(
    const Shared::ItemEquipment& piece, int amount, Callback<> onEquip, Callback<> onLook) {
    SetEquippableView(piece, amount, std::move(onEquip), std::move(onLook));
    _equippableRatingGO->SetActive(true);
    _equippableRatingText->SetValue(std::to_string(piece.Rating));
    _equippableActionButtonText->SetStringID("BUTTON_EQUIP");
}

void EquipmentItemView::InitEquipmentItemView(
    const Shared::ItemSkin& skin, int amount, Callback<> onEquip, Callback<> onLook) {
    SetEquippableView(skin, amount, std::move(onEquip), std::move(onLook));
    _equippableRatingGO->SetActive(false);
    _equippableActionButtonText->SetStringID(amount != 0 ? "BUTTON_EQUIP" : "BUTTON_TRY");
}

void EquipmentItemView::SetEquippableView(
    const Shared::ItemDataModel& item, int amount, Callback<> onEquip, Callback<> onLook) {
    _equippableNameText->SetValue(GetName(item));
    _equippableAmountText->SetValue(std::to_string(amount));
    _actionButton->Clicked.Set(std::move(onEquip));
    _itemView->Init(item, 0, std::move(onLook));
}

void EquipmentItemView::SetInteractable(bool isInteractable) { _actionButton->SetInteractable(isInteractable); }

// ---- The list

DEFINE_COMPONENT(EquippableMenuUiHandler,
    FIELDS(_title, _equippedContainer, _noEquipmentInfo, _equippedEquippableRatingGO, _noEquippableWornText,
        _nothingFits, _equippedName, _equippedRating, _equippedItemView, _rows, _scroll, _back, _closeFull),
    EVENTS())

void EquippableMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    for (const auto& button : {_back, _closeFull}) button->Clicked.Add(On([this] { CloseScreen(); }));
    // A skin may have been bought meanwhile.
    WhileShown<PlayerRewardAddedSignal>(*_signalManager, this, [this] {
        if (_wearer && !Object().IsLeaving) ShowSkins();
    });
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, &EquippableMenuUiHandler::ShowAgain);
}

void EquippableMenuUiHandler::ShowAgain() {
    if (Object().IsLeaving) return;
    std::string rosterId = _rosterId;
    if (!_playerHeroes->HeroFrontDetails.Contains(rosterId)) return FadeOut();
    _wearer ? ShowEquippableSkinMenu(rosterId) : ShowEquippableEquipmentMenu(rosterId, _slot);
}

void EquippableMenuUiHandler::ShowEquippableEquipmentMenu(const std::string& rosterId, Hero::EquipSlotType slot) {
    auto hero = _playerHeroes->HeroFrontDetails.ValueOr(rosterId, nullptr);
    if (!hero) return;
    _rosterId = rosterId;
    _hero = hero;
    _slot = slot;
    _wearer = nullptr;
    if (!IsActiveAndEnabled()) Show();
    _title->SetValue(GetEquipmentType(slot));
    _noEquippableWornText->SetStringID("LABEL_NOT_WEAR_EQUIPMENT");
    _nothingFits->SetStringID("LABEL_NOTHING_FITS");
    SetCurrentEquippedEquipment();
    SetEquippableEquipmentList();
}

void EquippableMenuUiHandler::SetCurrentEquippedEquipment() {
    const Shared::ItemEquipment* worn = _items->GetItemEquipment(_hero->GetEquipment(_slot));
    _equippedContainer->SetActive(worn != nullptr);
    _noEquipmentInfo->SetActive(!worn);
    if (!worn) return;
    _equippedEquippableRatingGO->SetActive(true);
    _equippedName->SetValue(GetName(*worn));
    _equippedRating->SetValue(std::to_string(worn->Rating));
    _equippedItemView->Init(
        *worn, 0, On([this, worn] { _popup->ShowEquippableActionDetail(worn->ItemId, false, true); }));
}

void EquippableMenuUiHandler::SetEquippableEquipmentList() {
    _rows.Clear();
    _playerBag->SortInventory();
    for (const auto& [itemId, amount] : _player->InventoryItems()) {
        const Shared::ItemEquipment* piece = Item::IsShard(itemId) ? nullptr : _items->GetItemEquipment(itemId);
        if (!piece || piece->EquipSlot != _slot || amount <= 0) continue;
        auto wearer = piece->ClassBonus.Class;
        if (wearer != Hero::HeroClassType::None && wearer != _hero->HeroClassType()) continue;
        Callback<> equip = On([this, id = itemId] { OnEquipEquipment(id); });
        Callback<> look = On([this, id = itemId] { _popup->ShowEquippableActionDetail(id, false, false); });
        _rows.Add([&](EquipmentItemView& row) {
            row.SetInteractable(true);
            row.InitEquipmentItemView(*piece, amount, equip, look);
        });
    }
    _nothingFits->Object().SetActive(_rows.Count() == 0);
    _scroll->SetVerticalPosition(1);
}

void EquippableMenuUiHandler::OnEquipEquipment(const std::string& itemId) {
    SetRowsInteractable(false);
    _playerHeroes->EquipHero(_hero->RosterId, _slot, itemId, On([this, itemId](auto reply) {
        SetRowsInteractable(true);
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.equip_failed");
        if (IsActiveAndEnabled()) FadeOut();
        if (_audioManager) _audioManager->PlaySfx("SFX_ItemEquip");
        _equipment->CheckEquipableItems(_hero->HeroClassType());
        _analytics->TrackHeroModify_Equip(itemId);
        OnItemEquipped();
    }));
}

void EquippableMenuUiHandler::SetRowsInteractable(bool areInteractable) {
    for (size_t i = 0; i < _rows.Count(); ++i) _rows[i].SetInteractable(areInteractable);
}

// ---- Skins

void EquippableMenuUiHandler::ShowEquippableSkinMenu(const std::string& rosterId) {
    auto hero = _playerHeroes->HeroRosterDictionary.ValueOr(rosterId, nullptr);
    if (!hero) return Log::Error("RosterId Not Found");
    _rosterId = rosterId;
    if (!IsActiveAndEnabled()) Show();
    _title->SetValue(Localize("EQUIPMENT", "HEADER_SKIN"));
    _noEquippableWornText->SetStringID("LABEL_NOT_WEAR_SKIN");
    _nothingFits->SetStringID("LABEL_NO_OTHER_SKIN");
    _wearer = hero;
    ShowSkins();
    _scroll->SetVerticalPosition(1);
}

void EquippableMenuUiHandler::ShowSkins() {
    SetCurrentEquippedSkin(*_wearer);
    SetEquippableSkinList(*_wearer);
}

void EquippableMenuUiHandler::SetCurrentEquippedSkin(const Shared::HeroRosterData& hero) {
    const Shared::ItemSkin* worn = hero.Skin.empty() ? nullptr : _items->GetItemSkinData(hero.Skin);
    _equippedContainer->SetActive(worn != nullptr);
    _noEquipmentInfo->SetActive(!worn);
    if (!worn) return;
    _equippedEquippableRatingGO->SetActive(false);
    _equippedName->SetValue(GetName(*worn));
    bool canBuy = _playerHeroes->TemporarySkinRosterIdDictionary.Contains(hero.RosterId) &&
                  _player->GetItemCount(worn->ItemId) == 0;
    _equippedItemView->Init(*worn, 0,
        On([this, worn, canBuy] { _skinPopup->ShowEquippableActionDetail(worn->ItemId, false, true, canBuy); }));
}

void EquippableMenuUiHandler::SetEquippableSkinList(const Shared::HeroRosterData& hero) {
    _rows.Clear();
    const std::string* before = _playerHeroes->TemporarySkinRosterIdDictionary.Find(hero.RosterId);  // still the hero's
    for (const Shared::ItemSkin* skin : _items->GetCompatibleSkin(hero.HeroId)) {
        int amount = _player->GetItemCount(skin->ItemId);
        // One that was bought while it is tried on can be kept on.
        bool isWorn = skin->ItemId == hero.Skin && !(before && amount > 0);
        if (Item::IsShard(skin->ItemId) || isWorn) continue;
        Callback<> equip = On([this, rosterId = hero.RosterId, id = skin->ItemId, amount] {
            amount != 0 ? EquipSkin(rosterId, id) : EquipTemporarySkin(rosterId, id);
        });
        Callback<> look = On([this, id = skin->ItemId, canBuy = amount == 0 && (!before || skin->ItemId != *before)] {
            _skinPopup->ShowEquippableActionDetail(id, false, false, canBuy);
        });
        _rows.Add([&](EquipmentItemView& row) {
            row.SetInteractable(true);
            row.InitEquipmentItemView(*skin, amount, equip, look);
        });
    }
    _nothingFits->Object().SetActive(_rows.Count() == 0);
}

void EquippableMenuUiHandler::EquipSkin(const std::string& rosterId, const std::string& skinId) {
    SetRowsInteractable(false);
    _equipment->EquipSkin(rosterId, skinId, On([this, skinId](auto reply) {
        SetRowsInteractable(true);
        if (!reply->IsSuccess) return;
        if (IsActiveAndEnabled()) FadeOut();
        OnSkinEquipped();
        _signalManager->Fire(SkinUsedSignal(skinId, 1));
    }));
}

void EquippableMenuUiHandler::EquipTemporarySkin(const std::string& rosterId, const std::string& skinId) {
    _equipment->EquipTemporarySkin(rosterId, skinId, On([this] {
        FadeOut();
        OnSkinEquipped();
    }));
}

}  // namespace ZVK

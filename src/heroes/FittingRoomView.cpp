#include "heroes/FittingRoomView.h"

#include "data/items/ItemDataLibrary.h"
#include "data/items/ItemExtensions.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "engine/Animator.h"
#include "engine/widgets/Button.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "heroes/HeroSignals.h"
#include "heroes/ZiviDetailUiHandler.h"
#include "heroes/ZiviEquipHandler.h"
#include "heroes/equipment/EquippableMenuUiHandler.h"
#include "heroes/equipment/SkinDetailPopupUiHandler.h"
#include "views/InventoryItemView.h"

#include <algorithm>

namespace ZVK {

// ---- One look

DEFINE_COMPONENT(
    SkinEquipItemView, FIELDS(_itemView, _selectedDefault, _selectedTry, _defaultSkin, _inUseSkin), EVENTS())

void SkinEquipItemView::InitDefault(const Hero::HeroFrontData& hero) {
    _itemId.clear();
    _assetId = hero.DefaultSkinAssetId;
    _isIllustrated = false;
    _isOwned = true;
    _itemView->SetHero(hero.HeroData.HeroId);
}

void SkinEquipItemView::Init(const Hero::HeroFrontData& hero, const Shared::ItemSkin& skin, int amount) {
    _itemId = skin.ItemId;
    _assetId = Item::GetIllustAssetId(skin);
    _isIllustrated = !_assetId.empty();
    if (!_isIllustrated) _assetId = Item::GetVisualAssetId(skin, hero);
    _itemView->SetSkin(skin);
    SetAmount(amount);
}

void SkinEquipItemView::SetAmount(int amount) {
    _isOwned = amount > 0;
    _itemView->SetAmount(static_cast<float>(amount));
}

void SkinEquipItemView::SetOnClick(Callback<> onClick) { _itemView->SetOnClick(std::move(onClick)); }

void SkinEquipItemView::SetWorn(bool isWorn) {
    _isWorn = isWorn;
    _isOwned |= isWorn;  // the bag doesn't count what is worn
    _inUseSkin->SetActive(isWorn);
    _defaultSkin->SetActive(!isWorn && _itemId.empty());
    if (isWorn) _itemView->HideAmount();
}

void SkinEquipItemView::SetSelected(bool isSelected) {
    _selectedDefault->SetActive(isSelected && _isWorn);
    _selectedTry->SetActive(isSelected && !_isWorn);
}

// ---- The room

DEFINE_COMPONENT(FittingRoomView,
    FIELDS(
        _looks, _equipOrBuyButton, _unequipButton, _nextButton, _prevButton, _infoButton, _textEquipButton, _noSkins),
    EVENTS())

void FittingRoomView::OnCreate() {
    _equipOrBuyButton->Clicked.Add(On(&FittingRoomView::EquipOrBuy));
    _unequipButton->Clicked.Add(On(&FittingRoomView::Unequip));
    _infoButton->Clicked.Add(On([this] {
        bool hasOther = _last > 1 || _worn == 0;
        _skinDetailPopup->ShowEquippableActionDetail(
            Selected().ItemId(), hasOther, _selected == _worn, !IsOwnCurrentSkin());
    }));
    _nextButton->Clicked.Add(On([this] { SetSelectedSkin(std::min(_selected + 1, _last)); }));
    _prevButton->Clicked.Add(On([this] { SetSelectedSkin(std::max(_selected - 1, 0)); }));
    _equippableMenu->OnSkinEquipped.Add(On([this] { _screen->PlayEquipSkinAnimation(); }));
    _signalManager->Subscribe<PlayerRewardAddedSignal>(this, &FittingRoomView::CountSkins);
}

// One may have been bought meanwhile. It is still the one that the hero tries on.
void FittingRoomView::CountSkins() {
    if (_rosterId.empty()) return;
    for (int i = 1; i <= _last; ++i) {
        SkinEquipItemView& view = LookAt(i);
        view.SetAmount(_player->GetItemCount(view.ItemId()));
        view.SetWorn(i == _worn);
    }
    SetButtons();
}

void FittingRoomView::ShowEquippableSkinMenu(const Shared::HeroRosterData& hero) {
    _rosterId = hero.RosterId;
    const Hero::HeroFrontData& data = _screen->Hero()->FrontData;
    auto skins = _items->GetCompatibleSkin(hero.HeroId);
    std::erase_if(skins, [](const auto* skin) { return Item::IsShard(skin->ItemId); });
    _last = static_cast<int>(skins.size());

    std::string worn = _playerHeroes->TemporarySkinRosterIdDictionary.ValueOr(_rosterId, hero.Skin);
    _worn = _selected = 0;
    _looks.Show(skins.size() + 1, [&](SkinEquipItemView& view, size_t place) {
        int index = static_cast<int>(place);
        if (place == 0)
            view.InitDefault(data);
        else
            view.Init(data, *skins[place - 1], _player->GetItemCount(skins[place - 1]->ItemId));
        view.SetOnClick(On([this, index] { SetSelectedSkin(index); }));
        if (view.ItemId() == worn) _worn = index;
        if (view.ItemId() == hero.Skin) _selected = index;
    });
    _wearsUnknown = _worn == 0 && !worn.empty();
    for (int i = 0; i <= _last; ++i) {
        LookAt(i).SetWorn(i == _worn);
        LookAt(i).SetSelected(i == _selected);
    }
    SetButtons();
}

void FittingRoomView::SetSelectedSkin(int index) {
    if (index == _selected) return;
    EndTrial();
    Selected().SetSelected(false);
    _selected = index;
    Selected().SetSelected(true);
    if (Selected().IsIllustrated())
        _screen->DisplayIllustration(Selected().AssetId());
    else
        _screen->DisplayZivi3D(Selected().AssetId());
    SetButtons();
}

// A skin from the list is tried on until the player looks at another.
void FittingRoomView::EndTrial() {
    if (!_playerHeroes->TemporarySkinRosterIdDictionary.Contains(_rosterId)) return;
    _playerHeroes->UnequipTemporarySkin(_rosterId, {});
    _screen->DisplayZiviDetail();
}

void FittingRoomView::SetButtons() {
    _unequipButton->Object().SetActive(_selected == _worn && (_worn != 0 || _wearsUnknown));
    _equipOrBuyButton->Object().SetActive(_selected != _worn);
    _textEquipButton->SetStringID(IsOwnCurrentSkin() ? "BUTTON_EQUIP_SKIN" : "BUTTON_BUY_SKIN");
    _infoButton->Object().SetActive(_selected != 0);
    _noSkins->SetActive(_last == 0);
    _prevButton->Object().SetActive(_selected > 0);
    _nextButton->Object().SetActive(_selected < _last);
}

// The buttons wait for the answer.
void FittingRoomView::EquipOrBuy() {
    if (!IsOwnCurrentSkin()) return _screen->BuySkin(Selected().ItemId());
    std::string skin = Selected().ItemId();
    if (skin.empty()) return Unequip();
    _equipOrBuyButton->SetInteractable(false);
    _equipment->EquipSkin(_rosterId, skin, On([this, skin](auto reply) {
        _equipOrBuyButton->SetInteractable(true);
        if (!reply->IsSuccess) return;
        _screen->PlayEquipSkinAnimation();
        _signalManager->Fire(SkinUsedSignal(skin, 1));
    }));
}

void FittingRoomView::Unequip() {
    _unequipButton->SetInteractable(false);
    _equipOrBuyButton->SetInteractable(false);
    _equipment->UnequipSkin(_rosterId, On([this](auto reply) {
        _unequipButton->SetInteractable(true);
        _equipOrBuyButton->SetInteractable(true);
        if (reply->IsSuccess) _screen->PlayEquipSkinAnimation();
    }));
}

// ---- Its slot

DEFINE_COMPONENT(SkinSlotView, FIELDS(), EVENTS())

void SkinSlotView::SetupSlotView(const Shared::HeroRosterData& hero) {
    bool isOpen = _playerProgress->Place() >= CampaignPlaces::ChapterOne;
    const Shared::ItemDataModel* skin = isOpen ? _itemDataLibrary->GetItemData(hero.Skin) : nullptr;
    SetSlotLockState(!isOpen);
    if (skin) _inventoryItemView->Init(*skin, 0);
    ShowItem(skin != nullptr, On([this, isOpen] {
        if (isOpen)
            _screen->OpenFittingRoom();
        else
            _signalManager->Fire(ShowPopupSignal("popup.zividetail_skin_locked"));
    }));
    if (skin && hero.RosterId == _currentRosterId && hero.Skin != _currentItemId) _animator->SetTrigger("SlotEquip");
    _currentRosterId = hero.RosterId;
    _currentItemId = hero.Skin;
}

}  // namespace ZVK

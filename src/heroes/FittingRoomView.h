#pragma once

#include "engine/widgets/Rows.h"
#include "heroes/EquippableSlotView.h"

namespace ZVK {

class LocalizationObject;
class PlayerDataManager;
class SkinDetailPopupUiHandler;
class ZiviDetailUiHandler;
class ZiviEquipHandler;

namespace Hero {
struct HeroFrontData;
}
namespace Shared {
struct ItemSkin;
}

// One look in the fitting room: the hero's usual one, or a skin, with how many of it the player has.
class SkinEquipItemView : public Component {
    COMPONENT(SkinEquipItemView, Component)
public:
    void InitDefault(const Hero::HeroFrontData& hero);
    void Init(const Hero::HeroFrontData& hero, const Shared::ItemSkin& skin, int amount);
    void SetOnClick(Callback<> onClick);
    void SetWorn(bool isWorn);
    void SetSelected(bool isSelected);
    void SetAmount(int amount);

    const std::string& ItemId() const { return _itemId; }  // empty for the usual look
    bool IsOwned() const { return _isOwned; }
    const std::string& AssetId() const { return _assetId; }
    bool IsIllustrated() const { return _isIllustrated; }

private:
    Ref<InventoryItemView> _itemView;
    Ref<SceneObject> _selectedDefault, _selectedTry;  // around the look that is worn, and one that is looked at
    Ref<SceneObject> _defaultSkin, _inUseSkin;
    std::string _itemId, _assetId;
    bool _isOwned = true, _isIllustrated = false, _isWorn = false;
};

// Where heroes try on skins, below the hero on its screen. Looking changes nothing; only the button does.
class FittingRoomView : public Component {
    COMPONENT(FittingRoomView, Component)
public:
    void ShowEquippableSkinMenu(const Shared::HeroRosterData& hero);
    void SetSelectedSkin(int index);
    void ResetSkin() { SetSelectedSkin(_worn); }  // to the look that is worn

    bool IsUsingTemporarySkin() const { return _selected != _worn; }
    bool IsOwnCurrentSkin() const { return Selected().IsOwned(); }
    const std::string& CurrentTemporarySkin() const { return Selected().ItemId(); }  // empty for the usual look
    const std::string& CurrentAssetId() const { return Selected().AssetId(); }

protected:
    void OnCreate() override;

private:
    SkinEquipItemView& LookAt(int index) const { return _looks[static_cast<size_t>(index)]; }
    SkinEquipItemView& Selected() const { return LookAt(_selected); }
    void EquipOrBuy();
    void Unequip();
    void SetButtons();
    void CountSkins();
    void EndTrial();

    Rows<SkinEquipItemView> _looks;  // the usual one first
    Ref<Button> _equipOrBuyButton, _unequipButton, _nextButton, _prevButton, _infoButton;
    Ref<LocalizationObject> _textEquipButton;
    Ref<SceneObject> _noSkins;

    Inject<ZiviDetailUiHandler> _screen;
    Inject<ZiviEquipHandler> _equipment;
    Inject<SkinDetailPopupUiHandler> _skinDetailPopup;
    Inject<EquippableMenuUiHandler> _equippableMenu;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerDataManager> _player;
    Inject<Item::ItemDataLibrary> _items;
    Inject<SignalManager> _signalManager;

    std::string _rosterId;
    int _worn = 0, _selected = 0, _last = 0;
    bool _wearsUnknown = false;  // a skin of a later version, shown as the usual look
};

// The skin that a hero wears. It leads to the fitting room.
class SkinSlotView : public EquippableSlotView {
    COMPONENT(SkinSlotView, EquippableSlotView)
public:
    void SetupSlotView(const Shared::HeroRosterData& hero) override;

private:
    Inject<ZiviDetailUiHandler> _screen;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    std::string _currentRosterId, _currentItemId;  // shown last
};

}  // namespace ZVK

#pragma once

#include "engine/Component.h"
#include "records/Stats.h"

namespace Engine {
class Animator;
class Button;
}  // namespace Engine

namespace ZVK {

class EquipmentDetailPopupUiHandler;
class EquippableMenuUiHandler;
class InventoryItemView;
class MudraDetailPopupUiHandler;
class MudraUnlockPopupUiHandler;
class PlayerBag;
class PlayerHeroes;
class PlayerProgress;
class SignalManager;
class ZiviLevelUpHandler;

namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct HeroRosterData;
struct MudraConditions;
}  // namespace Shared

using namespace Engine;

// What a hero wears in one place, from "heroes/slot": an item, an empty slot that offers what fits, or a closed one.
class EquippableSlotView : public Component {
    COMPONENT(EquippableSlotView, Component)
public:
    virtual void SetupSlotView(const Shared::HeroRosterData& hero) = 0;
    virtual void OnLevelUp(const Shared::HeroRosterData&) {}  // some open with a level

protected:
    void SetSlotLockState(bool isLocked);
    // A tap runs the action, whether on the item or on the empty slot.
    void ShowItem(bool hasItem, Callback<> action);

    Ref<InventoryItemView> _inventoryItemView;
    Ref<Button> _equipmentSlotButton;
    std::vector<Ref<SceneObject>> _modularViewComponents;  // of an empty slot
    Ref<SceneObject> _lockImage;
    Ref<Animator> _animator;

    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerBag> _playerBag;
    Inject<PlayerProgress> _playerProgress;
    Inject<SignalManager> _signalManager;
};

// A weapon, armour, a helmet or boots.
class EquipmentSlotView : public EquippableSlotView {
    COMPONENT(EquipmentSlotView, EquippableSlotView)
public:
    void SetupSlotView(const Shared::HeroRosterData& hero) override;

private:
    Hero::EquipSlotType _equipSlotType = Hero::EquipSlotType::Weapon;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    Inject<EquippableMenuUiHandler> _equippableMenu;
    Inject<EquipmentDetailPopupUiHandler> _equipmentDetail;
    std::string _currentRosterId, _currentItemId;  // shown last
};

// The hero's mudra, which opens late in the game, for heroes who have come far.
class MudraSlotView : public EquippableSlotView {
    COMPONENT(MudraSlotView, EquippableSlotView)
public:
    void SetupSlotView(const Shared::HeroRosterData& hero) override;
    void OnLevelUp(const Shared::HeroRosterData& hero) override { SetupSlotView(hero); }

private:
    void Unlock(const std::string& rosterId);

    Ref<SceneObject> _notification;  // the hero can have one
    Inject<const Shared::MudraConditions> _conditions;
    Inject<ZiviLevelUpHandler> _raising;
    Inject<MudraDetailPopupUiHandler> _mudraDetailPopup;
    Inject<MudraUnlockPopupUiHandler> _mudraUnlockPopup;
};

}  // namespace ZVK

#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"
#include "records/Stats.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;
class EquipmentDetailPopupUiHandler;
class InventoryItemView;
class PlayerBag;
class PlayerDataManager;
class PlayerHeroes;
class ZiviEquipHandler;

namespace Hero {
class HeroFrontDetail;
}
namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct ItemEquipment;
}

// A piece of the bag that fits, with a button that puts it on. Its layout is "items/equipment-row".
class EquipmentItemView : public Component {
    COMPONENT(EquipmentItemView, Component)
public:
    void InitEquipmentItemView(const Shared::ItemEquipment& piece, int amount, Callback<> onEquip, Callback<> onLook);
    void SetInteractable(bool isInteractable);

private:
    Ref<Text> _equippableNameText, _equippableAmountText, _equippableRatingText;
    Ref<Button> _actionButton;
    Ref<InventoryItemView> _itemView;
};

// What a hero could wear in one place, under what it wears there.
class EquippableMenuUiHandler : public BaseScreenUiHandler {
    COMPONENT(EquippableMenuUiHandler, BaseScreenUiHandler)
public:
    void ShowEquippableEquipmentMenu(const std::string& rosterId, Hero::EquipSlotType slot);
    Event<> OnItemEquipped;

protected:
    void OnCreate() override;

private:
    void SetCurrentEquippedEquipment();
    void SetEquippableEquipmentList();
    void OnEquipEquipment(const std::string& itemId);

    Ref<Text> _title;
    Ref<SceneObject> _equippedContainer, _noEquipmentInfo, _nothingFits;
    Ref<Text> _equippedName, _equippedRating;
    Ref<InventoryItemView> _equippedItemView;
    Rows<EquipmentItemView> _rows;
    Ref<ScrollView> _scroll;
    Ref<Button> _back, _closeFull;

    Inject<EquipmentDetailPopupUiHandler> _popup;
    Inject<ZiviEquipHandler> _equipment;
    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerBag> _playerBag;
    Inject<Item::ItemDataLibrary> _items;
    Inject<AnalyticDataManager> _analytics;

    std::shared_ptr<Hero::HeroFrontDetail> _hero;
    Hero::EquipSlotType _slot = Hero::EquipSlotType::Weapon;
};

}  // namespace ZVK

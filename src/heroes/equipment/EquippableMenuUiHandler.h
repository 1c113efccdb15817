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
class LocalizationObject;
class PlayerBag;
class PlayerDataManager;
class PlayerHeroes;
class SkinDetailPopupUiHandler;
class ZiviEquipHandler;

namespace Hero {
class HeroFrontDetail;
}
namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct HeroRosterData;
struct ItemDataModel;
struct ItemEquipment;
struct ItemSkin;
}  // namespace Shared

// A piece of the bag that fits, or a skin, with a button that puts it on. Its layout is "heroes/equipment-row".
class EquipmentItemView : public Component {
    COMPONENT(EquipmentItemView, Component)
public:
    void InitEquipmentItemView(const Shared::ItemEquipment& piece, int amount, Callback<> onEquip, Callback<> onLook);
    // One that the player doesn't have can be tried on.
    void InitEquipmentItemView(const Shared::ItemSkin& skin, int amount, Callback<> onEquip, Callback<> onLook);
    void SetInteractable(bool isInteractable);

private:
    void SetEquippableView(const Shared::ItemDataModel& item, int amount, Callback<> onEquip, Callback<> onLook);

    Ref<Text> _equippableNameText, _equippableAmountText, _equippableRatingText;
    Ref<SceneObject> _equippableRatingGO;
    Ref<LocalizationObject> _equippableActionButtonText;
    Ref<Button> _actionButton;
    Ref<InventoryItemView> _itemView;
};

// What a hero could wear in one place, under what it wears there.
class EquippableMenuUiHandler : public BaseScreenUiHandler {
    COMPONENT(EquippableMenuUiHandler, BaseScreenUiHandler)
public:
    void ShowEquippableEquipmentMenu(const std::string& rosterId, Hero::EquipSlotType slot);
    void ShowEquippableSkinMenu(const std::string& rosterId);
    Event<> OnItemEquipped;
    Event<> OnSkinEquipped;  // or tried on

protected:
    void OnCreate() override;

private:
    void SetCurrentEquippedEquipment();
    void SetEquippableEquipmentList();
    void OnEquipEquipment(const std::string& itemId);
    void ShowSkins();
    void SetCurrentEquippedSkin(const Shared::HeroRosterData& hero);
    void SetEquippableSkinList(const Shared::HeroRosterData& hero);
    void EquipSkin(const std::string& rosterId, const std::string& skinId);
    void EquipTemporarySkin(const std::string& rosterId, const std::string& skinId);
    void SetRowsInteractable(bool areInteractable);
    void ShowAgain();

    Ref<Text> _title;
    Ref<SceneObject> _equippedContainer, _noEquipmentInfo, _equippedEquippableRatingGO;
    Ref<LocalizationObject> _noEquippableWornText, _nothingFits;
    Ref<Text> _equippedName, _equippedRating;
    Ref<InventoryItemView> _equippedItemView;
    Rows<EquipmentItemView> _rows;
    Ref<ScrollView> _scroll;
    Ref<Button> _back, _closeFull;

    Inject<EquipmentDetailPopupUiHandler> _popup;
    Inject<SkinDetailPopupUiHandler> _skinPopup;
    Inject<ZiviEquipHandler> _equipment;
    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerBag> _playerBag;
    Inject<Item::ItemDataLibrary> _items;
    Inject<AnalyticDataManager> _analytics;

    std::string _rosterId;
    std::shared_ptr<Hero::HeroFrontDetail> _hero;
    std::shared_ptr<Shared::HeroRosterData> _wearer;  // whose skins are listed; null while it is equipment
    Hero::EquipSlotType _slot = Hero::EquipSlotType::Weapon;
};

}  // namespace ZVK

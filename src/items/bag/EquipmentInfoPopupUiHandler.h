#pragma once

#include "data/player/PlayerBag.h"
#include "views/popups/InfoPopups.h"

namespace Engine {
class ControlGroup;
}

namespace ZVK {

class AmountPicker;
class DisplayPlayerDataHandler;
class EquipmentView;
class InventoryMenuUiHandler;

namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct ItemEquipment;
}

// A piece of equipment in the bag. The player can sell some.
class EquipmentInfoPopupUiHandler : public InfoPopupUiHandler {
    COMPONENT(EquipmentInfoPopupUiHandler, InfoPopupUiHandler)
public:
    void DisplayEquipmentInfo(const std::string& itemId);

protected:
    void OnCreate() override;

private:
    void Count(int chosen);  // how many the player has, of which so many are chosen
    void DisplayAmount();
    void SellItem();

    Ref<EquipmentView> _view;
    Ref<Text> _equipmentDescription, _equipmentSellResourceAmount;
    Ref<AmountPicker> _picker;
    Ref<Button> _sellItem;
    Ref<ControlGroup> _controls;  // locked while the server is asked

    Inject<InventoryMenuUiHandler> _inventoryMenuUiHandler;
    Inject<DisplayPlayerDataHandler> _displayPlayerDataHandler;
    Inject<PlayerDataManager> _player;
    Inject<PlayerBag> _playerBag;
    Inject<Item::ItemDataLibrary> _itemDataLibrary;
    const Shared::ItemEquipment* _piece = nullptr;
};

}  // namespace ZVK

#pragma once

#include "data/player/PlayerHeroes.h"
#include "records/Stats.h"
#include "views/popups/InfoPopups.h"

namespace ZVK {

class EquipmentView;
class EquippableMenuUiHandler;
class ZiviDetailUiHandler;

namespace Hero {
class HeroFrontDetail;
}
namespace Item {
class ItemDataLibrary;
}
namespace Shared {
struct ItemEquipment;
}

// A piece of equipment on the hero's screen. What the hero wears can be changed or taken off.
class EquipmentDetailPopupUiHandler : public InfoPopupUiHandler {
    COMPONENT(EquipmentDetailPopupUiHandler, InfoPopupUiHandler)
public:
    void ShowEquippableActionDetail(const std::string& itemId, bool canChange, bool canRemove);

protected:
    void OnCreate() override;

private:
    void Change();
    void Remove();

    Ref<EquipmentView> _view;
    Ref<Button> _changeEquippableButton, _removeEquippableButton;

    Inject<ZiviDetailUiHandler> _screen;
    Inject<EquippableMenuUiHandler> _menu;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<Item::ItemDataLibrary> _items;
    std::string _itemId;
    Hero::EquipSlotType _slot = Hero::EquipSlotType::Weapon;
};

// The same of any hero, to be looked at only.
class HeroEquipmentDetailPopupUiHandler : public InfoPopupUiHandler {
    COMPONENT(HeroEquipmentDetailPopupUiHandler, InfoPopupUiHandler)
public:
    using InfoPopupUiHandler::Show;
    void Show(const Shared::ItemEquipment& piece, const Hero::HeroFrontDetail& hero);

private:
    Ref<EquipmentView> _view;
};

}  // namespace ZVK

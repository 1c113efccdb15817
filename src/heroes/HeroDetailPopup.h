#pragma once

#include "battle/view/BattleModes.h"
#include "data/player/PlayerHeroes.h"
#include "views/popups/InfoPopups.h"

namespace ZVK {

class HeroEquipmentDetailPopupUiHandler;
class HeroSummaryView;
class LevelCapView;
class LocalizationObject;
class MudraStatsView;
class SecondaryStatPopupView;
class ZiviListView;

namespace Item {
class ItemDataLibrary;
}

// The bonuses of a hero's mudra. Nothing can be changed here.
class HeroMudraDetailPopupHandler : public InfoPopupUiHandler {
    COMPONENT(HeroMudraDetailPopupHandler, InfoPopupUiHandler)
public:
    void ShowMudraDetail(const Shared::PlayerMudraModel& mudra);

private:
    Ref<InventoryItemView> _itemView;
    Ref<MudraStatsView> _stats;
    Ref<LocalizationObject> _mudraLvlText;  // with the tag "[level]"
    std::vector<Ref<LevelCapView>> _levelCapObjects;
};

// All there is to know of one of the player's heroes, for a look during the formation of a party.
class HeroDetailPopupHandler : public InfoPopupUiHandler {
    COMPONENT(HeroDetailPopupHandler, InfoPopupUiHandler)
public:
    void ShowHero(std::shared_ptr<Hero::HeroFrontDetail> hero, std::shared_ptr<Shared::PlayerMudraModel> mudra);

protected:
    void OnCreate() override;
    void OnDisable() override;

private:
    void ShowEquipment(const std::shared_ptr<Shared::PlayerMudraModel>& mudra);

    Ref<HeroSummaryView> _summary;
    Ref<ZiviListView> _avatarView;
    Ref<Button> _statusDetailButton;
    std::vector<Ref<InventoryItemView>> _equipmentsSlots;
    Ref<SceneObject> _bare;  // says that nothing is worn

    Inject<SecondaryStatPopupView> _statDetailPopup;
    Inject<HeroEquipmentDetailPopupUiHandler> _equipDetailPopup;
    Inject<HeroMudraDetailPopupHandler> _mudraDetailPopup;
    Inject<Item::ItemDataLibrary> _items;
    Inject<PlayerHeroes> _playerHeroes;
    std::shared_ptr<Hero::HeroFrontDetail> _hero;
};

// Brings it to battles.
class BattleHeroPopup : public Service, public Battle::IHeroDetailPopup {
public:
    void ShowHero(
        std::shared_ptr<Hero::HeroFrontDetail> hero, std::shared_ptr<Shared::PlayerMudraModel> mudra) override {
        _popup->ShowHero(std::move(hero), std::move(mudra));
    }

private:
    Inject<HeroDetailPopupHandler> _popup;
};

}  // namespace ZVK

#include "foundation/Module.h"

#include "modes/ModeRestrictions.h"
#include "modes/dungeon/CityEventTooltipUI.h"
#include "modes/dungeon/DungeonDataManager.h"
#include "modes/dungeon/DungeonEventSelectionPopup.h"
#include "modes/dungeon/TowerSelectionMenuUiHandler.h"
#include "modes/tower/ActiveTower.h"
#include "modes/tower/TowerBattlePopupUiHandler.h"
#include "modes/tower/TowerEntrances.h"
#include "modes/tower/TowerEnvironmentHandler.h"
#include "modes/tower/TowerFloorManager.h"
#include "modes/tower/TowerMenuUiHandler.h"
#include "modes/tower/TowerPages.h"
#include "records/VisualPresets.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
    &CityEventTooltipUI::Info,
    &DungeonEventSelectionPopup::Info,
    &DungeonSelectionButton::Info,
    &DungeonTowerEntrance::Info,
    &EventHighlightReward::Info,
    &TowerAnimationHandler::Info,
    &TowerBattlePopupUiHandler::Info,
    &TowerEntrance::Info,
    &TowerEnvironmentHandler::Info,
    &TowerEventChestHandler::Info,
    &TowerFloorHandler::Info,
    &TowerFloorManager::Info,
    &TowerMenuUiHandler::Info,
    &TowerSelectionCardHandler::Info,
    &TowerSelectionMenuUiHandler::Info,
};

void InstallServices(Container& container) {
    container.Bind<ModeRestrictions, Battle::IBattleRestrictionSource>();
    container.Bind<Dungeon::DungeonDataManager, IDungeonState, IEventDungeons, Battle::IDungeonParty>();
    container.Bind<TowerDataManager>();
    container.Bind<TowerController>();
    container.Bind<DungeonTowerDataManager>();
    container.Bind<DungeonTowerController>();
    container.Bind<ActiveTower>();
    BindPreset<TowerFloorVisualDataPreset>(container, "presets/tower-floors");
}

void InstallTower(Container& container) { container.Bind<TowerScenery, ITowerScenery>(); }

}  // namespace

Module ModesModule() {
    return {
        .Game = InstallServices,
        .Tower = InstallTower,
        .Components = components,
        .Pages = {TowerPages()},
    };
}

}  // namespace ZVK

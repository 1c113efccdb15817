#include "foundation/Module.h"

#include "modes/ModeRestrictions.h"
#include "modes/arena/ArenaPages.h"
#include "modes/arena/ArenaScreens.h"
#include "modes/dungeon/CityEventTooltipUI.h"
#include "modes/dungeon/DungeonDataManager.h"
#include "modes/episodes/EpisodeDataManager.h"
#include "modes/episodes/EpisodeMenuUiHandler.h"
#include "modes/episodes/EpisodePages.h"
#include "modes/episodes/EpisodeViews.h"
#include "modes/labyrinth/LabyrinthCameras.h"
#include "modes/labyrinth/LabyrinthController.h"
#include "modes/labyrinth/LabyrinthEntrance.h"
#include "modes/labyrinth/LabyrinthEnvironments.h"
#include "modes/labyrinth/LabyrinthFloorProgressHandler.h"
#include "modes/labyrinth/LabyrinthHeroList.h"
#include "modes/labyrinth/LabyrinthMenuUiHandler.h"
#include "modes/labyrinth/LabyrinthPages.h"
#include "modes/labyrinth/LabyrinthPopups.h"
#include "modes/labyrinth/LabyrinthView.h"
#include "modes/league/ArenaResultViews.h"
#include "modes/league/FightClubChallengeListUiHandler.h"
#include "modes/league/FightClubController.h"
#include "modes/league/FightClubMenuUiHandler.h"
#include "modes/league/FightClubSpecialRuleUiHandler.h"
#include "modes/league/FightClubVersusUiHandler.h"
#include "modes/league/LeaguePages.h"
#include "modes/tower/ActiveTower.h"
#include "modes/tower/DungeonEventSelectionPopup.h"
#include "modes/tower/TowerBattlePopupUiHandler.h"
#include "modes/tower/TowerEntrances.h"
#include "modes/tower/TowerEnvironmentHandler.h"
#include "modes/tower/TowerFloorManager.h"
#include "modes/tower/TowerInfoUiHandler.h"
#include "modes/tower/TowerMenuUiHandler.h"
#include "modes/tower/TowerPages.h"
#include "modes/tower/TowerSelectionMenuUiHandler.h"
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
    &EventPopup::Info,
    &LabyrinthBattlePopupUiHandler::Info,
    &LabyrinthCameraAnimationHandler::Info,
    &LabyrinthCameraHandler::Info,
    &LabyrinthDoor::Info,
    &LabyrinthElixirPopupUiHandler::Info,
    &LabyrinthEntrance::Info,
    &LabyrinthEventPopupUiHandler::Info,
    &LabyrinthFinalEnvironmentHandler::Info,
    &LabyrinthFloorProgressHandler::Info,
    &LabyrinthGenericAnimHandler::Info,
    &LabyrinthHealingPopupUiHandler::Info,
    &LabyrinthHeroList::Info,
    &LabyrinthHeroView::Info,
    &LabyrinthIncident::Info,
    &LabyrinthMainRoomEnvironmentHandler::Info,
    &LabyrinthMenuUiHandler::Info,
    &LabyrinthRewardPopupUiHandler::Info,
    &LabyrinthRoomIndicator::Info,
    &LabyrinthStaircaseEnvironmentHandler::Info,
    &TowerAnimationHandler::Info,
    &TowerBattlePopupUiHandler::Info,
    &TowerEntrance::Info,
    &TowerEnvironmentHandler::Info,
    &TowerEventChestHandler::Info,
    &TowerFloorHandler::Info,
    &TowerFloorManager::Info,
    &TowerInfoUiHandler::Info,
    &TowerMenuUiHandler::Info,
    &TowerSelectionCardHandler::Info,
    &TowerSelectionMenuUiHandler::Info,
    &ArenaBattleCardHandler::Info,
    &ArenaBattleSelectUiHandler::Info,
    &ArenaLeaderboardCardHandler::Info,
    &ArenaMenuAnimHandler::Info,
    &ArenaMenuUiHandler::Info,
    &ArenaResultPointUiHandler::Info,
    &ArenaRewardCardHandler::Info,
    &ArenaRewards::Info,
    &FightClubChallengeListItemUiHandler::Info,
    &FightClubChallengeListUiHandler::Info,
    &FightClubChallengeOpponentPopupHandler::Info,
    &FightClubHighlightHeroUiHandler::Info,
    &FightClubMenuUiHandler::Info,
    &FightClubRecordSubMenuUiHandler::Info,
    &FightClubRewardItemUiHandler::Info,
    &FightClubRewardSubMenuUiHandler::Info,
    &FightClubSpecialRuleUiHandler::Info,
    &FightClubStatsSubMenuUiHandler::Info,
    &FightClubVersusUiHandler::Info,
    &VersusCharacterDisplay::Info,
    &ChronicleView::Info,
    &EpisodeMenuUiHandler::Info,
    &EpisodeView::Info,
    &SubEpisodeView::Info,
};

void InstallServices(Container& container) {
    container.Bind<ModeRestrictions, Battle::IBattleRestrictionSource>();
    container.Bind<Dungeon::DungeonDataManager, IDungeonState, IEventDungeons, Battle::IDungeonParty>();
    container.Bind<TowerDataManager>();
    container.Bind<TowerController>();
    container.Bind<DungeonTowerDataManager>();
    container.Bind<DungeonTowerController, IDungeonDoor>();
    container.Bind<ActiveTower>();
    container.Bind<LabyrinthDataManager, Battle::ILabyrinthParty>();
    container.Bind<LabyrinthController>();
    BindPreset<TowerFloorVisualDataPreset>(container, "presets/tower-floors");
    container.Bind<EpisodeDataManager>();
    container.Bind<FightClubDataManager>();
    container.Bind<FightClubController, Battle::IOpponentParty>();
}

void InstallTower(Container& container) { container.Bind<TowerScenery, ITowerScenery>(); }

void InstallLabyrinth(Container& container) { container.Bind<LabyrinthView>(); }

void InstallBattle(Container& container) { container.Bind<BattleRulePanel, Battle::ISpecialRulePanel>(); }

}  // namespace

Module ModesModule() {
    return {
        .Game = InstallServices,
        .Battle = InstallBattle,
        .Tower = InstallTower,
        .Labyrinth = InstallLabyrinth,
        .Components = components,
        .Pages = {TowerPages(), LabyrinthPages(), ArenaPages(), LeaguePages(), EpisodePages()},
    };
}

}  // namespace ZVK

#include "foundation/Module.h"

#include "modes/ModeRestrictions.h"
#include "modes/arena/ArenaScreens.h"
#include "modes/league/ArenaResultViews.h"
#include "modes/league/FightClubChallengeListUiHandler.h"
#include "modes/league/FightClubController.h"
#include "modes/league/FightClubMenuUiHandler.h"
#include "modes/league/FightClubSpecialRuleUiHandler.h"
#include "modes/league/FightClubVersusUiHandler.h"
#include "modes/league/LeaguePages.h"

namespace ZVK {

namespace {

using namespace Engine;

constexpr const Engine::ComponentInfo& (*components[])() = {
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
};

void InstallServices(Container& container) {
    container.Bind<ModeRestrictions, Battle::IBattleRestrictionSource>();
    container.Bind<FightClubDataManager>();
    container.Bind<FightClubController, Battle::IOpponentParty>();
}

void InstallBattle(Container& container) { container.Bind<BattleRulePanel, Battle::ISpecialRulePanel>(); }

}  // namespace

Module ModesModule() {
    return {
        .Game = InstallServices,
        .Battle = InstallBattle,
        .Components = components,
        .Pages = {LeaguePages()},
    };
}

}  // namespace ZVK

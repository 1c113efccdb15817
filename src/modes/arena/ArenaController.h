#pragma once

#include "battle/IBattleManager.h"
#include "battle/view/BattleViewController.h"
#include "data/player/Landing.h"
#include "data/player/PlayerHeroes.h"
#include "modes/arena/ArenaDataManager.h"

namespace ZVK {

namespace Battle {
class BattleFormationData;
}
namespace Hero {
class FrontDetailBuilder;
}

// Leads through the older arena: to the formation of the player's guard, and into fights.
class ArenaController : public Service {
public:
    using Member = ArenaDataManager::Member;

    void OpenArena(Callback<> success);
    void OpenArenaDefensePartySelection();
    void InitiateBattle(Member opponent);
    void RefetchArenaDataFromBattle(Callback<> done);
    void OnBattleWon(const Battle::BattleConfirmResult& result, Battle::ShowRewardCallback callback);
    void OnBattleLost(Callback<> callback);
    void SendBattleResult(bool isWin, int combatPoint, Callback<> success);
    // Does nothing for a team of nobody.
    void SetDefenseTeam(
        const std::vector<std::string>& rosterIds, Callback<> success, Callback<> failed, Callback<> arenaDataFailed);

    void ShowNotice(const char* popup, Callback<> okAction = {});
    void ShowNoticeDefenseTeamEmpty();
    void ShowNoticeArenaDataFetchFailed() { ShowNotice("popup.arena_data_fetch_failed"); }
    void ShowNoticeTokenNotEnough() { ShowNotice("popup.arena_token_not_enough"); }
    void ShowNoticeInitiateBattleFailed() { ShowNotice("popup.arena_initiate_battle_failed"); }
    void ShowNoticeOpponentsNotFound() { ShowNotice("popup.arena_opponents_not_found"); }
    void ShowNoticeOpponentsRefreshFailed() { ShowNotice("popup.arena_search_opponents_failed"); }

private:
    void SaveDefense(const Battle::ButtonBattleParams& button);

    Inject<ArenaDataManager> _data;
    Inject<Battle::IBattleManager> _battleManager;
    Inject<Battle::BattleFormationData> _formationData;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<Landing> _landing;
    Inject<Hero::FrontDetailBuilder> _builder;
    Inject<SignalManager> _signalManager;
    bool _playerArenaAvailability = false;
};

}  // namespace ZVK

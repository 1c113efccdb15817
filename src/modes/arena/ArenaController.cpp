#include "modes/arena/ArenaController.h"

#include "battle/BattleFormationData.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/TeamHero.h"
#include "data/player/Landing.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/PopupSignals.h"
#include "modes/league/FightClubController.h"

#include <algorithm>

namespace ZVK {

void ArenaController::ShowNotice(const char* popup, Callback<> okAction) {
    _signalManager->Fire(ShowPopupSignal(popup, {}, std::move(okAction)));
}

void ArenaController::ShowNoticeDefenseTeamEmpty() {
    ShowNotice("arena_defense_team_empty", On(&ArenaController::OpenArenaDefensePartySelection));
}

void ArenaController::OpenArena(Callback<> success) {
    _playerArenaAvailability = _data->PlayerArenaAvailability();
    if (!_playerArenaAvailability) {
        _data->PlayerIsAFirstTimer = true;
        return ShowNoticeDefenseTeamEmpty();
    }
    if (!_data->NeedToFetchArenaData) return success();
    _data->GetArenaData(std::move(success), On(&ArenaController::ShowNoticeArenaDataFetchFailed));
}

void ArenaController::OpenArenaDefensePartySelection() {
    if (_playerArenaAvailability) _data->OnBattleOpened(nullptr);
    _data->IsInDefenseSelection = true;
    _battleManager->OpenBattle(
        std::make_shared<ArenaTeamSelectionBattleInfo>(On(&ArenaController::SaveDefense), Battle::NewBattleSeed()),
        {.BattleType = Battle::BattleType::Arena, .ReturnScreen = "Main"}, Battle::BattleBackgroundInfo(0),
        std::make_shared<Battle::BattleZiviVisualInfo>(_playerHeroes->HeroFrontDetails));
}

void ArenaController::SaveDefense(const Battle::ButtonBattleParams& button) {
    auto reenable = button.ReenableCallback;
    const auto& party = _formationData->TempPlayerParty;
    if (std::ranges::all_of(party, &std::string::empty)) {
        ShowNotice("popup.fightclub_defense_empty");
        return reenable();
    }
    Callback<> leave =
        On([this] { _signalManager->Fire(GlobalFadeOutSignal(On([this] { _battleManager->CancelBattle(); }))); });
    SetDefenseTeam(party, leave, On([this, reenable] {
        ShowNotice("popup.fightclub_refused");
        reenable();
    }),
        leave);  // the guard stands; the leaderboard is asked for again when the arena opens
}

void ArenaController::InitiateBattle(Member opponent) {
    if (!_data->TokenCountValid()) return ShowNoticeTokenNotEnough();
    auto isSomebody = [](const auto& hero) { return hero && Shared::IsSomebody(hero->HeroId); };
    if (!opponent || std::ranges::none_of(opponent->Heroes, isSomebody)) return ShowNoticeInitiateBattleFailed();

    auto battle = std::make_shared<Battle::FrontBattleInfo>(Battle::NewBattleSeed());
    auto visuals = std::make_shared<Battle::BattleZiviVisualInfo>(_playerHeroes->HeroFrontDetails);
    for (int slot = 0; const auto& member : opponent->Heroes) {
        int place = slot++;
        auto hero = isSomebody(member) ? Hero::BuildTeamHero(*_builder, *member, {}, false) : Hero::TeamHero();
        if (!hero.Detail) continue;
        battle->AddRightSide(hero.Detail.get(), place, hero.Condition, hero.Multiplier);
        visuals->AddBattleParticipantVisualId(place + 6, "", hero.Detail->CurrentSkinVisualAssetId);
    }
    _data->OnBattleOpened(opponent);
    _data->IsInDefenseSelection = false;
    _battleManager->OpenBattle(battle,
        {.BattleType = Battle::BattleType::Arena,
            .ReturnScreen = "Main",
            .OnBattleDone = On(&ArenaController::RefetchArenaDataFromBattle),
            .OnBattleWon = On(&ArenaController::OnBattleWon),
            .OnBattleLost = On(&ArenaController::OnBattleLost)},
        Battle::BattleBackgroundInfo(0), visuals);
}

void ArenaController::RefetchArenaDataFromBattle(Callback<> done) {
    _data->GetArenaData(done, On([this, done] {
        _landing->QuickMenu = QuickMenu::NONE;
        done();
    }));
}

// The result goes first, since the battle's end waits for the answer.
void ArenaController::OnBattleWon(const Battle::BattleConfirmResult& result, Battle::ShowRewardCallback callback) {
    SendBattleResult(true, result.CombatPoint, {});
    _data->OnBattleWon(std::move(callback));
}

void ArenaController::OnBattleLost(Callback<> callback) {
    SendBattleResult(false, 0, {});
    _data->OnBattleLost(std::move(callback));
}

void ArenaController::SendBattleResult(bool isWin, int combatPoint, Callback<> success) {
    _data->SendBattleResult(
        isWin, combatPoint, std::move(success), On(&ArenaController::ShowNoticeInitiateBattleFailed));
}

void ArenaController::SetDefenseTeam(
    const std::vector<std::string>& rosterIds, Callback<> success, Callback<> failed, Callback<> arenaDataFailed) {
    if (std::ranges::all_of(rosterIds, &std::string::empty)) return;
    _data->SetDefenseTeam(rosterIds,
        On([this, success, arenaDataFailed] { _data->GetArenaData(success, arenaDataFailed); }), std::move(failed));
}

}  // namespace ZVK

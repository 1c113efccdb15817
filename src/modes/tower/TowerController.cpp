#include "modes/tower/TowerController.h"

#include "battle/ResultReporter.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/ModeRequests.h"
#include "engine/Log.h"
#include "foundation/GameState.h"
#include "foundation/PopupSignals.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "modes/tower/TowerDataManager.h"
#include "modes/tower/TowerSignals.h"

namespace ZVK {

void TowerController::OpenTower(
    const std::string& returnScene, Callback<Callback<>> onOpenTower, bool isTesting, Callback<> onFailed) {
    ResetTowerController(isTesting);
    _towerDataManager->GetTowerData(
        On([this, returnScene, onOpenTower] { EnterTower(returnScene, *_towerDataManager, onOpenTower); }),
        On([this, onFailed](const BaseResponse& refusal) {
            Log::Error("Something Went Wrong When Preparing Tower Data");
            TellRefusal(*_signalManager, refusal, "popup.tower_failed");
            onFailed();
        }));
}

// ---- Battles

bool TowerController::InitiateBattle(bool byPassAutoWin) {
    _byPassAutoWin = byPassAutoWin;
    if (!byPassAutoWin) return OpenBattle(Battle::BattleType::Tower);
    OnBattleWon(Battle::BattleConfirmResult::EmptyWin(), {});
    return true;
}

void TowerController::SendBattleResults(
    bool winState, const Ids& formations, const Battle::BattleConfirmResult& result, Callback<bool> successCallback) {
    Log::Info("Sending Tower Battle Result. IsWin : {}", winState);
    int floor = _towerDataManager->CurrentFloorNumber();
    TowerBattleMessage message{.PlayerId = _playerDataManager->PlayerId(),
        .Floor = floor,
        .IsWin = winState,
        .BattleSeed = result.BattleSeed,
        .Formation = formations,
        .SkillInputs = result.SkillInputs};
    using Reply = std::shared_ptr<TowerBattleResponse>;
    _results->Report<TowerBattleResponse>(On([this, message](Callback<Reply> answer) {
        _towerRequestManager->Battle(message, On([answer](Reply reply) {
            if (!reply->IsSuccess)
                Log::Error("Battle Request Failed : {} (Code {}", reply->ErrorDesc, reply->ErrorCode);
            answer(reply);
        }));
    }),
        On([this, winState, successCallback](Reply reply) {
            if (!reply) return Reload(On([successCallback] { successCallback(false); }));
            if (winState) {
                _towerDataManager->ClaimRewards();
                _towerDataManager->OnBattleRequestSuccess(reply->PlayerData);
            }
            _lastActionIsBattle = true;
            _lastBattleWon = winState;
            successCallback(true);
            if (_byPassAutoWin) OpenTower(_returnScene, {}, true);
            Log::Info("Sending Tower Battle Result Success. IsWin {}", winState);
        }),
        winState ? "popup.segment_result_failed" : nullptr);
    Track(floor, winState);
}

void TowerController::Track(int floor, bool winState) {
    std::array<std::string, 6> heroes;
    int rating = 0;
    if (const auto& battle = _battleManager->CurrentBattleInfo())
        for (int slot = 0; slot < 6; ++slot) {
            const Battle::HeroDetailStat* hero = battle->GetParticipant(slot);
            auto data = hero ? _heroDataLibrary->TryGetHeroFrontData(hero->HeroId) : nullptr;
            if (!data) continue;
            heroes[static_cast<size_t>(slot)] = data->AvatarName + std::to_string(data->HeroData.Star);
            rating += Battle::GetRating(hero->BattleStat);
        }
    _analyticDataManager->TrackMetaBatte_Tower("first_tower", floor, heroes, rating, winState ? "WIN" : "LOSE");
}

// ---- Chests

void TowerController::OpenChest(Callback<bool> answer) {
    _towerRequestManager->Event({_playerDataManager->PlayerId(), _towerDataManager->CurrentFloorNumber()},
        On([this, answer](std::shared_ptr<TowerEventResponse> reply) {
            if (reply->IsSuccess) {
                TrackRewardAnalytic<TowerRewardAnalyticSignal>(*_signalManager, _towerDataManager->CurrentRewards);
                _towerDataManager->ClaimRewards();
                _towerDataManager->OnEventRequestSuccess(reply->PlayerData);
            } else {
                Log::Error("Event Request Failed : {} (Code {}", reply->ErrorDesc, reply->ErrorCode);
                TellRefusal(*_signalManager, *reply, "popup.tower_chest_failed");
            }
            answer(reply->IsSuccess);
        }));
}

void TowerController::Reload(Callback<> done) {
    _towerDataManager->GetTowerData(done, On([done](const BaseResponse&) { done(); }));
}

}  // namespace ZVK

#include "modes/tower/DungeonTowerController.h"

#include "battle/BattleFormationData.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "engine/Log.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/UiSignals.h"
#include "modes/dungeon/DungeonDataManager.h"
#include "modes/tower/DungeonTowerDataManager.h"

namespace ZVK {

using Dungeon::PlayerCompleteRoomEvent;
using Dungeon::PlayerEnterDungeonEvent;

// ---- In and out

void DungeonTowerController::EnterTowerDungeon(
    const std::string& eventId, Callback<> enterDungeonSuccessCallback, Callback<> refused) {
    if (std::exchange(_isEntering, true)) return;
    _dungeonDataManager->EnterDungeon(eventId, On([this, enterDungeonSuccessCallback, refused](
                                                      std::shared_ptr<const PlayerEnterDungeonEvent> entered) {
        _isEntering = false;
        if (!entered || !_dungeonTowerDataManager->UpdateDungeonTowerData(entered->PlayerDungeon, entered->Dungeon)) {
            _dungeonDataManager->QuitDungeon();
            if (!_dungeonDataManager->IsRefusalTold) _signalManager->Fire(ShowPopupSignal("popup.dungeon_failed"));
            return refused();
        }
        if (enterDungeonSuccessCallback)
            enterDungeonSuccessCallback();
        else
            OpenTower("Main", {});
    }));
}

void DungeonTowerController::OpenTower(
    const std::string& returnScene, Callback<Callback<>> onTowerDataLoaded, bool isTesting) {
    ResetTowerController(isTesting);
    EnterTower(returnScene, *_dungeonTowerDataManager, onTowerDataLoaded);
}

void DungeonTowerController::QuitTower() {
    _dungeonDataManager->QuitDungeon();
    BaseTowerController::QuitTower();
}

void DungeonTowerController::OnLeft() {
    BaseTowerController::OnLeft();
    _dungeonDataManager->QuitDungeon();
}

// Without an entered dungeon the time left is zero. Whoever asks then is on his way out already.
bool DungeonTowerController::KickWhenOver() {
    if (_dungeonTowerDataManager->CurrentEventId().empty()) return true;
    auto left = _dungeonTowerDataManager->CurrentEventTimeLeft();
    if (!left || *left > TimeSpan()) return false;
    KickPlayer();
    return true;
}

void DungeonTowerController::KickPlayer() {
    if (std::exchange(_isKicking, true)) return;
    const std::string& name = _dungeonTowerDataManager->EventName;
    _signalManager->Fire(ShowPopupSignal("popup.event_dungeon_tower_shifting",
        {{"EventName", Localize("DUNGEON", ToUpper(name) + "_NAME", name)}}, On([this] {
            _returnScene = "Main";
            _signalManager->Fire(BackToCityMenuSignal());
            _signalManager->Fire(GlobalFadeOutSignal(On(&DungeonTowerController::QuitTower)));
        })));
}

// ---- Rooms

bool DungeonTowerController::InitiateBattle(bool byPassAutoWin) {
    if (byPassAutoWin) {
        OnBattleWon(Battle::BattleConfirmResult::EmptyWin(), {});
        return true;
    }
    auto room = _dungeonTowerDataManager->CurrentDungeonRoom();
    auto lent = room ? GetInfo<Shared::TeamPresetRoomElement>(room->Elements) : nullptr;
    return OpenBattle(Battle::BattleType::Dungeon, lent && !lent->TeamPresetId.empty() ? lent->TeamPreset : nullptr);
}

void DungeonTowerController::SendBattleResults(
    bool winState, const Ids&, const Battle::BattleConfirmResult&, Callback<bool> successCallback) {
    Log::Info("Sending Dungeon Tower Battle Result. IsWin : {}", winState);
    Callback<> lose = On([this, successCallback] {
        _playerProgress->IsBattleWon = false;
        successCallback(false);
    });
    if (!_dungeonTowerDataManager->ActivePlayerDungeon) return lose();
    _dungeonDataManager->CompleteBattleRoom(winState, _dungeonTowerDataManager->CurrentEventId(),
        _dungeonDataManager->CurrentActiveRoomId, *_formationData,
        On([this, winState, successCallback, lose](std::shared_ptr<const PlayerCompleteRoomEvent> completed) {
            if (!completed && KickWhenOver()) return lose();
            if (!completed) return Reload(On([successCallback] { successCallback(false); }));
            Log::Info("Dungeon Tower Battle Result Sent. IsWin {}", winState);
            _dungeonTowerDataManager->ClaimRewards();
            _dungeonTowerDataManager->UpdateDungeonTowerData(completed->PlayerDungeon());
            _lastActionIsBattle = true;
            _lastBattleWon = winState;
            successCallback(true);
        }));
}

void DungeonTowerController::OpenChest(Callback<bool> answer) {
    _dungeonDataManager->OpenRoomChest(_dungeonTowerDataManager->CurrentEventId(),
        _dungeonDataManager->CurrentActiveRoomId,
        On([this, answer](std::shared_ptr<const PlayerCompleteRoomEvent> completed) {
            if (completed) {
                TrackRewardAnalytic<Dungeon::DungeonRewardAnalyticSignal>(
                    *_signalManager, _dungeonTowerDataManager->CurrentRewards);
                _dungeonTowerDataManager->ClaimRewards();
                _dungeonTowerDataManager->UpdateDungeonTowerData(completed->PlayerDungeon());
            } else if (!KickWhenOver() && !_dungeonDataManager->IsRefusalTold) {
                _signalManager->Fire(ShowPopupSignal("popup.tower_chest_failed"));
            }
            answer(completed != nullptr);
        }));
}

// Nobody asks any more once the player has left.
void DungeonTowerController::Reload(Callback<> done) {
    if (_dungeonTowerDataManager->CurrentEventId().empty()) return done();
    _dungeonDataManager->EnterDungeon(_dungeonTowerDataManager->CurrentEventId(),
        On([this, done](std::shared_ptr<const PlayerEnterDungeonEvent> entered) {
            if (entered) _dungeonTowerDataManager->UpdateDungeonTowerData(entered->PlayerDungeon, entered->Dungeon);
            if (!IsActive) _dungeonDataManager->QuitDungeon();
            done();
        }));
}

}  // namespace ZVK

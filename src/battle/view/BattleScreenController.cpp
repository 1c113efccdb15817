#include "battle/view/BattleScreenController.h"

#include "battle/BattleCode.h"
#include "battle/BattleReporter.h"
#include "battle/IBattleManager.h"
#include "battle/view/BattlePlayer.h"
#include "battle/view/BattlePlayerTimer.h"
#include "battle/view/BattleSceneInput.h"
#include "battle/view/BattleScreenSignals.h"
#include "battle/view/BattleViewController.h"
#include "battle/view/BattleViewHeroState.h"
#include "battle/view/BattleViewSettings.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Clock.h"
#include "engine/Digest.h"
#include "engine/Log.h"
#include "foundation/Checklist.h"

namespace ZVK::Battle {

void BattleScreenController::Initialize() {
    _signalManager->Subscribe<ForcePauseSignal>(this, [this] { _forceStopBattle = true; });
    _signalManager->Subscribe<ForceResumeSignal>(this, [this] { _forceStopBattle = false; });
    _signalManager->CreateChecklist().Add<HeroDataLoadedSignal>(Retroactive).SetHandler(this, [this] {
        InternalInitialize();
    });
}

void BattleScreenController::InternalInitialize() {
    _battleManager->PrepareBattle();
    _viewController->InitScreen(On([this] { ChangeState(State::Prepare); }));
    ChangeState(_battleManager->CurrentBattleType() == BattleType::Simulator ? State::Prepare : State::Select);
}

void BattleScreenController::ChangeState(State state) {
    if (state == _curState) return;
    _curState = state;
    switch (state) {
        case State::None: break;
        case State::Select: _viewController->ViewZiviSelect(); break;
        case State::Prepare:
            _viewController->ViewBattle();
            PrepareBattleEngine();
            _battlePlayer->Setup(*_battleManager->CurrentBattleInfo());
            break;
        case State::Action:
            SetNextRound();
            _routines->Start(this, PlayNextRound());
            break;
        case State::RoundRest: _restElapsed = 0; break;
        case State::Done:
            _timer->End();
            OnBattleDone();
            CheckVictory();
            break;
    }
}

void BattleScreenController::PrepareBattleEngine() {
    const FrontBattleInfo& battleInfo = *_battleManager->CurrentBattleInfo();
    _battleSessionId = NewGuid();
    Log::Info("== BATTLE CODE {}", BattleCodeGenerator::EncodeFull(battleInfo));
    Log::Info("Battle Start{}", _battleSessionId);
    _signalManager->Fire(BattleStartedSignal(_battleSessionId, _battleManager->CurrentBattleType()));
    _generatable = std::make_unique<BattleGeneratable>(battleInfo, _battleInput.get(), *_battleSettings);
    _generatable->InputRecorder = _battleInput.get();
    _chronicle = _generatable->GetResult().BattleChronicle;
    _startBattle = _clock->Seconds();
}

void BattleScreenController::Tick() {
    // A lesson that is cut short doesn't resume the battle itself.
    if (_tutorialManager && !_tutorialManager->IsTutorialInProgress()) _forceStopBattle = false;
    if (_forceStopBattle) return;
    switch (_curState) {
        case State::Prepare:
            if (!_battlePlayer->IsReady() || !_viewController->IsPreparationReady()) return;
            _battleViewHeroState->Follow(*_generatable);
            _timer->StartCounting(On(&BattleScreenController::ForceEnd));
            return ChangeState(State::Action);
        case State::Action:
            _turnElapsed += _time->Delta;
            if (!_turnBlocked && _turnElapsed >= _viewSettings->AttackDelay) PlayNextTurn();
            return;
        case State::RoundRest:
            _restElapsed += _time->Delta;
            if (_restElapsed >= RestTime) ChangeState(State::Action);
            return;
        default: return;
    }
}

// ---- Rounds and turns

// All that was fought has been shown, so the screen can be brought in line before the battle goes on.
void BattleScreenController::GenerateTurn() {
    _battleViewHeroState->TakeOver();
    _generatable->GenerateTurn();
}

void BattleScreenController::SetNextRound() {
    GenerateTurn();
    _curRound = _chronicle->Rounds[static_cast<size_t>(_nextRoundIdx)];
    _turnDone = 0;
    _turnElapsed = _viewSettings->AttackDelay;
    ++_nextRoundIdx;
    _viewController->ShowRound(_nextRoundIdx, _battleSettings->MaxRound);
}

Routine BattleScreenController::PlayNextRound() {
    _turnBlocked = true;
    if (_nextRoundIdx == 1) {
        co_await _battlePlayer->PlayBattleStart(_chronicle.get());
    }
    _turnBlocked = false;
    co_await _battlePlayer->PlayRoundStart(_curRound);  // the turns don't wait for it
}

void BattleScreenController::PlayNextTurn() {
    _turnElapsed = 0;
    _turnBlocked = true;
    if (_turnDone == _curRound->Turns.size() && _generatable->DoneRound() < _nextRoundIdx) GenerateTurn();
    if (_turnDone == _curRound->Turns.size()) {
        _routines->Start(this, PlayEndRound());
        return;
    }
    const BattleTurn* turn = _curRound->Turns[_turnDone];
    _viewController->ShowTurn(turn->Action.ActorIdx, _generatable->GetCurrentSpeedList());
    _halvesLeft = 2;
    _routines->Start(this, PlayTurn(turn));
}

Routine BattleScreenController::PlayTurn(const BattleTurn* turn) {
    Callback<> onActionDone = On([this, turn] {
        if (_curState != State::Action) return;  // ended by force
        _signalManager->Fire(BattleTurnEndedSignal(std::to_string(turn->Action.ActorIdx)));
        OnHalfDone();
    });
    co_await _battlePlayer->PlayTurn(turn, onActionDone);
    OnHalfDone();
}

void BattleScreenController::OnHalfDone() {
    if (--_halvesLeft > 0) return;
    ++_turnDone;
    _turnBlocked = false;
}

Routine BattleScreenController::PlayEndRound() {
    co_await _battlePlayer->PlayRoundEnd(_curRound);
    if (_curState != State::Action) co_return;
    _viewController->ShowEndRound();
    ChangeState(_generatable->IsDone() ? State::Done : State::RoundRest);
}

// ---- The end

void BattleScreenController::ForceEnd() {
    Log::Error("The battle on screen got stuck; it is decided without it");
    _routines->StopAll(this);
    _battlePlayer->Stop();
    _generatable->GenerateBattle();
    _reporter->Report();
    ChangeState(State::Done);
}

void BattleScreenController::OnBattleDone() {
    _battleViewHeroState->TakeOver();
    _routines->Start(this, _battlePlayer->PlayBattleEnd(_chronicle.get()));
    _battleManager->SetResult(_generatable->GetResult());
}

void BattleScreenController::CheckVictory() {
    const FrontBattleInfo& battleInfo = *_battleManager->CurrentBattleInfo();
    BattleFinishedSignal finished;
    finished.BattleSessionId = std::exchange(_battleSessionId, {});
    finished.IsBattleWon = _generatable->GetResult().Winner == -1;
    finished.BattleType = _battleManager->CurrentBattleType();
    finished.Duration = static_cast<float>(_clock->Seconds() - _startBattle);
    for (int slot : PlayerSide) {
        const HeroDetailStat* participant = battleInfo.GetParticipant(slot);
        if (!participant) continue;
        if (const Hero::HeroFrontData* hero = _heroDataLibrary->TryGetHeroFrontData(participant->HeroId))
            finished.Formations[static_cast<size_t>(slot)] = hero->AvatarName + std::to_string(hero->HeroData.Star);
        finished.TotalRating += GetRating(participant->BattleStat);
    }

    if (finished.IsBattleWon) {
        _viewController->DisplayVictory({.IsWin = true,
            .CombatPoint = finished.TotalRating,
            .BattleSeed = battleInfo.BattleSeed,
            .SkillInputs = _battleInput->GetRecordedInputs(_generatable->DoneRound())});
        _signalManager->Fire(BattleVictorySignal());
    } else {
        _viewController->DisplayDefeat();
    }
    Log::Info("Battle Ending{}", finished.BattleSessionId);
    _signalManager->Fire(std::move(finished));
    _battleViewHeroState->ResetBattleHeroState();
}

}  // namespace ZVK::Battle

#pragma once

#include "battle/BattleGenerator.h"
#include "engine/Container.h"
#include "engine/DateTime.h"
#include "engine/Routine.h"

namespace Engine {
class Clock;
}
namespace ZVK {
class SignalManager;
struct IHeroFrontLibrary;
struct ITutorialState;
}  // namespace ZVK

namespace ZVK::Battle {

using namespace Engine;

class BattlePlayer;
class BattlePlayerTimer;
class BattleReporter;
class BattleSceneInput;
class BattleViewHeroState;
struct BattleViewSettings;
struct IBattleManager;
struct IBattleViewController;

// Conducts the battle scene from the choice of heroes to the result. It lets the battle be fought one turn ahead of
// what is shown, so that a tap on a skill still counts for the next turn, and hands each turn to `BattlePlayer`. Every
// mode sends the confirm result that it builds in the end to the server.
//
// It begins when the hero catalogue is there. A tutorial can hold it, see `ForcePauseSignal`.
class BattleScreenController : public Service, public IInitializable, public ITickable {
public:
    enum class State { None, Select, Prepare, Action, RoundRest, Done };

    void Initialize() override;
    void Tick() override;

    State CurState() const { return _curState; }
    bool IsBattleOngoing() const {
        return _curState != State::Select && _curState != State::Prepare && _curState != State::Done;
    }

private:
    static constexpr float RestTime = 0.5f;  // between two rounds

    void InternalInitialize();
    void ChangeState(State state);
    void PrepareBattleEngine();

    Routine PlayNextRound();
    void SetNextRound();
    void GenerateTurn();
    void GenerateNextTurn();
    Routine PlayNextTurn();
    void OnActionDone(const BattleTurn& turn);
    void CheckTurnDone();
    Routine CheckEndRound();

    void ForceEnd();
    void OnBattleDone();
    void CheckVictory();

    Inject<BattleGenerator> _generator;
    Inject<IBattleManager> _battleManager;
    Inject<BattleSceneInput> _battleInput;
    Inject<const BattleSettings> _battleSettings;
    Inject<BattlePlayer> _battlePlayer;
    Inject<BattlePlayerTimer> _timer;
    Inject<IBattleViewController> _viewController;
    Inject<const BattleViewSettings> _viewSettings;
    Inject<BattleViewHeroState> _battleViewHeroState;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<SignalManager> _signalManager;
    Inject<BattleReporter> _reporter;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<RoutineRunner> _routines;
    Inject<Clock> _clock;
    Inject<Time> _time;

    State _curState = State::None;
    std::unique_ptr<BattleGeneratable> _generatable;
    std::shared_ptr<const BattleChronicle> _chronicle;
    DateTime _startBattle;
    std::string _battleSessionId;

    const BattleRound* _curRound = nullptr;
    int _nextRoundIdx = 0;      // rounds that were begun
    int _turnStarted = 0;       // of this round: turns that were shown with all that stands around them
    bool _turnBlocked = false;  // a turn is being shown
    bool _isTurnShown = false, _isActionDone = false;  // which of its two ends have come
    float _turnElapsed = 0, _restElapsed = 0;
    bool _forceStopBattle = false;
};

}  // namespace ZVK::Battle

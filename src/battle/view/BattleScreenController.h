#pragma once

#include "engine/Container.h"
#include "engine/Routine.h"
#include "simulation/BattleGenerator.h"

namespace Engine {
class Clock;
class Time;
}  // namespace Engine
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
    // From "To battle" on, while the heroes still take their places.
    bool IsBattleOngoing() const { return _curState != State::Select && _curState != State::Done; }

private:
    static constexpr float RestTime = 0.5f;  // between two rounds

    void InternalInitialize();
    void ChangeState(State state);
    void PrepareBattleEngine();

    void GenerateTurn();
    void SetNextRound();
    Routine PlayNextRound();
    void PlayNextTurn();
    Routine PlayTurn(const BattleTurn* turn);
    void OnHalfDone();
    Routine PlayEndRound();

    void ForceEnd();
    void OnBattleDone();
    void CheckVictory();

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
    Inject<Time> _time;
    Inject<Clock> _clock;

    State _curState = State::None;
    bool _forceStopBattle = false;  // a tutorial holds the battle
    std::string _battleSessionId;
    double _startBattle = 0;  // by the clock
    std::unique_ptr<BattleGeneratable> _generatable;
    std::shared_ptr<const BattleChronicle> _chronicle;

    int _nextRoundIdx = 0;  // rounds that were begun
    const BattleRound* _curRound = nullptr;
    size_t _turnDone = 0;  // turns of this round that were shown
    int _halvesLeft = 0;   // of the turn that is being shown: its action, and the lists around it
    bool _turnBlocked = false;
    float _turnElapsed = 0, _restElapsed = 0;
};

}  // namespace ZVK::Battle

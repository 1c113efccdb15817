#pragma once

#include "engine/Container.h"

namespace Engine {
class Time;
}
namespace ZVK {
struct ITutorialState;
}

namespace ZVK::Battle {

using namespace Engine;

// Watches over the playback: when nothing has moved for half a minute of game time, it tells so once. Whoever shows a
// step of the battle resets it. During a tutorial it doesn't count.
class BattlePlayerTimer : public Service, public ILateTickable {
public:
    static constexpr float TimeToWait = 30;

    void StartCounting(Callback<> onTimeSurpassed);
    void Reset() { _elapsed = 0; }
    void End() { _onTimeSurpassed = {}; }
    void LateTick() override;

private:
    Inject<Time> _time;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Callback<> _onTimeSurpassed;  // while it counts
    float _elapsed = 0;
};

}  // namespace ZVK::Battle

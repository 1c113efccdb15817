#pragma once

#include "engine/Container.h"

#include <memory>
#include <vector>

namespace Engine {
class Time;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

struct ISchedulerToken {
    virtual ~ISchedulerToken() = default;
    virtual void Cancel() = 0;
};
using SchedulerToken = std::shared_ptr<ISchedulerToken>;

// Runs actions after a delay of game time: they wait while the game is paused. An action that is due runs in the next
// frame at the earliest, and those of one frame in the order in which they were added. It ends with its owner.
class Scheduler : public Service, public ITickable {
public:
    SchedulerToken AddScheduledAction(float delay, Callback<> action);
    // A repeating action keeps its beat: after a late run the next one comes earlier. It runs once a frame at most.
    SchedulerToken AddScheduledActionRepeat(float delay, Callback<> action, float interval);
    void Tick() override;

private:
    struct ScheduledAction;
    SchedulerToken Add(float delay, Callback<> action, float interval);

    Inject<Time> _time;
    double _currentTime = 0;  // of the last tick, from which delays count
    std::vector<std::shared_ptr<ScheduledAction>> _actionList, _actionQueue;
};

}  // namespace ZVK

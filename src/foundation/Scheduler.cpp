#include "foundation/Scheduler.h"

#include "engine/Log.h"
#include "engine/Time.h"

#include <exception>

namespace ZVK {

struct Scheduler::ScheduledAction : ISchedulerToken {
    Callback<> Action;
    double Due = 0;
    float Interval = -1;  // of one that doesn't repeat
    bool Removed = false;

    void Cancel() override { Removed = true; }
};

SchedulerToken Scheduler::AddScheduledAction(float delay, Callback<> action) {
    return Add(delay, std::move(action), -1);
}
SchedulerToken Scheduler::AddScheduledActionRepeat(float delay, Callback<> action, float interval) {
    return Add(delay, std::move(action), interval);
}

SchedulerToken Scheduler::Add(float delay, Callback<> action, float interval) {
    auto scheduled = std::make_shared<ScheduledAction>();
    scheduled->Action = std::move(action);
    scheduled->Due = _currentTime + static_cast<double>(delay);
    scheduled->Interval = interval;
    _actionQueue.push_back(scheduled);
    return scheduled;
}

void Scheduler::Tick() {
    _currentTime = _time->Now;
    _actionList.insert(_actionList.end(), _actionQueue.begin(), _actionQueue.end());
    _actionQueue.clear();
    for (const auto& scheduled : _actionList) {
        if (scheduled->Removed || scheduled->Due > _currentTime) continue;
        // It counts as run before it runs, so that a failure neither repeats it nor stops the others.
        scheduled->Due += static_cast<double>(scheduled->Interval);
        scheduled->Removed = scheduled->Interval < 0;
        try {
            scheduled->Action();
        } catch (const std::exception& failure) {
            Log::Error("A scheduled action failed: {}", failure.what());
        }
    }
    std::erase_if(_actionList, [](const auto& scheduled) { return scheduled->Removed || !scheduled->Action; });
}

}  // namespace ZVK

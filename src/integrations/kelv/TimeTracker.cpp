#include "integrations/kelv/TimeTracker.h"

#include "engine/Digest.h"

namespace Kelv {

Checkpoint TimeTracker::NewCheckpoint(const std::string& name, bool pauseInBackground, DateTime now) {
    if (!Contains(name)) _checkpoints[name] = {now, NewGuid(), pauseInBackground};
    return _checkpoints.at(name);
}

std::optional<Checkpoint> TimeTracker::EndCheckpoint(const std::string& name) {
    const Checkpoint* running = _checkpoints.Find(name);
    if (!running) return {};
    Checkpoint ended = *running;
    _checkpoints.Remove(name);
    return ended;
}

void TimeTracker::SetBackgroundStatus(bool isBackgrounded, DateTime now) {
    if (isBackgrounded) {
        _backgroundTime = now;
        return;
    }
    if (_backgroundTime.Ticks)
        for (auto& [name, checkpoint] : _checkpoints)
            if (checkpoint.PauseInBackground)
                checkpoint.Start = checkpoint.Start + (now - std::max(checkpoint.Start, _backgroundTime));
    _backgroundTime = {};
}

TimeSpan TimeTracker::GetBackgroundedTime(DateTime now) const {
    return _backgroundTime.Ticks ? now - _backgroundTime : TimeSpan();
}

}  // namespace Kelv

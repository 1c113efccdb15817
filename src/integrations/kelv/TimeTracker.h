#pragma once

#include "engine/DateTime.h"
#include "engine/Dictionary.h"

#include <algorithm>
#include <optional>
#include <string>

namespace Kelv {

using namespace Engine;

// A running measurement.
struct Checkpoint {
    DateTime Start;
    std::string Id;
    bool PauseInBackground = false;

    // Not less than nothing, when the clock was set back meanwhile.
    double GetElapsedSeconds(DateTime now) const { return std::max(0.0, (now - Start).TotalSeconds()); }
    double GetElapsedMilliseconds(DateTime now) const { return GetElapsedSeconds(now) * 1000; }
};

// What is being measured in a session, and when the game last went to the background. Times are the clock's, in UTC.
class TimeTracker {
public:
    bool Contains(const std::string& name) const { return _checkpoints.Contains(name); }
    // One that runs already goes on as it is.
    Checkpoint NewCheckpoint(const std::string& name, bool pauseInBackground, DateTime now);
    std::optional<Checkpoint> EndCheckpoint(const std::string& name);
    void SetBackgroundStatus(bool isBackgrounded, DateTime now);
    // Zero when it never was there.
    TimeSpan GetBackgroundedTime(DateTime now) const;
    void Clear() { _checkpoints.clear(); }

private:
    Dictionary<std::string, Checkpoint> _checkpoints;
    DateTime _backgroundTime;
};

}  // namespace Kelv

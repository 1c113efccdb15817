#pragma once

#include "engine/Clock.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace ZVK {

using namespace Engine;

// Moments by name, and how long it was between them. With `reset` the marks are forgotten afterwards.
class TimeMarkerTool : public Service {
public:
    void Mark(const std::string& marker) { Mark(marker, _clock->UtcNow()); }
    void Mark(const std::string& marker, DateTime time) { _marks[marker].push_back(time); }
    void Reset(const std::string& marker) { _marks.erase(marker); }

    // Since the first mark. Nothing without one.
    std::optional<TimeSpan> GetDurationUntil(
        const std::string& marker, std::optional<DateTime> until = {}, bool reset = false) {
        std::vector<DateTime> marks = Take(marker, reset);
        if (marks.empty()) return std::nullopt;
        return until.value_or(_clock->UtcNow()) - marks.front();
    }
    // From the first mark to the last one. Nothing with fewer than two.
    std::optional<TimeSpan> GetDuration(const std::string& marker, bool reset = false) {
        std::vector<DateTime> marks = Take(marker, reset);
        if (marks.size() < 2) return std::nullopt;
        return marks.back() - marks.front();
    }

private:
    std::vector<DateTime> Take(const std::string& marker, bool reset) {
        return reset ? std::exchange(_marks[marker], {}) : _marks[marker];
    }

    Inject<Clock> _clock;
    std::map<std::string, std::vector<DateTime>> _marks;
};

}  // namespace ZVK

#pragma once

#include "engine/Clock.h"

#include <optional>

namespace ZVK {

using namespace Engine;

// The server's time, by which the game's rules count: its days, errands, prices and whatever ends. The device's clock
// may be wrong, so every answer of the server sets this one. Whoever shows the player his own time of day, or measures
// how long something took, asks `Clock`.
class GameClock : public Clock {
public:
    DateTime UtcNow() const override { return _device->UtcNow() + _ahead; }
    TimeSpan LocalOffset(DateTime utc) const override { return _device->LocalOffset(utc); }
    double Seconds() const override { return _device->Seconds(); }
    bool IsManual() const override { return _device->IsManual(); }

    // The server wrote `date`, which has whole seconds, some time between `asked` and now by the device's clock.
    void Hear(DateTime date, DateTime asked);
    // The same of an answer that a cache on the way has kept for a while: it tells nothing of now.
    void HearKept(DateTime date) { _answeredAt = date; }
    // When it wrote its last answer; now, as long as there is none. Whoever keeps what has just come keeps this with
    // it: an answer may be of the day before the one in which it arrives.
    DateTime AnsweredAt() const { return _answeredAt.value_or(UtcNow()); }

private:
    // By how much the server's clock may be ahead of the device's. Each answer narrows it.
    struct Range {
        TimeSpan Least, Most;
    };
    Inject<Clock> _device;
    std::optional<Range> _known;
    std::optional<DateTime> _answeredAt;
    TimeSpan _ahead;
};

}  // namespace ZVK

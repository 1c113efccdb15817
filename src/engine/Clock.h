#pragma once

#include "engine/Container.h"
#include "engine/DateTime.h"
#include "engine/Time.h"

namespace Engine {

// What time it is outside: the device's clock and calendar. `Time` has the time of the running frame.
class Clock : public Service {
public:
    virtual DateTime UtcNow() const;
    // Local time less UTC, as it holds at that moment.
    virtual TimeSpan LocalOffset(DateTime utc) const;
    // Counts on from an unnamed moment, also when the device's clock is set.
    virtual double Seconds() const;
    // Whether somebody moves it by hand, so that it may run ahead of the world outside.
    virtual bool IsManual() const { return false; }

    DateTime ToLocal(DateTime utc) const { return utc + LocalOffset(utc); }
    DateTime LocalNow() const { return ToLocal(UtcNow()); }
};

// The clock of tests and of runs without a screen: it moves with the frames of its application, and by hand.
class ManualClock : public Clock {
public:
    DateTime Start = DateTime::From({.Year = 2024, .Month = 5, .Day = 1, .Hour = 12});
    TimeSpan Offset;

    void Advance(TimeSpan span) { _advanced += span.TotalSeconds(); }

    DateTime UtcNow() const override { return Start + TimeSpan::FromSeconds(Seconds()); }
    TimeSpan LocalOffset(DateTime) const override { return Offset; }
    double Seconds() const override { return _advanced + (_time ? _time->UnscaledNow : 0); }
    bool IsManual() const override { return true; }

private:
    Inject<Time, Maybe> _time;
    double _advanced = 0;
};

}  // namespace Engine

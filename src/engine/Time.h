#pragma once

#include "engine/Owner.h"

#include <cstdint>

namespace Engine {

// The time of the running frame, in seconds. Game time follows `Scale` (0 while paused, 2 or 4 in fast battles),
// unscaled time doesn't.
class Time : public Service {
public:
    float Scale = 1;
    float Delta = 0, UnscaledDelta = 0;
    double Now = 0, UnscaledNow = 0;  // since the start
    int64_t Frame = 0;

    static constexpr float FixedStep = 0.02f;  // game time between two fixed steps
};

}  // namespace Engine

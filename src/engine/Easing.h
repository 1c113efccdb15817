#pragma once

#include "engine/Record.h"

namespace Engine {

// How a change runs from its start to its end: gently in, out, or both.
enum class Ease : uint8_t {
    Linear = 1,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,   // swings around its start before it leaves
    OutElastic,  // swings around the end before it rests there
    InOutElastic,
    InBack,   // takes a run-up
    OutBack,  // goes a little too far
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce
};
ENUM_NAMES(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
    OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
    InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce)

// How much of the change is done after this share of its time. 0 and 1 stay what they are.
float ApplyEase(Ease ease, float share);

}  // namespace Engine

#include "engine/Easing.h"

#include <cmath>

namespace Engine {

namespace {

constexpr float pi = 3.14159265f;

float Bounce(float t) {
    float gap = t < 4 / 11.f ? 0 : t < 8 / 11.f ? 6 / 11.f : t < 10 / 11.f ? 9 / 11.f : 10.5f / 11;
    float floor = t < 4 / 11.f ? 0 : t < 8 / 11.f ? 0.75f : t < 10 / 11.f ? 0.9375f : 0.984375f;
    return 7.5625f * (t - gap) * (t - gap) + floor;
}

// The way in of each family, in the order of the enumeration.
float In(int family, float t) {
    switch (family) {
        case 0: return 1 - std::cos(t * pi / 2);
        case 1: return t * t;
        case 2: return t * t * t;
        case 3: return t * t * t * t;
        case 4: return t * t * t * t * t;
        case 5: return std::exp2(10 * t - 10);
        case 6: return 1 - std::sqrt(1 - t * t);
        case 7: return -std::exp2(10 * t - 10) * std::sin((t - 1.075f) * 2 * pi / 0.3f);
        case 8: return t * t * (2.70158f * t - 1.70158f);
        default: return 1 - Bounce(1 - t);
    }
}

}  // namespace

float ApplyEase(Ease ease, float t) {
    if (t <= 0 || t >= 1) return t <= 0 ? 0.f : 1.f;
    int place = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    if (place < 0) return t;
    int family = place / 3;
    if (place % 3 == 0) return In(family, t);
    if (place % 3 == 1) return 1 - In(family, 1 - t);
    return t < 0.5f ? In(family, 2 * t) / 2 : 1 - In(family, 2 - 2 * t) / 2;
}

}  // namespace Engine

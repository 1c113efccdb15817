#pragma once

#include <random>

namespace Engine {

// Chance for everything that is only looked at. What counts in the game draws from its own, seeded source.
inline float RandomBetween(float from, float to) {
    static std::minstd_rand source;
    return from + (to - from) * static_cast<float>(source()) / static_cast<float>(std::minstd_rand::max());
}

}  // namespace Engine

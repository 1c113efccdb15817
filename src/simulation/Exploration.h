#pragma once

#include "simulation/Arithmetic.h"
#include "simulation/BattleResult.h"
#include "simulation/StatGrowth.h"

#include <cmath>

// What the labyrinth changes in battles. Client and server work it out here, so that both fight the same ones.

namespace ZVK::Battle {

// Of a hero by his explorer's level, and of who waits behind a door by the door's.
inline HeroStatMultiplier ExplorerBoost(int level) {
    float boost = std::pow(1.05f, static_cast<float>(std::max(0, level)));
    return {boost, boost};
}

// The part of the whole from which a battle makes the same number again, however it is rounded.
inline float AsRatio(int part, int whole) {
    if (part <= 0 || whole <= 0) return 0;
    if (part >= whole) return 1;
    float ratio = static_cast<float>(part) / static_cast<float>(whole);
    while (Truncate(static_cast<float>(whole) * ratio) < part) ratio = std::nextafter(ratio, 1.f);
    return ratio;
}

// How a hero leaves a battle, for the next one to begin with. An empty slot counts as fallen.
inline HeroInfoModifier ConditionAfter(const BattleResult& result, int slot) {
    auto at = static_cast<size_t>(slot);
    if (result.MaxHealthList[at] <= 0 || at >= result.LastHealth.size()) return {0, 0};
    return {AsRatio(result.LastHealth[at], result.MaxHealthList[at]), AsRatio(result.LastEnergy[at], 100)};
}

}  // namespace ZVK::Battle

#pragma once

#include "simulation/BattleEvent.h"

#include <vector>

// The tables of buff classes, one for each file here.
namespace ZVK::Battle {

using BuffClasses = std::vector<BuffClass>;

BuffClasses StatBuffs();
BuffClasses PeriodicBuffs();
BuffClasses ActionBuffs();

}  // namespace ZVK::Battle

#pragma once

#include "simulation/BattleCatalogue.h"
#include "simulation/BattleInfo.h"

namespace ZVK::Battle {

// A battle of two random parties about as strong as each other, the same one for a number every time. Heroes that bring
// no skills of their own get random ones; with `isMixed` all do.
BattleInfo RandomBattle(const BattleCatalogue& catalogue, int number, bool isMixed = false);

}  // namespace ZVK::Battle

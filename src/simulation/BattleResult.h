#pragma once

#include "simulation/BattleRecord.h"

#include <array>
#include <memory>
#include <span>

namespace ZVK::Battle {

enum class BattleLostCause { None, ZiviDied, RoundsUp };
ENUM_NAMES(BattleLostCause, None, ZiviDied, RoundsUp)

// What a battle has come to. Record, health and energy are the battle's own, so a result that is taken early keeps
// changing. It stays valid when the battle itself is gone.
struct BattleResult {
    int Winner = 0;      // -1: the left side, which is the player's; 1: the right side; 0: undecided
    int TotalRound = 0;  // rounds that are over
    Battle::BattleLostCause BattleLostCause = Battle::BattleLostCause::None;
    std::shared_ptr<const Battle::BattleChronicle> BattleChronicle;
    std::array<int, SlotCount> MaxHealthList{};  // 0 for an empty slot
    std::span<const int> LastHealth, LastEnergy;
};

}  // namespace ZVK::Battle

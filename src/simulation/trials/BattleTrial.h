#pragma once

#include "simulation/BattleGenerator.h"

namespace ZVK::Battle {

// Tells battles apart: two with the same record and result have the same.
uint64_t Digest(const BattleResult& result);

// In how many incidents each skill and buff had an effect, by the number of its id.
using ActionCounts = std::vector<int64_t>;
void CountActions(const BattleChronicle& chronicle, const BattleInfo& info, ActionCounts& counts);

// A battle fought twice: turn by turn, with a player who now and then holds a skill back, and at once from the casts of
// the first time. Both sides must start with a living hero.
struct BattleTrial {
    BattleTrial(const BattleInfo& info, const BattleSettings& settings);

    std::string Problem;  // what went against the rules; empty when nothing did
    BattleResult Result;
    Battle::SkillInputs SkillInputs;
    int TurnCount = 0;
};

}  // namespace ZVK::Battle

#pragma once

#include "engine/Record.h"

#include <optional>
#include <vector>

namespace ZVK::Battle {

// Where a battle is fought.
enum class BattleType { None, Campaign, Simulator, Arena, Labyrinth, Tower, Dungeon, Chronicle };
ENUM_NAMES(BattleType, None, Campaign, Simulator, Arena, Labyrinth, Tower, Dungeon, Chronicle)

// What the server is told of a battle. It fights it again from the seed and the casts.
struct BattleConfirmResult {
    bool IsWin = false;
    int32_t CombatPoint = 0;  // the ratings of the player's party
    int32_t BattleSeed = 0;
    // For each round the slots whose skill was cast, in that order. None when nobody fought.
    std::optional<std::vector<std::vector<int32_t>>> SkillInputs;

    static BattleConfirmResult EmptyWin() { return {.IsWin = true}; }
    static BattleConfirmResult Lost() { return {}; }
};

}  // namespace ZVK::Battle

#pragma once

#include "engine/Geometry.h"

namespace ZVK::Battle {

// Constants of the battle screen.
struct BattleViewSettings {
    float AttackDelay = 0.3f;                        // the least time between the starts of two turns, in seconds
    Engine::Color PlayerColor{0.25f, 0.72f, 0.72f};  // of the player's side in the turn order and in notices
    Engine::Color EnemyColor{0.85f, 0.33f, 0.31f};   // of the opponent's
    RECORD(BattleViewSettings, AttackDelay, PlayerColor, EnemyColor)
};

}  // namespace ZVK::Battle

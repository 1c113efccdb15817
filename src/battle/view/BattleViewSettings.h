#pragma once

#include "engine/Geometry.h"

namespace ZVK::Battle {

// Constants of the battle screen.
struct BattleViewSettings {
    float AttackDelay = 0.3f;                       // the least time between the starts of two turns, in seconds
    Engine::Color PlayerColor{0.37f, 0.84f, 0.8f};  // of the player's side in the turn order and in notices
    Engine::Color EnemyColor{1, 0.38f, 0.26f};      // of the opponent's
    Engine::Color ShadowTint{0.66f, 0.6f, 0.96f};   // of opponents who are only shadows of heroes
    RECORD(BattleViewSettings, AttackDelay, PlayerColor, EnemyColor, ShadowTint)
};

}  // namespace ZVK::Battle

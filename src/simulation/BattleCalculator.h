#pragma once

#include "simulation/BattleRandom.h"
#include "simulation/BattleStat.h"

namespace ZVK::Battle {

// The strength of an attack, a skill's wave or a buff.
struct BattleActionPower {
    float Potency = 0;  // in percent of the attacker's attack
    float Astral = 0;   // in percent, added to the attacker's own
};

// What rules a hit follows.
struct HitKind {
    bool IsSkill, CanCrit, CanBlocked;
};
constexpr HitKind BasicHit{false, true, true}, SkillHit{true, false, true}, BuffHit{true, false, false};

// Each faction beats one other, and strikes it harder. Whoever has none beats nobody and is beaten by nobody.
bool Beats(Hero::FactionType attacker, Hero::FactionType target);

struct CalculatorResult {
    int Damage = 0;
    bool IsCrit = false, IsBlocked = false;
};

// A hit of no potency and no astral does nothing and draws nothing. Any other does at least 1, and draws once for a
// critical hit, if it can be one, and then always once for a block.
CalculatorResult CalculateDamage(
    const BattleStat& attacker, const BattleStat& target, BattleActionPower power, BattleRandom& random, HitKind kind);

// Draws nothing. It can be below 0 when the healer's attack is.
int CalculateHeal(const BattleStat& healer, BattleActionPower power);

}  // namespace ZVK::Battle

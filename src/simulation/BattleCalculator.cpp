/*
 * Works out what a hit or a heal is worth from the heroes' stats and the power behind it. A hit
 * takes its random draws along the way, so the order of its steps matters: moving a draw would
 * change the rest of the battle for the same seed.
 */
#include "simulation/BattleCalculator.h"

#include "simulation/Arithmetic.h"

#include <algorithm>

namespace ZVK::Battle {

bool Beats(Hero::FactionType attacker, Hero::FactionType target) {
    using enum Hero::FactionType;
    // Indexed by the attacker's faction, so the entries must follow the order of the enum.
    constexpr Hero::FactionType beaten[] = {None, Wind, Fire, Earth, Water, Moon, Sun};
    return attacker != None && target == beaten[static_cast<int>(attacker)];
}

CalculatorResult CalculateDamage(
    const BattleStat& attacker, const BattleStat& target, BattleActionPower power, BattleRandom& random, HitKind kind) {
    if (power.Potency == 0 && power.Astral == 0) return {};
    CalculatorResult result;

    // Defence 100 at level 10 gives 100 / 400 = 0.25.
    float defence = static_cast<float>(target.PrimaryStat.Defense) / (target.Level * 20 + 200);
    defence = std::min(0.9f, defence);

    float critical = 1;
    if (kind.CanCrit) {
        result.IsCrit = random.NextDouble() < attacker.SecondaryStat.CriticalRate / 100 + 0.1f;
        if (result.IsCrit) critical = std::max(0.f, attacker.SecondaryStat.CriticalDamage / 100 * 2 + 1.5f);
    }
    float faction = Beats(attacker.Faction, target.Faction) ? 1.3f : 1;

    // Drawn before CanBlocked is asked, so that later draws don't shift with the kind of hit.
    double blockDraw = random.NextDouble();
    float reduction = 1 - (target.DefBuffPercent + target.SecondaryStat.ReduceDamage) / 100;
    if (kind.CanBlocked && blockDraw < (target.SecondaryStat.Block - attacker.SecondaryStat.Precision) / 100) {
        result.IsBlocked = true;
        reduction = std::max(0.f, reduction * 0.5f);
    }

    float potency = power.Potency / 100;
    if (kind.IsSkill) potency = potency * (attacker.SecondaryStat.SkillDamage / 100 + 1);
    float astral = std::min(attacker.PrimaryStat.Astral / 100 + power.Astral / 100, 0.5f);
    float attack = attacker.PrimaryStat.Attack;
    // The astral share passes by the defence: attack 200, defence 0.25 and astral 0.1 give 20 +
    // 150 = 170.
    float base = astral * attack + (attack - defence * attack);

    float damage = ((1 + attacker.AtkBuffPercent / 100) * reduction) * (((base * critical) * faction) * potency);
    result.Damage = std::max(1, RoundHalfToEven(damage));
    return result;
}

int CalculateHeal(const BattleStat& healer, BattleActionPower power) {
    return RoundHalfToEven(power.Potency / 100 * healer.PrimaryStat.Attack);
}

}  // namespace ZVK::Battle

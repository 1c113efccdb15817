/*
 * Composes a hero's primary stats from base values, the ratio and the bonuses of each source. The
 * Modify methods add to one bonus and then rebuild just the stat it touches, while a new level or
 * rank, a cleared bonus or a copy rebuilds all five. Nothing is ever added to a primary stat
 * directly, since the next rebuild would lose it. Secondary stats work the other way: they are
 * running sums without parts to rebuild them from, so an addition can be undone only by
 * subtracting it.
 */
#include "simulation/BattleStat.h"

#include "simulation/Arithmetic.h"

#include <algorithm>

namespace ZVK::Battle {

using Hero::StatType;
using Hero::StatusModifierType;

namespace {

// The steps that the primary stats have in common. Each is rounded down before the next.
int Grown(float ratio, int base, int percent) { return Floor((ratio * base) * (percent / 100.f + 1)); }
int Raised(int value, float percent, float points = 0) { return Floor(points + (percent / 100 + 1) * value); }

}  // namespace

BattleStat::BattleStat(const Hero::HeroData& hero, int level, int rank)
    : Faction(hero.Faction),
      Level(level),
      Rarity(hero.Star),
      Rank(rank),
      Growth(hero.Growth),
      BaseStat(hero.PrimaryStatus) {
    ResetPrimaryStat();
}

// The class bonus is emptied before the rebuild, so its percentages drop out of the primary stats,
// while what it added to the secondary stats stays in the copied sums. The multiplier must also be
// set first, because health and attack read it. Passing none removes one that this stat was itself
// copied with.
BattleStat BattleStat::Copy(const std::optional<HeroStatMultiplier>& multiplier) const {
    BattleStat copy = *this;
    copy.AtkBuffPercent = copy.DefBuffPercent = 0;
    copy.ClassBonus = {};
    copy.StatMultiplier = multiplier;
    copy.ResetPrimaryStat();
    return copy;
}

// Percentages of different sources compound, those of the same source add up. With ratio 1, base
// 1000, a HealthMod of 25, a set bonus of 50 percent and 10 points, and 100 from equipment: 1250,
// then 1885, then 1985. A multiplier of 0.5 makes it 992. Equipment comes after the percentages,
// so they don't raise it, but the multiplier scales it.
void BattleStat::ResetHealth() {
    int health = Grown(Ratio, BaseStat.Health, StatBonus.HealthMod);
    health = Raised(health, SetBonus.HealthMultiplier, SetBonus.HealthRaw);
    health = Raised(health, ClassBonus.HealthMultiplier);
    health = Raised(health, MudraBonus.HealthMultiplier, MudraBonus.HealthRaw);
    health += EquipmentBonus.Health;
    PrimaryStat.Health = Floor((StatMultiplier ? StatMultiplier->HealthMultiplier : 1) * health);
}

void BattleStat::ResetAttack() {
    int attack = Grown(Ratio, BaseStat.Attack, StatBonus.AttackMod);
    attack = Raised(attack, SetBonus.AttackMultiplier, SetBonus.AttackRaw);
    attack = Raised(attack, ClassBonus.AttackMultiplier);
    attack = Raised(attack, MudraBonus.AttackMultiplier, MudraBonus.AttackRaw);
    attack += EquipmentBonus.Attack;
    PrimaryStat.Attack = Floor((StatMultiplier ? StatMultiplier->AttackMultiplier : 1) * attack);
}

// The mudra has no share in defense, and the battle's multiplier doesn't touch it either.
void BattleStat::ResetDefense() {
    int defense = Grown(Ratio, BaseStat.Defense, StatBonus.DefenseMod);
    defense = Raised(defense, SetBonus.DefenseMultiplier, SetBonus.DefenseRaw);
    defense = Raised(defense, ClassBonus.DefenseMultiplier);
    PrimaryStat.Defense = defense + EquipmentBonus.Defense;
}

// SpeedMod counts as points and joins before the set and class percentages, which therefore raise
// it as well. The floor of 1 is applied last, after equipment: a base of 100 at ratio 1 with a
// SpeedMod of -120 comes to -20 and ends as 1.
void BattleStat::ResetSpeed() {
    int speed = StatBonus.SpeedMod + Floor(Ratio * BaseStat.Speed);
    speed = Raised(speed, SetBonus.SpeedMultiplier, SetBonus.SpeedRaw);
    speed = Raised(speed, ClassBonus.SpeedMultiplier);
    PrimaryStat.Speed = std::max(1, speed + EquipmentBonus.Speed);
}

void BattleStat::ResetAstral() {
    float astral = StatBonus.AstralMod + Floor(BaseStat.Astral * Ratio);
    // Rounds on every pass, even at 0 percent, so a fraction in AstralMod is gone after the first:
    // 12.5 becomes 12. Equipment is added after the last rounding.
    for (float percent : {SetBonus.AstralMultiplier, ClassBonus.AstralMultiplier, MudraBonus.AstralMultiplier})
        astral = Floor(astral * (percent / 100 + 1));
    PrimaryStat.Astral = astral + EquipmentBonus.Astral;
}

void BattleStat::ResetPrimaryStat() {
    // Has to come first, since all five stats are computed from the stored ratio.
    Ratio = GetRatio();
    ResetHealth();
    ResetAttack();
    ResetDefense();
    ResetSpeed();
    ResetAstral();
}

void BattleStat::SetLevel(int level) {
    Level = level;
    ResetPrimaryStat();
}

void BattleStat::SetRank(int rank) {
    Rank = rank;
    ResetPrimaryStat();
}

// The value goes into a sum, so calling again with the negated value takes a change back exactly,
// whatever else was changed in between. The rounding starts over from the base each time and
// leaves no drift.
void BattleStat::ModifyStat(StatType stat, int value) {
    switch (stat) {
        case StatType::Health: StatBonus.HealthMod += value; return ResetHealth();
        case StatType::Attack: StatBonus.AttackMod += value; return ResetAttack();
        case StatType::Defense: StatBonus.DefenseMod += value; return ResetDefense();
        case StatType::Speed: StatBonus.SpeedMod += value; return ResetSpeed();
        case StatType::Astral: StatBonus.AstralMod += value; return ResetAstral();
        default: return ModifySecondaryStat(stat, value);
    }
}

// Block and critical values bypass EquipmentBonus and go straight into the secondary stats. Taking
// a piece off therefore means passing the same values negated.
void BattleStat::ModifyEquipmentStat(StatType stat, int value) {
    switch (stat) {
        case StatType::Health: EquipmentBonus.Health += value; return ResetHealth();
        case StatType::Attack: EquipmentBonus.Attack += value; return ResetAttack();
        case StatType::Defense: EquipmentBonus.Defense += value; return ResetDefense();
        case StatType::Speed: EquipmentBonus.Speed += value; return ResetSpeed();
        case StatType::Astral: EquipmentBonus.Astral += value; return ResetAstral();
        default: return ModifySecondaryStat(stat, value);
    }
}

// A type without a case here changes nothing.
void BattleStat::ModifySecondaryStat(StatType stat, int value) {
    switch (stat) {
        case StatType::Block: SecondaryStat.Block += value; break;
        case StatType::Critical: SecondaryStat.CriticalRate += value; break;
        case StatType::CriticalDamage: SecondaryStat.CriticalDamage += value; break;
        default: break;
    }
}

// Percent and point types end up in separate fields, because the points are added after the
// percentage is applied. Critical rate, critical damage and reduced damage have no case here and
// are ignored.
void BattleStat::ModifySetStat(StatusModifierType type, float value) {
    switch (type) {
        case StatusModifierType::HpPercent: SetBonus.HealthMultiplier += value; return ResetHealth();
        case StatusModifierType::HpPoint: SetBonus.HealthRaw += value; return ResetHealth();
        case StatusModifierType::AtkPercent: SetBonus.AttackMultiplier += value; return ResetAttack();
        case StatusModifierType::AtkPoint: SetBonus.AttackRaw += value; return ResetAttack();
        case StatusModifierType::DefPercent: SetBonus.DefenseMultiplier += value; return ResetDefense();
        case StatusModifierType::DefPoint: SetBonus.DefenseRaw += value; return ResetDefense();
        case StatusModifierType::SpeedPercent: SetBonus.SpeedMultiplier += value; return ResetSpeed();
        case StatusModifierType::SpeedPoint: SetBonus.SpeedRaw += value; return ResetSpeed();
        case StatusModifierType::Astral: SetBonus.AstralMultiplier += value; return ResetAstral();
        case StatusModifierType::SkillDamage: SecondaryStat.SkillDamage += value; break;
        case StatusModifierType::Precision: SecondaryStat.Precision += value; break;
        case StatusModifierType::Block: SecondaryStat.Block += value; break;
        default: break;
    }
}

// Takes percentages only: ClassBonus has no field for points, so the point types fall through to
// the default and change nothing.
void BattleStat::ModifyClassStat(StatusModifierType type, float value) {
    switch (type) {
        case StatusModifierType::HpPercent: ClassBonus.HealthMultiplier += value; return ResetHealth();
        case StatusModifierType::AtkPercent: ClassBonus.AttackMultiplier += value; return ResetAttack();
        case StatusModifierType::DefPercent: ClassBonus.DefenseMultiplier += value; return ResetDefense();
        case StatusModifierType::SpeedPercent: ClassBonus.SpeedMultiplier += value; return ResetSpeed();
        case StatusModifierType::Astral: ClassBonus.AstralMultiplier += value; return ResetAstral();
        case StatusModifierType::SkillDamage: SecondaryStat.SkillDamage += value; break;
        case StatusModifierType::Precision: SecondaryStat.Precision += value; break;
        case StatusModifierType::Block: SecondaryStat.Block += value; break;
        case StatusModifierType::CriticalRate: SecondaryStat.CriticalRate += value; break;
        case StatusModifierType::CriticalDamage: SecondaryStat.CriticalDamage += value; break;
        case StatusModifierType::ReduceDamage: SecondaryStat.ReduceDamage += value; break;
        default: break;
    }
}

void BattleStat::ModifyMudraStat(StatusModifierType type, float value) {
    // Noted twice on purpose: the secondary stat is what counts, and the mudra's own sum lets
    // ClearMudraBonusStats subtract just this share later.
    auto both = [value](float& ofMudra, float& secondary) {
        ofMudra += value;
        secondary += value;
    };
    switch (type) {
        case StatusModifierType::HpPercent: MudraBonus.HealthMultiplier += value; return ResetHealth();
        case StatusModifierType::HpPoint: MudraBonus.HealthRaw += value; return ResetHealth();
        case StatusModifierType::AtkPercent: MudraBonus.AttackMultiplier += value; return ResetAttack();
        case StatusModifierType::AtkPoint: MudraBonus.AttackRaw += value; return ResetAttack();
        case StatusModifierType::Astral: MudraBonus.AstralMultiplier += value; return ResetAstral();
        case StatusModifierType::Block: return both(MudraBonus.Block, SecondaryStat.Block);
        case StatusModifierType::CriticalRate: return both(MudraBonus.CritRate, SecondaryStat.CriticalRate);
        case StatusModifierType::CriticalDamage: return both(MudraBonus.CritDamage, SecondaryStat.CriticalDamage);
        default: break;
    }
}

// Rebuilds all five stats, as a set can have raised each of them.
void BattleStat::ClearSetBonusStats() {
    SetBonus = {};
    ResetPrimaryStat();
}

void BattleStat::ClearClassBonusStats() {
    ClassBonus = {};
    ResetPrimaryStat();
}

void BattleStat::ClearMudraBonusStats() {
    // Must happen before MudraBonus is emptied, which holds the amounts to subtract. A critical
    // rate of 15 with 10 from the mudra goes back to 5.
    SecondaryStat.Block -= MudraBonus.Block;
    SecondaryStat.CriticalRate -= MudraBonus.CritRate;
    SecondaryStat.CriticalDamage -= MudraBonus.CritDamage;
    MudraBonus = {};
    ResetPrimaryStat();
}

}  // namespace ZVK::Battle

#pragma once

#include "engine/Record.h"

// What heroes are made of: the numbers and kinds that definitions, equipment and battles share.

namespace ZVK::Hero {

enum class FactionType { None, Fire, Water, Wind, Earth, Sun, Moon };
ENUM_NAMES(FactionType, None, Fire, Water, Wind, Earth, Sun, Moon)

enum class HeroClassType { None, Tank, Rogue, Ranger, Wizard, Healer };
ENUM_NAMES(HeroClassType, None, Tank, Rogue, Ranger, Wizard, Healer)

// How stats grow over the levels.
enum class GrowthCurve { Linear, Quadratic };
ENUM_NAMES(GrowthCurve, Linear, Quadratic)

// How a basic attack reaches its target.
enum class HeroAttackType { Melee, Ranged, Instant, MeleeLow = 11, MeleeMid, MeleeHigh, MeleeThrust };
ENUM_NAMES(HeroAttackType, Melee, Ranged, Instant, MeleeLow, MeleeMid, MeleeHigh, MeleeThrust)

enum class EquipSlotType { Weapon, Body, Head, Leg };
ENUM_NAMES(EquipSlotType, Weapon, Body, Head, Leg)

// The stat that a skill, a buff or a piece of equipment changes.
enum class StatType {
    Health = 0,
    Attack = 1,
    Defense = 2,
    Speed = 3,
    Astral = 5,
    SkillDamage = 6,
    Block = 8,
    Critical = 9,
    CriticalDamage = 10
};
ENUM_NAMES(StatType, Health, Attack, Defense, Speed, Astral, SkillDamage, Block, Critical, CriticalDamage)

// The bonus that an equipment set, an equipment's class bonus or a mudra gives.
enum class StatusModifierType {
    HpPercent = 1,
    HpPoint = 2,
    AtkPercent = 3,
    AtkPoint = 4,
    DefPercent = 5,
    DefPoint = 6,
    SpeedPercent = 7,
    SpeedPoint = 8,
    Astral = 9,
    SkillDamage = 11,
    Precision = 12,
    Block = 13,
    CriticalRate = 14,
    CriticalDamage = 15,
    ReduceDamage = 16,
    DebuffReduction = 21
};
ENUM_NAMES(StatusModifierType, HpPercent, HpPoint, AtkPercent, AtkPoint, DefPercent, DefPoint, SpeedPercent, SpeedPoint,
    Astral, SkillDamage, Precision, Block, CriticalRate, CriticalDamage, ReduceDamage, DebuffReduction)

struct PrimaryStatus {
    int32_t Health = 0, Attack = 0, Defense = 0, Speed = 0;
    float Astral = 0;  // in percent
    RECORD(PrimaryStatus, Health, Attack, Defense, Speed, Astral)
};

// All in percent.
struct SecondaryStatus {
    float SkillDamage = 0, Precision = 0, Block = 0, CriticalRate = 0, CriticalDamage = 0, ReduceDamage = 0;
    RECORD(SecondaryStatus, SkillDamage, Precision, Block, CriticalRate, CriticalDamage, ReduceDamage)
};

}  // namespace ZVK::Hero

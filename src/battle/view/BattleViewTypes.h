#pragma once

#include "engine/Record.h"
#include "records/SkillDefinitions.h"
#include "simulation/Slots.h"

// What the parts of the battle screen have in common.

namespace ZVK::Battle {

using Skill::BuffEffectType;
using Skill::BuffFrontData;
using Skill::SkillFrontData;

enum class BattleSpeed { Pause, Normal, Double, Quadruple };
ENUM_NAMES(BattleSpeed, Pause, Normal, Double, Quadruple)

// Effects that belong to no hero.
enum class GenericVFX {
    None = 0,
    SynergyStart = 1,
    SynergyIdle = 2,
    Death = 5,
    Buff = 6,
    Debuff = 7,
    FullEnergy = 8,
    BossAura = 9
};
ENUM_NAMES(GenericVFX, None, SynergyStart, SynergyIdle, Death, Buff, Debuff, FullEnergy, BossAura)

enum class OnAllySkillTransitionType { None, In, Out };

constexpr bool IsCrowdControl(BuffEffectType buff) {
    return buff == BuffEffectType::Freeze || buff == BuffEffectType::Petrify || buff == BuffEffectType::Stun;
}

}  // namespace ZVK::Battle

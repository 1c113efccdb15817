#pragma once

#include "records/Skills.h"

#include <string>

namespace ZVK::Battle {

// A plain number; a buff that acts; a buff that is put.
enum class DamageStatus { None, Active, Inflict };
ENUM_NAMES(DamageStatus, None, Active, Inflict)

// How a label moves, by the trigger of that name.
enum class NumberAnimationStyle {
    AttackJump,
    AttackScaled,
    AttackScaledSlight,
    AttackScaledLarge,
    Heal,
    Critical,
    AttackEffective
};
ENUM_NAMES(NumberAnimationStyle, AttackJump, AttackScaled, AttackScaledSlight, AttackScaledLarge, Heal, Critical,
    AttackEffective)

// What is written beside a number when a buff acts or is put.
struct DamageStatusInfo {
    Skill::BuffEffectType BuffEffectType = Skill::BuffEffectType::Empty;
    std::string ActiveText, InflictText;  // where the language has none
    RECORD(DamageStatusInfo, BuffEffectType, ActiveText, InflictText)

    // Empty for a plain number. `group` holds the texts by the buff's name, such as "BURN_ACTIVE".
    std::string GetText(DamageStatus status, std::string_view group) const;
};

}  // namespace ZVK::Battle

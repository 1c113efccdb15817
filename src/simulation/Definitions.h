#pragma once

#include "records/SkillDefinitions.h"
#include "simulation/BattleStat.h"
#include "simulation/Id.h"
#include "simulation/NamedClass.h"

#include <vector>

// Skills and buffs as battles read them: made once from the hand-written definitions, with ids as small numbers and the
// class of each behaviour already found. They never change afterwards, and every battle shares them.

namespace ZVK::Battle {

using Skill::BuffEffectType;
using Skill::BuffStackType;
using Skill::BuffType;
using Skill::ClearBuffType;
using Skill::SkillType;
using Skill::TargettingType;

// A buff as one wave of a skill puts it.
struct BuffInfo {
    Id UniqueId;  // its own; battles look it up by this
    Id BuffId;
    float Potency = 0, Astral = 0;
    int Duration = 0;  // in rounds
    int Chance = 0;    // in percent
};

struct SkillWave {
    float Potency = 0, Astral = 0;  // in percent
    TargettingType Targetting = TargettingType::None;
    std::vector<BuffInfo> BuffInfos;
    ClearBuffType ClearBuff = ClearBuffType::None;
};

struct SkillData {
    explicit SkillData(const Skill::SkillFrontData& definition);

    Id SkillId;
    SkillType Type;
    std::vector<SkillWave> SkillWaves;
    std::vector<Skill::StatModInfo> PermanentMods;
    int TriggerChance;
    const SkillClass* Class;  // null when no class has the name
};

struct BuffData {
    explicit BuffData(const Skill::BuffFrontData& definition);

    Id BuffId;
    Skill::BuffType BuffType;
    BuffStackType StackType;
    int Duration;  // of a buff that is put again; the first time the skill's own counts
    Skill::BuffEffectType BuffEffectType;
    const BuffClass* Class;  // null when no class has the name
};

// Buffs of certain types, or with certain effects.
class BuffFilter {
public:
    constexpr BuffFilter(std::initializer_list<BuffType> types) : _types(0) {
        for (BuffType type : types) _types |= 1u << static_cast<int>(type);
    }
    constexpr BuffFilter(std::initializer_list<BuffEffectType> effects) : _effects(0) {
        for (BuffEffectType effect : effects) _effects |= 1ull << static_cast<int>(effect);
    }
    bool Matches(const BuffData& buff) const {
        return _types >> static_cast<int>(buff.BuffType) & 1 &&
               _effects >> (static_cast<int>(buff.BuffEffectType) & 63) & 1;
    }

private:
    uint32_t _types = ~0u;
    uint64_t _effects = ~0ull;
};

}  // namespace ZVK::Battle

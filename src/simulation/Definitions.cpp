#include "simulation/Definitions.h"

namespace ZVK::Battle {

SkillData::SkillData(const Skill::SkillFrontData& definition)
    : SkillId(definition.SkillId),
      Type(definition.Type),
      PermanentMods(definition.PermanentMods),
      TriggerChance(definition.TriggerChance),
      Class(FindSkillClass(definition.BehaviourScript)) {
    for (const Skill::SkillWaveData& from : definition.SkillWaves) {
        SkillWave& wave =
            SkillWaves.emplace_back(SkillWave{from.Potency, from.Astral, from.Targetting, {}, from.ClearBuff});
        for (const Skill::SkillBuffInfo& buff : from.BuffInfos)
            wave.BuffInfos.push_back(
                {Id(buff.UniqueId), Id(buff.BuffId), buff.Potency, buff.Astral, buff.Duration, buff.Chance});
    }
}

BuffData::BuffData(const Skill::BuffFrontData& definition)
    : BuffId(definition.BuffId),
      BuffType(definition.BuffType),
      StackType(definition.StackType),
      Duration(definition.Duration),
      BuffEffectType(definition.BuffEffectType),
      Class(FindBuffClass(definition.BehaviourScript)) {}

}  // namespace ZVK::Battle

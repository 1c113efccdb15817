#include "data/records/SkillDefinitions.h"

#include "engine/Log.h"

namespace ZVK {

const std::vector<std::shared_ptr<const Skill::SkillFrontData>>& AllSkillsPreset::GetAllSkillData() const {
    for (auto& skill : SkillList)
        if (skill->Type == Skill::SkillType::Active && !skill->SkillSequenceData)
            Engine::Log::Error("Skill {} Doesn't Have Skill Sequence Preset, Please Add One", skill->SkillId);
    return SkillList;
}

}  // namespace ZVK

#include "data/records/SkillDefinitions.h"

#include "engine/Content.h"
#include "engine/Log.h"
#include "foundation/LocalizationManager.h"

namespace ZVK::Skill {

std::string SkillFrontData::Name() const {
    return LocalizationManager::GetLocalizedString("SKILL", SkillId + "_NAME", DefaultName);
}

std::string SkillFrontData::Description() const {
    return LocalizationManager::GetLocalizedString("SKILL", SkillId + "_DESCRIPTION", DefaultDescription);
}

std::string BuffFrontData::GetBuffInfoText() const {
    if (!ShowInHandler) return {};
    return LocalizationManager::GetLocalizedString("BUFF", BuffId + "_INFORMATION", BuffInfoText);
}

}  // namespace ZVK::Skill

namespace ZVK {

AllSkillsPreset AllSkillsPreset::LoadFolder(Engine::Content& content, std::string_view folder) {
    AllSkillsPreset all;
    for (const std::string& file : content.List(folder)) {
        auto some = content.Load<AllSkillsPreset>(file.substr(0, file.rfind('.')));
        if (some) all.SkillList.insert(all.SkillList.end(), some->SkillList.begin(), some->SkillList.end());
    }
    return all;
}

const std::vector<std::shared_ptr<const Skill::SkillFrontData>>& AllSkillsPreset::GetAllSkillData() const {
    for (auto& skill : SkillList)
        if (skill->Type == Skill::SkillType::Active && !skill->SkillSequenceData)
            Engine::Log::Error("Skill {} Doesn't Have Skill Sequence Preset, Please Add One", skill->SkillId);
    return SkillList;
}

}  // namespace ZVK

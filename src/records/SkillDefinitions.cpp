/*
 * Loads skill presets from a folder, settles contradictions in their effect settings, and answers
 * which effect fits a skin or an incident. LoadFolder validates each effect set before its skill
 * joins the combined list, so the lookups work on settled values. Contradictory flags are switched
 * off and logged, while dependent values are corrected silently.
 */
#include "records/SkillDefinitions.h"

#include "engine/Content.h"
#include "engine/Log.h"

#include <algorithm>

namespace ZVK::Skill {

void MainVFXSettings::Validate() {
    if (!ParentedToCaster || !ParentedToTarget) return;
    // Neither parent wins: both flags are dropped.
    ParentedToCaster = ParentedToTarget = false;
    Engine::Log::Error("VFX Can't Be Parented to Caster and Target at the Same Time!");
}

void AnimationVFXCustomSettings::Validate() {
    // Advancing the animation when the effect ends implies waiting for that end, so the second
    // flag switches on the first.
    WaitVFXDone |= AdvAnimSequenceOnWaitVFXDone;
    if (SpecificAnimationState && RandomAnimationState) {
        SpecificAnimationState = RandomAnimationState = false;
        Engine::Log::Error("VFX Can't Use Specific and Random Animation State at the Same Time!");
    }
    // Has to follow the conflict check, so that a rejected pair leaves both numbers at -1. A
    // specific state of 0 becomes 1, and a 5 with the flag off becomes -1.
    SpecificStateValue = SpecificAnimationState ? std::max(1, SpecificStateValue) : -1;
    MaxRandomValue = RandomAnimationState ? std::max(1, MaxRandomValue) : -1;
}

const IncidentCustomSettingData* IncidentVFXCustomSettings::Find(Battle::Record::BattleIncidentType type) const {
    auto found = std::ranges::find(IncidentData, type, &IncidentCustomSettingData::IncidentType);
    // Points into IncidentData, so it holds only until that vector changes.
    return found == IncidentData.end() ? nullptr : &*found;
}

bool IncidentVFXCustomSettings::IsValid(Battle::Record::BattleIncidentType type, BuffEffectType buff) const {
    const IncidentCustomSettingData* entry = Find(type);
    // An incident without an entry is refused; an entry without specific buff types accepts any
    // buff.
    return entry && (!entry->UseSpecificBuffTypes || std::ranges::count(entry->BuffTypes, buff));
}

void IncidentVFXCustomSettings::Validate() {
    // The list decides and the flag from the file is overwritten. A set flag with an empty list
    // would otherwise match no buff at all.
    for (IncidentCustomSettingData& entry : IncidentData) entry.UseSpecificBuffTypes = !entry.BuffTypes.empty();
}

const std::string& SkillVFXSetData::GetVFXPrefab(std::string_view skinVisualId) const {
    const auto& custom = MainSettings.CustomPrefabs;
    auto found = std::ranges::find(custom, skinVisualId, &VFXCustomPrefabData::SkinVisualId);
    // An empty skin id takes the default even if a custom entry has an empty id too. The reference
    // points into this object's settings and must not outlive them.
    return skinVisualId.empty() || found == custom.end() ? MainSettings.DefaultPrefab : found->Prefab;
}

void SkillVFXSetData::Validate() {
    MainSettings.Validate();
    AnimationSettings.Validate();
    IncidentSettings.Validate();
}

}  // namespace ZVK::Skill

namespace ZVK {

AllSkillsPreset AllSkillsPreset::LoadFolder(Engine::Content& content, std::string_view folder) {
    AllSkillsPreset all;
    for (const std::string& file : content.List(folder)) {
        // Cuts the extension off, from the last dot on; a name without a dot stays whole.
        auto some = content.Load<AllSkillsPreset>(file.substr(0, file.rfind('.')));
        if (!some) continue;
        for (const auto& skill : some->SkillList) {
            // Nobody else has it yet.
            auto& effects = std::const_pointer_cast<Skill::SkillFrontData>(skill)->SkillVFXData.VFXSetData;
            for (Skill::SkillVFXSetData& effect : effects) effect.Validate();
            all.SkillList.push_back(skill);
        }
    }
    return all;
}

const std::vector<std::shared_ptr<const Skill::SkillFrontData>>& AllSkillsPreset::GetAllSkillData() const {
    // The check runs and logs on each call, and the skills it reports stay in the returned list.
    for (auto& skill : SkillList)
        if (skill->Type == Skill::SkillType::Active && !skill->SkillSequenceData)
            Engine::Log::Error("Skill {} Doesn't Have Skill Sequence Preset, Please Add One", skill->SkillId);
    return SkillList;
}

}  // namespace ZVK

#include "simulation/SkillDataLibrary.h"

namespace ZVK::Battle {

void SkillDataLibrary::Load(const AllSkillsPreset& preset) {
    _skills.clear();
    for (const auto& skill : preset.SkillList) _skills[skill->SkillId] = {skill, std::make_unique<SkillData>(*skill)};
}

const SkillData* SkillDataLibrary::TryGetSkillData(std::string_view id) const {
    const Entry* entry = _skills.Find(id);
    return entry ? entry->Data.get() : nullptr;
}

const Skill::SkillFrontData* SkillDataLibrary::TryGetSkillFrontData(std::string_view id) const {
    const Entry* entry = _skills.Find(id);
    return entry ? entry->Front.get() : nullptr;
}

void BuffDataLibrary::Load(const AllBuffsPreset& preset) {
    _buffs.clear();
    for (const auto& buff : preset.BuffList) _buffs[buff->BuffId] = {buff, std::make_unique<BuffData>(*buff)};
}

const BuffData* BuffDataLibrary::TryGetBuffData(std::string_view id) const {
    const Entry* entry = _buffs.Find(id);
    return entry ? entry->Data.get() : nullptr;
}

const Skill::BuffFrontData* BuffDataLibrary::TryGetBuffFrontData(std::string_view id) const {
    const Entry* entry = _buffs.Find(id);
    return entry ? entry->Front.get() : nullptr;
}

const Skill::BuffFrontData* BuffDataLibrary::GetBuffFrontDataByType(BuffEffectType effect) const {
    for (const auto& [id, buff] : _buffs)
        if (buff.Front->BuffEffectType == effect) return buff.Front.get();
    return nullptr;
}

}  // namespace ZVK::Battle

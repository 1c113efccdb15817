#pragma once

#include "engine/Dictionary.h"
#include "simulation/Definitions.h"

#include <memory>
#include <string>
#include <string_view>

namespace ZVK::Battle {

// The catalogues of all skills and all buffs. They are filled once, and what they give out stays as long as they do:
// battles, heroes and screens share it. A later definition with the same id replaces an earlier one.
class SkillDataLibrary {
public:
    void Load(const AllSkillsPreset& preset);

    // Null for an unknown id.
    const SkillData* TryGetSkillData(std::string_view id) const;
    const Skill::SkillFrontData* TryGetSkillFrontData(std::string_view id) const;

private:
    struct Entry {
        std::shared_ptr<const Skill::SkillFrontData> Front;
        std::unique_ptr<const SkillData> Data;
    };
    Engine::Dictionary<std::string, Entry> _skills;
};

class BuffDataLibrary {
public:
    void Load(const AllBuffsPreset& preset);

    const BuffData* TryGetBuffData(std::string_view id) const;
    const Skill::BuffFrontData* TryGetBuffFrontData(std::string_view id) const;
    // The first one with this effect.
    const Skill::BuffFrontData* GetBuffFrontDataByType(BuffEffectType effect) const;

private:
    struct Entry {
        std::shared_ptr<const Skill::BuffFrontData> Front;
        std::unique_ptr<const BuffData> Data;
    };
    Engine::Dictionary<std::string, Entry> _buffs;
};

}  // namespace ZVK::Battle

#pragma once

#include "simulation/SkillDataLibrary.h"

namespace ZVK::Battle {

// The heroes, skills and buffs that battles are made of.
struct BattleCatalogue {
    // A folder of presets: the game's own, or those of the tests.
    explicit BattleCatalogue(const std::string& folder);
    // Without heroes.
    BattleCatalogue(std::vector<std::shared_ptr<const Skill::SkillFrontData>> skills,
        std::vector<std::shared_ptr<const Skill::BuffFrontData>> buffs);

    std::vector<std::shared_ptr<const Hero::HeroFrontData>> HeroList;
    std::vector<std::shared_ptr<const Skill::SkillFrontData>> SkillList;
    std::vector<std::shared_ptr<const Skill::BuffFrontData>> BuffList;
    SkillDataLibrary Skills;
    BuffDataLibrary Buffs;
};

}  // namespace ZVK::Battle

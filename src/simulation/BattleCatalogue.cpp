/*
 * Fills the lists from presets or from the caller, then builds the libraries that look skills and
 * buffs up.
 */
#include "simulation/BattleCatalogue.h"

#include "engine/Content.h"

namespace ZVK::Battle {

BattleCatalogue::BattleCatalogue(const std::string& folder) {
    Engine::Content content({folder});
    // Heroes or buffs that don't load leave their list empty.
    if (auto heroes = content.Load<AllHeroesPreset>("heroes")) HeroList = heroes->HeroList;
    if (auto buffs = content.Load<AllBuffsPreset>("buffs")) BuffList = buffs->BuffList;
    SkillList = AllSkillsPreset::LoadFolder(content, "skills").SkillList;
    // The libraries take the lists as they are now, so this comes last.
    Skills.Load({SkillList});
    Buffs.Load({BuffList});
}

BattleCatalogue::BattleCatalogue(std::vector<std::shared_ptr<const Skill::SkillFrontData>> skills,
    std::vector<std::shared_ptr<const Skill::BuffFrontData>> buffs)
    : SkillList(std::move(skills)), BuffList(std::move(buffs)) {
    Skills.Load({SkillList});
    Buffs.Load({BuffList});
}

}  // namespace ZVK::Battle

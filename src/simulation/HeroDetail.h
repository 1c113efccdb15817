#pragma once

#include "records/Skills.h"
#include "simulation/BattleStat.h"

#include <memory>
#include <string>
#include <vector>

namespace ZVK::Battle {

class SkillDataLibrary;
class BuffDataLibrary;
struct BuffData;
struct BuffInfo;
struct SkillData;

struct HeroSkill {
    const Battle::SkillData* SkillData = nullptr;
    bool IsUnlocked = false;  // a locked skill never acts
};

// A buff together with how a skill of a certain hero puts it.
struct BuffDataProperty {
    const Battle::BuffData* BuffData;
    const Battle::BuffInfo* BuffInfo;
};

// A hero's basic attack.
struct HeroAttackInfo {
    Skill::TargettingType Targetting = Skill::TargettingType::SingleEnemy;
    float Potency = 100, Astral = 0;  // in percent of the hero's attack
    Hero::HeroAttackType Action = Hero::HeroAttackType::Melee;
    RECORD(HeroAttackInfo, Targetting, Potency, Astral, Action)
};

// A computed hero, as battles take it.
struct HeroDetailStat {
    // A level above the hero's maximum is lowered to it. Skills and buffs that the catalogues lack are logged and left
    // out.
    static std::shared_ptr<HeroDetailStat> Build(const Hero::HeroFrontData& hero, int level, int rank,
        const SkillDataLibrary& skills, const BuffDataLibrary& buffs);

    // For one battle. The copy shares the lists.
    std::shared_ptr<HeroDetailStat> Copy(const std::optional<HeroStatMultiplier>& multiplier) const;
    // Adds the skill and the buffs that it can put.
    void AddSkill(const SkillData& skill, bool isUnlocked, const BuffDataLibrary& buffs);
    // Which skills are unlocked follows from the rank.
    void SetUnlockedSkillDataList();

    std::string HeroId;
    HeroAttackInfo HeroAttack;
    // In the order of the definition.
    std::shared_ptr<std::vector<HeroSkill>> SkillUnlockList = std::make_shared<std::vector<HeroSkill>>();
    // One for each unique id; of equal ones the first.
    std::shared_ptr<std::vector<BuffDataProperty>> BuffDataList = std::make_shared<std::vector<BuffDataProperty>>();
    Battle::BattleStat BattleStat;
};

}  // namespace ZVK::Battle

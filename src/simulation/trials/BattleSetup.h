#pragma once

#include "simulation/BattleCatalogue.h"
#include "simulation/BattleInfo.h"
#include "simulation/BattleInput.h"

// Battles as files, with all that their course depends on. One that went wrong is kept so, and a test fights it again.

namespace ZVK::Battle {

struct SetupSkill {
    std::string SkillId;
    bool IsUnlocked = true;
    RECORD(SetupSkill, SkillId, IsUnlocked)
};

// A hero as the battle receives it.
struct SetupHero {
    std::string HeroId;
    HeroAttackInfo HeroAttack;
    Battle::BattleStat BattleStat;
    std::vector<SetupSkill> Skills;
    std::optional<HeroInfoModifier> Modifier;
    RECORD(SetupHero, HeroId, HeroAttack, BattleStat, Skills, Modifier)
};

struct BattleSetup {
    int32_t BattleSeed = 0;
    BattleSettings Settings;
    std::vector<std::optional<SetupHero>> Heroes;  // by slot
    std::vector<std::shared_ptr<const Skill::SkillFrontData>> SkillList;
    std::vector<std::shared_ptr<const Skill::BuffFrontData>> BuffList;
    std::optional<Battle::SkillInputs> SkillInputs;  // without them every hero casts as soon as it can
    RECORD(BattleSetup, BattleSeed, Settings, Heroes, SkillList, BuffList, SkillInputs)

    BattleSetup() = default;
    BattleSetup(const BattleInfo& info, const BattleSettings& settings, const BattleCatalogue& catalogue);
    // The catalogue must outlive the battle.
    BattleInfo MakeInfo(const BattleCatalogue& catalogue) const;

    // Null, with an error in the log, when it can't be read.
    static std::shared_ptr<BattleSetup> Read(const std::string& file);
    // What definitions leave to their defaults is left out.
    std::string ToJson() const;
};

}  // namespace ZVK::Battle

#pragma once

#include "records/HeroDefinitions.h"
#include "simulation/StatGrowth.h"

#include <optional>

namespace ZVK::Battle {

// What is added to a hero's own stats, by where it comes from. "Multiplier" and "Mod" are percentages, except that
// skills and buffs change speed and astral by points; "Raw" and equipment are points.
struct StatBonus {
    int32_t HealthMod = 0, AttackMod = 0, DefenseMod = 0, SpeedMod = 0;
    float AstralMod = 0;
    RECORD(StatBonus, HealthMod, AttackMod, DefenseMod, SpeedMod, AstralMod)
};
struct EquipmentBonus {
    int32_t Health = 0, Attack = 0, Defense = 0, Speed = 0;
    float Astral = 0;
    RECORD(EquipmentBonus, Health, Attack, Defense, Speed, Astral)
};
struct SetBonus {
    float HealthMultiplier = 0, HealthRaw = 0, AttackMultiplier = 0, AttackRaw = 0, DefenseMultiplier = 0,
          DefenseRaw = 0, SpeedMultiplier = 0, SpeedRaw = 0, AstralMultiplier = 0;
    RECORD(SetBonus, HealthMultiplier, HealthRaw, AttackMultiplier, AttackRaw, DefenseMultiplier, DefenseRaw,
        SpeedMultiplier, SpeedRaw, AstralMultiplier)
};
struct ClassBonus {
    float HealthMultiplier = 0, AttackMultiplier = 0, DefenseMultiplier = 0, SpeedMultiplier = 0, AstralMultiplier = 0;
    RECORD(ClassBonus, HealthMultiplier, AttackMultiplier, DefenseMultiplier, SpeedMultiplier, AstralMultiplier)
};
struct MudraBonus {
    float HealthMultiplier = 0, HealthRaw = 0, AttackMultiplier = 0, AttackRaw = 0, AstralMultiplier = 0, CritRate = 0,
          CritDamage = 0, Block = 0;
    RECORD(MudraBonus, HealthMultiplier, HealthRaw, AttackMultiplier, AttackRaw, AstralMultiplier, CritRate, CritDamage,
        Block)
};

// The stats of one hero: what its definition, level and rank give, every bonus on top, and the result. The player's
// heroes keep one; each battle works on copies, so buffs never reach the hero itself.
//
// The primary stats are composed anew from their parts whenever one changes, and every step is rounded: the server
// computes the same.
class BattleStat {
public:
    BattleStat() = default;
    BattleStat(const Hero::HeroData& hero, int level, int rank);

    // For one battle. The percentages of the class bonus aren't taken along.
    BattleStat Copy(const std::optional<HeroStatMultiplier>& multiplier) const;

    // By a skill or a buff. Skill damage can't be changed this way.
    void ModifyStat(Hero::StatType stat, int value);
    void ModifyEquipmentStat(Hero::StatType stat, int value);
    void ModifySetStat(Hero::StatusModifierType type, float value);
    void ModifyClassStat(Hero::StatusModifierType type, float value);
    void ModifyMudraStat(Hero::StatusModifierType type, float value);
    // What a set or a class bonus added to the secondary stats stays; what the mudra added goes.
    void ClearSetBonusStats();
    void ClearClassBonusStats();
    void ClearMudraBonusStats();

    void SetLevel(int level);
    void SetRank(int rank);
    void ResetPrimaryStat();
    float GetRatio() const { return CalculateRatio(Rarity, Level, Rank, Growth); }

    Hero::FactionType Faction = Hero::FactionType::None;
    int32_t Level = 0;
    Hero::PrimaryStatus PrimaryStat;  // the result
    Hero::SecondaryStatus SecondaryStat;
    // Written by buffs, read by the damage formula alone.
    float AtkBuffPercent = 0, DefBuffPercent = 0;

    int32_t Rarity = 0, Rank = 0;
    Hero::GrowthCurve Growth = Hero::GrowthCurve::Linear;
    Hero::PrimaryStatus BaseStat;  // of the hero's definition
    float Ratio = 0;
    Battle::StatBonus StatBonus;
    Battle::EquipmentBonus EquipmentBonus;
    Battle::SetBonus SetBonus;
    Battle::ClassBonus ClassBonus;
    Battle::MudraBonus MudraBonus;
    std::optional<HeroStatMultiplier> StatMultiplier;  // that this copy was made with

    RECORD(BattleStat, Faction, Level, PrimaryStat, SecondaryStat, AtkBuffPercent, DefBuffPercent, Rarity, Rank, Growth,
        BaseStat, Ratio, StatBonus, EquipmentBonus, SetBonus, ClassBonus, MudraBonus, StatMultiplier)

private:
    void ResetHealth();
    void ResetAttack();
    void ResetDefense();
    void ResetSpeed();
    void ResetAstral();
    void ModifySecondaryStat(Hero::StatType stat, int value);
};

inline int GetRating(const BattleStat& stat) { return GetRating(stat.PrimaryStat, stat.Level); }

}  // namespace ZVK::Battle

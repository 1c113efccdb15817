#pragma once

#include "records/Bases.h"
#include "records/Stats.h"

// What skills and buffs do: the rules that a battle reads. Their looks are in SkillDefinitions.h.

namespace ZVK::Skill {

enum class SkillType { Active, Passive, Permanent, CustomAttack };
ENUM_NAMES(SkillType, Active, Passive, Permanent, CustomAttack)

enum class TargettingType {
    None,
    SingleEnemy,
    SingleBackEnemy,
    AllFrontEnemy,
    AllBackEnemy,
    AllEnemy,
    Self,
    SingleAlly,
    AllFrontAlly,
    AllBackAlly,
    SameRowAlly,
    AllAlly,
    All
};
ENUM_NAMES(TargettingType, None, SingleEnemy, SingleBackEnemy, AllFrontEnemy, AllBackEnemy, AllEnemy, Self, SingleAlly,
    AllFrontAlly, AllBackAlly, SameRowAlly, AllAlly, All)

enum class ClearBuffType { None, Buff, Debuff, All };
ENUM_NAMES(ClearBuffType, None, Buff, Debuff, All)

enum class BuffType { Buff, Debuff, StrongBuff, StrongDebuff };
ENUM_NAMES(BuffType, Buff, Debuff, StrongBuff, StrongDebuff)

// What putting a buff again does.
enum class BuffStackType { Reset, Stack, One };
ENUM_NAMES(BuffStackType, Reset, Stack, One)

enum class BuffEffectType {
    Empty = -1,
    AttackUp,
    DefenseUp,
    SpeedUp,
    CritUp,
    CritDamageUp,
    AstralUp,
    BlockUp,
    SkillUp,
    AttackDown,
    DefenseDown,
    SpeedDown,
    CritDown,
    CritDamageDown,
    AstralDown,
    BlockDown,
    SkillDown,
    Burn,
    Venom,
    Bleed,
    Freeze,
    Petrify,
    Stun,
    Regeneration,
    Taunt,
    Block,
    ExtraTurn,
    Protection,
    Doom,
    Heal,
    FireBlessing,
    Virtue,
    Berserk,
    Initiative,
    VitalStrike,
    RoyalKris,
    Blunt
};
ENUM_NAMES(BuffEffectType, Empty, AttackUp, DefenseUp, SpeedUp, CritUp, CritDamageUp, AstralUp, BlockUp, SkillUp,
    AttackDown, DefenseDown, SpeedDown, CritDown, CritDamageDown, AstralDown, BlockDown, SkillDown, Burn, Venom, Bleed,
    Freeze, Petrify, Stun, Regeneration, Taunt, Block, ExtraTurn, Protection, Doom, Heal, FireBlessing, Virtue, Berserk,
    Initiative, VitalStrike, RoyalKris, Blunt)

// A buff as one wave of a skill puts it.
struct SkillBuffInfo {
    std::string UniqueId;  // different for every buff info of the game
    std::string BuffId;
    float Potency = 0, Astral = 0;
    int32_t Duration = 0;  // in rounds
    int32_t Chance = 100;  // in percent
    RECORD(SkillBuffInfo, UniqueId, BuffId, Potency, Astral, Duration, Chance)
};

// Skills act wave by wave.
struct SkillWaveData {
    float Potency = 0;  // in percent of the caster's attack
    float Astral = 0;   // in percent
    TargettingType Targetting = TargettingType::None;
    std::vector<SkillBuffInfo> BuffInfos;
    ClearBuffType ClearBuff = ClearBuffType::None;
    RECORD(SkillWaveData, Potency, Astral, Targetting, BuffInfos, ClearBuff)
};

// A change that lasts, also outside of battles.
struct StatModInfo {
    Hero::StatType Stat = Hero::StatType::Health;
    int32_t Value = 0;
    RECORD(StatModInfo, Stat, Value)
};

}  // namespace ZVK::Skill

namespace ZVK::Battle::Record {

// The kinds of effect that a battle's record tells.
enum class BattleIncidentType {
    None = 0,
    Damage = 1,
    Heal = 2,
    PutBuff = 3,
    RemoveBuff = 4,
    TriggerPassive = 5,
    Kill = 6,
    AddEnergy = 7,
    ReduceEnergy = 8,
    Crit = 11,
    Block = 12,
    Extra = 13
};
ENUM_NAMES(BattleIncidentType, None, Damage, Heal, PutBuff, RemoveBuff, TriggerPassive, Kill, AddEnergy, ReduceEnergy,
    Crit, Block, Extra)

}  // namespace ZVK::Battle::Record

namespace ZVK::Shared {

// Skills and buffs as the server keeps them. The game itself reads SkillDefinitions.h.

struct SkillDataModel : MongoModelWithFixSharding {
    std::string SkillId, Name, Description;
    Skill::SkillType Type = Skill::SkillType::Active;
    std::vector<Skill::SkillWaveData> SkillWaves;
    std::vector<Skill::StatModInfo> PermanentMods;
    int32_t TriggerChance = 0;  // in percent
    std::string BehaviourScript;
    RECORD_OF(SkillDataModel, MongoModelWithFixSharding, SkillId, Name, Description, Type, SkillWaves, PermanentMods,
        TriggerChance, BehaviourScript)
};

struct BuffDataModel : MongoModelWithFixSharding {
    std::string BuffId;
    int32_t Duration = 0;
    float Potency = 0, Astral = 0;
    std::string Name, Description;
    Skill::BuffType BuffType = Skill::BuffType::Buff;
    Skill::BuffStackType StackType = Skill::BuffStackType::Reset;
    Skill::BuffEffectType BuffEffectType = Skill::BuffEffectType::AttackUp;
    std::string BehaviourScript;
    RECORD_OF(BuffDataModel, MongoModelWithFixSharding, BuffId, Duration, Potency, Astral, Name, Description, BuffType,
        StackType, BuffEffectType, BehaviourScript)
};

}  // namespace ZVK::Shared

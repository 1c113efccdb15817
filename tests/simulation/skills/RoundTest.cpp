#include "../Field.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;
using enum ZVK::Skill::TargettingType;
using ZVK::Skill::ClearBuffType;

// The heroes have a health of 1000.
TEST(RoundSkills, HealthDecidesBeforeTheChanceIsDrawn) {
    struct Case {
        std::string Skill;
        int Acts, Waits;  // with so much health
        bool IsOnce;
    };
    for (const Case& c : std::vector<Case>{
             {"PureSoul", 750, 749, false},
             {"PureSoul_Mod_2", 500, 499, false},
             {"NaturalEndurance", 300, 301, true},
             {"PohaciPassive", 399, 400, true},
         }) {
        Field field;
        field.Add(0, {.Skills = {{c.Skill, {{.Potency = 10, .Targetting = Self}}, 99}}});
        std::string healed = "0>0 " + c.Skill + ": TriggerPassive Heal 10\n";
        field.Health(0) = c.Waits;
        EXPECT_EQ(field.At(&BattleEvent::OnRoundEnd), "");
        EXPECT_EQ(field.Draws(), 0);
        field.Health(0) = c.Acts;
        EXPECT_EQ(field.At(&BattleEvent::OnRoundEnd), healed);
        field.Health(0) = c.Acts;
        EXPECT_EQ(field.At(&BattleEvent::OnRoundEnd), c.IsOnce ? "" : healed);
        EXPECT_EQ(field.Draws(), c.IsOnce ? 1 : 2);
    }
}

TEST(RoundSkills, WavesDoWhatTheirSkillMakesOfThem) {
    Field::Wave self{.Potency = 50,
        .Targetting = Self,
        .BuffInfos = {{.UniqueId = "001", .BuffId = "001"}},
        .ClearBuff = ClearBuffType::Debuff};
    Field::Wave allies = self;
    allies.Targetting = AllAlly;
    struct Case {
        std::string Skill;
        std::vector<Field::Wave> Waves;
        int Draws;
        std::vector<std::string> Told;
    };
    for (const Case& c : std::vector<Case>{
             {"MelaVerse", {{.Potency = 25.7f, .Targetting = AllAlly}}, 0,
                 {"0>0,1 MelaVerse: TriggerPassive AddEnergy 25 25"}},
             {"EnergyBestowal", {{.Potency = 20, .Targetting = AllAlly}, {.Potency = 5, .Targetting = Self}}, 0,
                 {"0>1 EnergyBestowal: TriggerPassive AddEnergy 20", "0> EnergyBestowal: TriggerPassive AddEnergy"}},
             {"Rally", {allies}, 4, {"0>0,1,0,0 Rally: TriggerPassive 001: PutBuff 1 1 0 0 009: RemoveBuff 1 0 0 0"}},
             {"TacticalReckoning", {allies, self}, 1,
                 {"0>0,1 TacticalReckoning: TriggerPassive 009: RemoveBuff 1 0",
                     "0>0 TacticalReckoning: TriggerPassive 001: PutBuff 1"}},
             {"WA_P1", {self, self}, 1,
                 {"0>0 WA_P1: TriggerPassive 001: PutBuff 1 009: RemoveBuff 1", "0>0 WA_P1: TriggerPassive"}},
             {"PureSoul_Mod_1", {allies}, 0, {"0>0,1 PureSoul_Mod_1: TriggerPassive Heal 50 50 021: RemoveBuff 0 1"}},
         }) {
        Field field;
        field.Add(0, {.Skills = {{c.Skill, c.Waves}}});
        field.Add(1, {});
        field.Put(0, "009", 0);
        field.Put(1, "021");
        std::string told;
        for (const std::string& line : c.Told) told += line + "\n";
        EXPECT_EQ(field.At(&BattleEvent::OnRoundStart) + field.At(&BattleEvent::OnRoundEnd), told);
        EXPECT_EQ(field.Draws(), c.Draws) << c.Skill;
    }
}

TEST(RoundSkills, NaturalEnduranceHealsAsIfWithoutItsOwnBuffs) {
    Field field;
    std::vector<ZVK::Skill::SkillBuffInfo> brave{
        {.UniqueId = "100 001", .BuffId = "001", .Potency = 100, .Duration = 2}};
    field.Add(0, {.Skills = {{"NaturalEndurance", {{.Potency = 50, .Targetting = Self, .BuffInfos = brave}}}}});
    field.Health(0) = 100;
    EXPECT_EQ(field.At(&BattleEvent::OnRoundEnd),
        "0>0 NaturalEndurance: TriggerPassive 001: PutBuff 1 NaturalEndurance: Heal 50\n");
    EXPECT_EQ(field.Stat(0).PrimaryStat.Attack, 200);
}

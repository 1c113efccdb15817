#include "../Field.h"
#include "simulation/SkillBehaviour.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;
using enum ZVK::Skill::TargettingType;

TEST(BuffReactions, DeflectingThrowsOffWhatJustLanded) {
    Field field;
    Field::Wave burn{.Targetting = AllEnemy, .BuffInfos = {{.UniqueId = "017", .BuffId = "017"}}};
    Field::Wave stun{.Targetting = AllEnemy, .BuffInfos = {{.UniqueId = "022", .BuffId = "022"}}};
    field.Add(0, {.Skills = {{"GenericActiveSkill", {burn, stun}}}});
    field.Add(6, {.Skills = {{"DeflectStun", {{.Targetting = Self}}}}});
    EXPECT_EQ(field.Cast(0),
        "0>6 017: PutBuff 1\n"
        "0>6 022: PutBuff 1\n"
        "  6>6 DeflectStun: TriggerPassive 022: RemoveBuff 1\n");
    EXPECT_EQ(field.Buffs(6), "017");
    EXPECT_TRUE(field.State().CanAct(6));
}

TEST(BuffReactions, WhatIsThrownOffIsNotAlwaysWhatWasAnswered) {
    struct Case {
        std::string Skill, Put, Left;
        bool IsAnswered = true;
    };
    for (const Case& c : std::vector<Case>{
             {"DebuffDissipate", "022", "022"},  // takes petrification, but never a stun
             {"DebuffDissipate", "010", ""},
             {"DebuffDissipate", "009", "021 009", false},
             {"Groundworks", "020", "020"},
             {"GenericFrost", "020", "021 020"},
             {"GenericFrost", "017", "021 017", false},
         }) {
        Field field;
        Field::Wave put{.Targetting = AllEnemy, .BuffInfos = {{.UniqueId = c.Put, .BuffId = c.Put}}};
        field.Add(0, {.Skills = {{"GenericActiveSkill", {put}}}});
        field.Add(6, {.Skills = {{c.Skill, {{.Targetting = Self}}, 99}}});
        field.Put(6, "021");
        std::string told = field.Cast(0);
        EXPECT_EQ(told.find(c.Skill) != std::string::npos, c.IsAnswered) << told;
        EXPECT_EQ(field.Buffs(6), c.Left) << told;
        EXPECT_EQ(field.Draws(), 2) << c.Skill << " draws its chance for every buff";
    }
}

TEST(BuffReactions, MirageRippleSharesOneExtraTurnARound) {
    struct Case {
        bool HasAlly;
        std::string Told;
        int Draws;
    };
    for (const Case& c :
        {Case{true, "0>1 MirageRipple: TriggerPassive\n", 2}, {false, "0> MirageRipple: TriggerPassive\n", 1}}) {
        Field field;
        field.Add(0, {.Skills = {{"MirageRipple", {{.Targetting = SingleAlly}}, 99}}});
        if (c.HasAlly) field.Add(1, {});
        auto extraTurn = [&] {
            Incidents records;
            field.State().SkillAll[0][0]->OnBuffAdded(records, Buff::ExtraTurn);
            return Field::Tell(records);
        };
        for (int round = 0; round < 2; ++round) {
            EXPECT_EQ(field.At(&BattleEvent::OnRoundStart), "");
            EXPECT_EQ(extraTurn(), c.Told);
            EXPECT_EQ(field.Draws(), c.Draws);
            EXPECT_EQ(extraTurn(), "");
            EXPECT_EQ(field.Draws(), 1);
        }
    }
}

TEST(AttackedReactions, TheDeadStrikeBackToo) {
    Field field;
    field.Add(0, {.Health = 30});
    field.Add(6, {.Health = 100, .Skills = {{"CounterAttack", {{.Potency = 40}}}}});
    EXPECT_EQ(field.Attack(0),
        "0>6 999: Damage 100\n"
        "  6>0 CounterAttack: TriggerPassive Damage 40\n");
    EXPECT_EQ(field.Health(0), -10);
}

TEST(AttackedReactions, EachHasItsOwnConditionAndRecord) {
    struct Case {
        std::string Skill;
        Field::Wave Wave;
        int Draws;
        std::string Told;
        int AttackerEnergy = 100;
        std::string OwnerBuff = "", AttackerBuff = "";
    };
    Field::Wave slow{.Astral = 30.9f, .BuffInfos = {{.UniqueId = "011", .BuffId = "011"}}};
    for (const Case& c : std::vector<Case>{
             {"CounterHeal", {.Potency = 50}, 1, "  6>0 CounterHeal: TriggerPassive\n    0>0 CounterHeal: Heal 50\n"},
             {"SpeedSap", slow, 2, "  6>0 SpeedSap: TriggerPassive 011: PutBuff 1\n"},
             {"SpeedSap", {.Potency = 50}, 1, ""},
             {"ChillingAura", slow, 1, ""},
             {"CoverStrike", slow, 0, ""},
             {"CoverStrike", slow, 2, "  6>0 CoverStrike: TriggerPassive 011: PutBuff 1\n", 100, "002"},
             {"DeepscaleArmor", slow, 2, "  6>0 DeepscaleArmor: ReduceEnergy 30 TriggerPassive 011: PutBuff 1\n", 70},
             {"DeepscaleArmor", {.Astral = 30}, 1, "", 70},
             {"GuardAbsorb", slow, 0, "", 100, "007"},
             {"GuardAbsorb", {.Potency = 50}, 1, "  6>0 007: RemoveBuff 1\n", 100, "", "007"},
             {"HeavenlyCharisma", {.Potency = 61}, 0, ""},
             {"HeavenlyCharisma", {.Potency = 60}, 1, "  6>0 HeavenlyCharisma: TriggerPassive\n"},
             {"ReactiveEnergy", {.Astral = 120}, 1, "  6>0 ReactiveEnergy: TriggerPassive ReduceEnergy 120\n", 0},
         }) {
        Field field;
        field.Add(0, {});
        field.Add(6, {.Skills = {{c.Skill, {c.Wave}, 99}}});
        if (!c.OwnerBuff.empty()) field.Put(6, c.OwnerBuff, 0);
        if (!c.AttackerBuff.empty()) field.Put(0, c.AttackerBuff, 0);
        EXPECT_EQ(field.Attack(0), "0>6 999: Damage 100\n" + c.Told);
        EXPECT_EQ(field.Draws(), 3 + c.Draws) << c.Skill;
        EXPECT_EQ(field.Energy(0), c.AttackerEnergy) << c.Skill;
    }
}

TEST(AttackedReactions, OnlyThoseThatRunTheirWavesAreCounted) {
    for (auto [skill, answers] : {std::pair{"SpeedSap", 5}, {"SupportAttack", 3}}) {
        Field field;
        field.Add(0, {});
        field.Add(6, {.Skills = {{skill, {{.BuffInfos = {{.UniqueId = "009", .BuffId = "009"}}}}}}});
        for (int i = 0; i < 5; ++i) field.Attack(0);
        EXPECT_EQ(field.State().BuffAll[0].size(), static_cast<size_t>(answers)) << skill;
    }
}

TEST(AttackedReactions, EnergyBlockDrawsBeforeItLooksForTheBuff) {
    Field field;
    field.Add(0, {.Skills = {{"GenericActiveSkill", {{.Potency = 100, .Targetting = AllEnemy}}}}});
    field.Add(6, {.Skills = {{"EnergyBlock", {{.Potency = 60}}, 99}}});
    field.Stat(6).SecondaryStat.Block = 100;
    EXPECT_EQ(field.Cast(0), "0>6 GenericActiveSkill: Block 1 Damage 50\n");
    EXPECT_EQ(field.Draws(), 2);
    field.Put(6, "007");
    EXPECT_EQ(field.Cast(0),
        "0>6 GenericActiveSkill: Block 1 Damage 50\n"
        "  6>6 EnergyBlock: TriggerPassive AddEnergy 60\n");
    EXPECT_EQ(field.Energy(6), 100);
}

#include "../Field.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;
using enum ZVK::Skill::TargettingType;

TEST(OwnActions, TargetFindersDrawTheirChanceAtEveryAttack) {
    struct Case {
        std::string Skill;
        int Chance;
        bool IsSwift;
        std::string Targets;
        int Draws;  // the chance, the choice of a single target, and two for each hit
    };
    for (const Case& c : std::vector<Case>{
             {"SwiftSwipe", 99, true, "9,10", 1 + 4},
             {"SwiftSwipe", 99, false, "7", 1 + 1 + 2},
             {"SwiftSwipe", 0, true, "7", 1 + 1 + 2},
             {"TargetRear", 0, true, "7", 1 + 1 + 2},
         }) {
        Field field;
        field.Add(0, {.Skills = {{c.Skill, {}, c.Chance}}});
        for (int slot : {6, 7, 9, 10}) field.Add(slot, {});
        field.Put(7, "024");
        if (c.IsSwift) field.Put(0, "003", 0);
        for (int i = 0; i < 4; ++i) {
            EXPECT_EQ(field.Attack(0).substr(0, 2 + c.Targets.size()), "0>" + c.Targets);
            EXPECT_EQ(field.Draws(), c.Draws) << c.Skill;
        }
    }
}

TEST(OwnActions, BullyHealsForEveryKill) {
    Field field;
    Field::Wave wave{.Potency = 30, .Targetting = Self, .BuffInfos = {{.UniqueId = "002", .BuffId = "002"}}};
    field.Add(0, {.Skills = {{"Bully", {wave}}, {"GenericActiveSkill", {{.Potency = 100, .Targetting = AllEnemy}}}}});
    for (int slot : {6, 7}) field.Add(slot, {.Health = 50});
    std::string healed = "  0>0 Bully: TriggerPassive 002: PutBuff 1 Bully: Heal 30\n";
    EXPECT_EQ(field.Cast(0), "0>6,7 GenericActiveSkill: Damage 100 100\n" + healed + healed);
}

TEST(OwnActions, BlazeConcoctionDrawsItsChanceAlsoWithoutABuff) {
    Field field;
    field.Add(0, {.Skills = {{"BlazeConcoction", {{.Potency = 10, .Targetting = AllEnemy}}, 99}}});
    field.Add(6, {});
    auto act = [&] {
        Incidents records;
        field.Event().OnSelfAction(records, 0);
        return Field::Tell(records);
    };
    field.Put(0, "009", 0);
    EXPECT_EQ(act(), "");
    EXPECT_EQ(field.Draws(), 1);
    field.Put(0, "029");
    EXPECT_EQ(act(), "0>6 BlazeConcoction: TriggerPassive Damage 10\n");
}

#include "../Field.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;
using enum ZVK::Skill::TargettingType;

TEST(AttackTriggers, SwiftSkillsDrawTheirChanceAlsoWhenTheOwnerIsSlow) {
    Field field;
    field.Add(0, {.Skills = {{"Ambush", {{.Potency = 20}}, 99}}});
    field.Add(6, {});
    EXPECT_EQ(field.Attack(0), "0>6 999: Damage 100\n");
    EXPECT_EQ(field.Draws(), 3 + 1);
    field.Put(0, "003");
    EXPECT_EQ(field.Attack(0), "0>6 999: Damage 100 Ambush: TriggerPassive Damage 20\n");
}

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

TEST(AttackedReactions, TheDeadStrikeBackToo) {
    Field field;
    field.Add(0, {.Health = 30});
    field.Add(6, {.Health = 100, .Skills = {{"CounterAttack", {{.Potency = 40}}}}});
    EXPECT_EQ(field.Attack(0),
              "0>6 999: Damage 100\n"
              "  6>0 CounterAttack: TriggerPassive Damage 40\n");
    EXPECT_EQ(field.Health(0), -10);
}

/*
 * Checks the rules that skills share: how waves run, when a chance is drawn, when counters go
 * back, whom a wave without targets of its own hits, and which skill a hero casts. Each test puts
 * heroes on the slots of a Field, lets them act and compares the text of the records, the number
 * of draws and the state left behind. In these tests heroes 0 and 1 to 5 count as one side, and 6
 * and above as the other.
 */
#include "Field.h"
#include "simulation/SkillBehaviour.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;
using enum ZVK::Skill::TargettingType;
using ZVK::Skill::ClearBuffType;

TEST(SkillBehaviour, RunsItsWavesOneAfterTheOther) {
    Field field;
    Field::Wave hit{.Potency = 150, .Targetting = AllEnemy};
    hit.BuffInfos = {{.UniqueId = "009", .BuffId = "009"}, {.UniqueId = "010", .BuffId = "010", .Chance = 0}};
    Field::Wave clear{.Targetting = AllEnemy, .ClearBuff = ClearBuffType::Debuff};
    // The same wave clears and puts a buff. That 001 is left on the caster afterwards shows that
    // the clearing does not take what the wave itself gives.
    Field::Wave own{
        .Targetting = Self, .BuffInfos = {{.UniqueId = "001", .BuffId = "001"}}, .ClearBuff = ClearBuffType::All};
    field.Add(0, {.Skills = {{"GenericActiveSkill", {hit, clear, own}}}});
    field.Add(6, {});
    field.Add(7, {});
    // A record reads caster>targets, then a source with its actions and one number per target, in
    // the order of the targets. A buff that does not land is still told, as 010 with 0 0.
    EXPECT_EQ(field.Cast(0),
        "0>6,7 GenericActiveSkill: Damage 150 150 009: PutBuff 1 1 010: PutBuff 0 0\n"
        "0>6,7 009: RemoveBuff 1 1\n"
        "0>0 001: PutBuff 1\n");
    EXPECT_EQ(field.Draws(), 7);  // for each enemy a block and two buffs; one for the last wave
    EXPECT_EQ(field.Energy(0), 0);
    EXPECT_EQ(field.Buffs(0), "001");
}

TEST(SkillBehaviour, DrawsItsChanceOnlyWhenItMayAct) {
    struct Case {
        int Chance, Triggers, Draws;
    };
    // The skill acts at most three times before its counter goes back. A chance of 100 needs no
    // draw, 99 draws until the limit is reached and then stops, and 0 never gets there and so
    // draws all five times.
    for (const Case& c : {Case{100, 3, 0}, {99, 3, 3}, {0, 0, 5}}) {
        Field field;
        field.Add(0, {.Skills = {{"GenericOnAttacked", {{.Targetting = Self}}, c.Chance}}});
        int triggers = 0;
        for (int i = 0; i < 5; ++i) {
            Incidents records;
            // Called on the skill itself, as an attack would add its own draws to the count.
            field.State().SkillAll[0][0]->OnAttacked(records, 6);
            triggers += !records.empty();
        }
        EXPECT_EQ(triggers, c.Triggers) << c.Chance;
        EXPECT_EQ(field.Draws(), c.Draws) << c.Chance;
    }
}

// The first skill strikes when the round starts, and so sets off the second, which is at its limit; only then comes
// the moment that sets the second one's counter back.
TEST(SkillBehaviour, CountersGoBackOneByOne) {
    Field field;
    Field::Skill strike{"GenericOnRoundStart", {{.Potency = 10, .Targetting = AllEnemy}}};
    Field::Skill answer{"GenericOnDealDamage", {{.BuffInfos = {{.UniqueId = "put 009", .BuffId = "009"}}}}};
    field.Add(0, {.Skills = {strike, answer}});
    field.Add(6, {});
    // The fourth attack puts nothing, since the answer reached its limit with the third.
    for (int i = 0; i < 4; ++i) field.Attack(0);
    EXPECT_EQ(field.Buffs(6), "009 009 009");
    field.At(&BattleEvent::OnRoundStart);
    EXPECT_EQ(field.Buffs(6), "009 009 009");
    // By now the answer's counter is back at its start, so this strike sets it off again and puts
    // the fourth 009.
    field.At(&BattleEvent::OnRoundStart);
    EXPECT_EQ(field.Buffs(6), "009 009 009 009");
}

TEST(SkillBehaviour, AnswersTheAttackerWhenAWaveAimsAtNobody) {
    Field field;
    // The first wave names no targets and so goes to 6 alone, who attacked; the second reaches 7
    // as well.
    field.Add(0, {.Skills = {{"GenericOnAttacked", {{.Potency = 20}, {.Potency = 30, .Targetting = AllEnemy}}}}});
    field.Add(6, {});
    field.Add(7, {});
    EXPECT_EQ(field.Attack(6),
        "6>0 999: Damage 100\n"
        "  0>6 GenericOnAttacked: TriggerPassive Damage 20\n"
        "  0>6,7 GenericOnAttacked: TriggerPassive Damage 30 30\n");
}

TEST(SkillBehaviour, HeroesCastWhatStandsInThePlaceOfTheActiveSkill) {
    using enum SkillType;
    struct Case {
        std::vector<SkillType> Types;
        int Cast;  // the battle's skill, -1 for none
    };
    // The place counts, not the type alone: an Active skill in second place is cast from a list of
    // three but not from a list of two.
    for (const Case& c : std::vector<Case>{
             {{Active, Passive, Permanent, Passive}, 0},
             {{Permanent, Active, Passive}, 1},
             {{Permanent, Active}, -1},
             {{Passive}, -1},
         }) {
        Field field;
        Field::Hero hero;
        for (SkillType type : c.Types) hero.Skills.push_back({.Class = "GenericActiveSkill", .Type = type});
        field.Add(0, hero);
        // ActiveSkills points at one of the objects in SkillAll, so the pointers themselves can be
        // compared.
        SkillBehaviour* cast = field.State().ActiveSkills[0];
        EXPECT_EQ(cast, c.Cast < 0 ? nullptr : field.State().SkillAll[0][c.Cast]);
    }
}

TEST(SkillBehaviour, LockedSkillsNeverAct) {
    Field field;
    field.Add(0, {.Skills = {{.Class = "GenericOnRoundStart", .Waves = {{.Targetting = Self}}, .IsUnlocked = false}}});
    EXPECT_EQ(field.At(&BattleEvent::OnRoundStart), "");
}

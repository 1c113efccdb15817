/*
 * Checks skills that answer to a hero's own health: falling below a share of it, being healed and
 * dying. The first test goes through a normal attack, while the others call the event's HealDamage
 * and Kill directly, so that only the skill's own draws are counted. Reactions are read either
 * from the told text or from the Reactions of the incident that caused them.
 */
#include "../Field.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;
using enum ZVK::Skill::TargettingType;

// The owner has a health of 1000, and each hit takes 100.
TEST(HealthReactions, LastStandsComeOnceAndBelowTheirShareOfHealth) {
    struct Case {
        std::string Skill;
        int Waits;  // with so much health left, but not with one less
        std::string Told;
        int Energy;  // the attacker's
    };
    Field::Wave wave{.Potency = 10, .Astral = 20, .Targetting = AllEnemy};
    wave.BuffInfos = {{.UniqueId = "009", .BuffId = "009"}};
    for (const Case& c : std::vector<Case>{
             {"GenericReckoning", 500, "Damage 12 009: PutBuff 1", 50},
             {"HeroicFeat", 200, "AddEnergy 20 Damage 12 009: PutBuff 1", 70},
             {"WarriorsBond", 300, "ReduceEnergy 20 009: PutBuff 1", 30},
             {"WarriorsBond2", 400, "ReduceEnergy 20 009: PutBuff 1", 30},
         }) {
        Field field;
        field.Add(0, {});
        field.Add(6, {.Skills = {{c.Skill, {wave}, 99}}});
        auto hit = [&](int left) {
            // The attack takes 100, so the owner ends with exactly the health asked for.
            field.Health(6) = left + 100;
            // The attack itself gives energy. With this start the attacker stands at 50 before the
            // skill acts, so 70 or 30 afterwards is the skill's doing.
            field.Energy(0) = 50 - field.State().Settings.EnergyPerAttack;
            std::string told = field.Attack(0);
            // Cuts off the line of the attack and leaves the reactions, which are empty when the
            // skill waits.
            return told.substr(told.find('\n') + 1);
        };
        EXPECT_EQ(hit(c.Waits), "");
        // These 3 belong to the attack: above its share of health the skill does not draw its
        // chance.
        EXPECT_EQ(field.Draws(), 3) << c.Skill;
        EXPECT_EQ(hit(c.Waits - 1), "  6>0 " + c.Skill + ": TriggerPassive " + c.Told + "\n");
        EXPECT_EQ(field.Energy(0), c.Energy) << c.Skill;
        // The health is just as low as before, but the skill has been used up.
        EXPECT_EQ(hit(c.Waits - 1), "");
    }
}

TEST(HealthReactions, VigorousHasteActsTwiceARoundButDrawsEachTime) {
    Field field;
    field.Add(0, {.Skills = {{"VigorousHaste", {{.Targetting = Self}}, 99}}});
    Numbers amounts;
    amounts.Add(1);
    for (int round = 0; round < 2; ++round) {
        // The third healing of a round still draws once, although the skill no longer acts.
        for (bool acts : {true, true, false}) {
            BattleIncident& healing = field.Event().NewIncident(0, {0});
            field.Event().HealDamage(healing, "017"_id, amounts);
            EXPECT_EQ(!healing.Reactions.empty(), acts);
            EXPECT_EQ(field.Draws(), 1);
        }
        // The end of the round sets the counter back, so the second round goes like the first.
        field.At(&BattleEvent::OnRoundEnd);
    }
}

TEST(HealthReactions, TheDyingHelpTheOthers) {
    struct Case {
        std::string Skill;
        Field::Wave Wave;
        std::string Told;
        int Draws;
    };
    std::vector<ZVK::Skill::SkillBuffInfo> brave{{.UniqueId = "001", .BuffId = "001"}};
    // The dying 6 is not among its own allies, so only 7 is helped. The single draw is for the
    // buff in the first two cases and for the block of the damage in the third. The energy of 30.9
    // is cut to 30.
    for (const Case& c : std::vector<Case>{
             {"MermaidBlood", {.Potency = 50, .Targetting = AllAlly, .BuffInfos = brave},
                 "6>7 $: TriggerPassive Heal 50 001: PutBuff 1", 1},
             {"GenericOnDieEnergy", {.Astral = 30.9f, .Targetting = AllAlly, .BuffInfos = brave},
                 "6>7 $: TriggerPassive 001: PutBuff 1 $: AddEnergy 30", 1},
             {"GenericOnDieEnergy", {.Potency = 10, .Astral = 30, .Targetting = AllEnemy},
                 "6>0 $: TriggerPassive Damage 10 AddEnergy 30", 1},
         }) {
        Field field;
        field.Add(0, {});
        field.Add(6, {.Health = 100, .Skills = {{c.Skill, {c.Wave}}}});
        field.Add(7, {});
        field.Health(7) = 500;
        BattleIncident& blow = field.Event().NewIncident(0, {6});
        field.Event().Kill(blow, "999"_id, {true});
        std::string told = c.Told;
        // The name can stand more than once in a line, so the loop goes on until no $ is left; a
        // skill name with a $ in it would never let it end.
        for (size_t at; (at = told.find('$')) != std::string::npos;) told.replace(at, 1, c.Skill);
        EXPECT_EQ(Field::Tell(blow.Reactions), told + "\n");
        EXPECT_EQ(field.Draws(), c.Draws);
    }
}

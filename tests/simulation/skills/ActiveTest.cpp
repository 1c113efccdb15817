/*
 * Checks the skills that heroes cast, each with its own choice of targets, its own conditions for
 * later waves and its own reckoning of damage. A test sets up a Field, lets the caster cast
 * through Cast and compares the told records with the expected text, then the number of draws. The
 * draws matter as much as the text, since one more or less would shift the random numbers for the
 * rest of a battle. The tests on AsitaParvata and KasutpadaKacarma go further and look at which
 * draw leads to which buff.
 */
#include "../Field.h"
#include "simulation/SkillBehaviour.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;
using enum ZVK::Skill::TargettingType;

TEST(ActiveDamage, SpiritAwayRewardsAKill) {
    for (bool kills : {true, false}) {
        Field field;
        // The second wave happens only after a kill. It then gives 100 energy and puts 001
        // although the buff's chance is 0.
        field.Add(0, {.Skills = {{"SpiritAway",
                          {{.Potency = 100}, {.Targetting = Self,
                                                 .BuffInfos = {{.UniqueId = "001", .BuffId = "001", .Chance = 0}}}}}}});
        field.Add(6, {.Health = 500});
        // The blow takes 100, so 100 health is just enough for a kill. In both cases 7 has less
        // health than 6 and is the one struck.
        field.Add(7, {.Health = kills ? 100 : 400});
        EXPECT_EQ(field.Cast(0), kills ? "0>7 SpiritAway: Damage 100\n0>0 SpiritAway: AddEnergy 100 001: PutBuff 1\n"
                                       : "0>7 SpiritAway: Damage 100\n0>0\n");
        // The one draw is for the block of the first wave; the buff takes none even when it is
        // put.
        EXPECT_EQ(field.Draws(), 1);
    }
}

TEST(ActiveOnBuffs, LaterWavesStrikeOnlyWhoCarriesTheDebuff) {
    Field field;
    Field::Wave wave{.Potency = 10, .Targetting = AllEnemy, .BuffInfos = {{.UniqueId = "009", .BuffId = "009"}}};
    field.Add(0, {.Skills = {{"GenericEnemyHasVenom", {wave, wave}}}});
    for (int slot : {6, 7, 8}) field.Add(slot, {});
    // Only 018 opens the second wave to a target. The 009 that the first wave puts on all three
    // does not.
    field.Put(7, "018");
    EXPECT_EQ(field.Cast(0),
        "0>6,7,8 GenericEnemyHasVenom: Damage 10 10 10 009: PutBuff 1 1 1\n"
        "0>6,7,8 GenericEnemyHasVenom: Damage 0 10 0 Extra 0 1 0 009: PutBuff 0 1 0\n");
    // A block and a buff for each of the three, then the same for 7 alone: those who are passed
    // over keep a 0 in the record but take no draw.
    EXPECT_EQ(field.Draws(), 3 * 2 + 2);
}

// The caster stands on 0 unless the case says otherwise, a hurt ally on 1, an enemy in front and a weaker one behind
// it.
TEST(ActiveSkills, EachDoesItsWavesInItsOwnWay) {
    struct Case {
        std::string Skill;
        std::vector<Field::Wave> Waves;
        // Heals take no draws. WhiteAssist takes 5: two blocks in the first wave, then one buff in
        // the second and two in the third.
        int Draws;
        // One line for each record, with $ in place of the skill's name. A record with no actions
        // has only caster and targets.
        std::vector<std::string> Told;
        std::vector<std::pair<int, std::string>> Buffs = {};  // on the slots
        // From 3 GenericFrontRow stops after the first of its two waves, while from 0 it does all
        // three. GenericBackRow does both of its waves from 3.
        int Caster = 0;
        // Only KU_A sets this, to 0, and it still strikes 9, which carries 019.
        int Chance = 100;
    };
    Field::Wave hit{.Potency = 10, .Targetting = AllEnemy};
    Field::Wave slow{.Potency = 10, .Targetting = AllEnemy, .BuffInfos = {{.UniqueId = "010", .BuffId = "010"}}};
    // The fraction is dropped when the potency becomes energy: WhiteAssist gives 20 for 20.9.
    Field::Wave charge{.Potency = 20.9f, .Targetting = AllAlly, .BuffInfos = {{.UniqueId = "006", .BuffId = "006"}}};
    Field::Wave heal{.Potency = 50, .Targetting = AllAlly};
    Field::Wave astral{.Potency = 10, .Astral = 30, .Targetting = AllEnemy};
    // Several cases with the astral wave add 30 to the 10 for each thing counted. KanuraganStrike
    // does 40 to 6, as 017 and 018 together count once. AstraPashupati does 70 for 001 and 002 on
    // the caster and leaves 009 out. KrisCundamanik does 70 in both waves, though the two 002 are
    // gone before the second. GenericLifeSteal heals by half the damage, rounded to the even
    // number: a single 5 gives 2 and 0, while 7 and 7 give 4 and 4.
    for (const Case& c : std::vector<Case>{
             {"GenericFrontRow", {slow, slow, slow}, 6,
                 {"0>6,9 $: Damage 10 10", "0>6,9 $: Damage 10 10", "0>6,9 $: Damage 10 10 Extra 1 1"}},
             {"GenericFrontRow", {hit, hit}, 2, {"3>6,9 $: Damage 10 10"}, {}, 3},
             {"GenericBackRow", {hit, hit}, 4, {"3>6,9 $: Damage 10 10", "3>6,9 $: Damage 10 10 Extra 1 1"}, {}, 3},
             {"RedExecution", {slow, {.Potency = 10, .Targetting = SingleEnemy}}, 2, {"0>9 $: Damage 10", "0>6"}},
             {"Restoration", {heal, heal}, 0, {"0>1 $: Heal 50", "0> $: Heal"}},
             {"WontDie", {heal, heal}, 0, {"0>9 $: Heal 50", "0>0,1 $: Heal 50 50"}},
             {"ElixirForgery", {{.Potency = 50, .Targetting = SingleAlly}, hit}, 0, {"0>1 $: Heal 50", "0>"}},
             {"ElixirForgery", {{.Potency = 50, .Targetting = SingleAlly}, hit}, 0, {"0>1 $: Heal 60", "0>"},
                 {{1, "029"}}},
             {"GenericLifeSteal", {{.Potency = 5, .Targetting = SingleEnemy}, heal}, 2,
                 {"0>6 $: Damage 5", "0>0,1 $: Heal 2 0", "  0>0", "  0>0"}},
             {"GenericLifeSteal", {{.Potency = 7, .Targetting = AllEnemy}, heal}, 2,
                 {"0>6,9 $: Damage 7 7", "0>0,1 $: Heal 4 4", "  0>0", "  0>0"}},
             {"Blessing", {charge, charge}, 1, {"0>0,1 $: Heal 150 150", "0>0,1 006: PutBuff 0 1"}, {{1, "002"}}},
             {"KU_A", {slow}, 2, {"0>6,9 $: Damage 0 10 010: PutBuff 0 1"}, {{9, "019"}}, 0, 0},
             {"KanuraganStrike", {astral}, 2, {"0>6,9 $: Damage 40 10 Extra 1 0"}, {{6, "017"}, {6, "018"}}},
             {"PoundCustom", {slow}, 4, {"0>6,9 $: Damage 10 10 Extra 1 1 010: PutBuff 1 1"}, {{0, "001"}}},
             {"SacredEnergyDrain", {astral, astral}, 2,
                 {"0>6,9 $: Damage 13 13 ReduceEnergy 30 30", "0>6,9 $: AddEnergy 30 30", "  0>0", "  0>0"}},
             {"DivineReprimand", {astral}, 2, {"0>6,9 $: ReduceEnergy 30 30 Damage 10 10"}},
             {"WhiteAssist", {slow, charge, charge}, 5,
                 {"0>6,9 $: Damage 10 10", "0>1 $: AddEnergy 20 006: PutBuff 1",
                     "0>0,1 $: AddEnergy 20 20 006: PutBuff 1 1"}},
             {"GiantKilling", {astral}, 1, {"0>9 $: Damage 70 Extra 1"},
                 {{6, "001"}, {6, "009"}, {9, "001"}, {9, "002"}}},
             {"GiantKilling", {astral}, 2, {"0>6 $: Damage 10"}, {{9, "009"}}},
             {"FatalStep", {astral}, 1, {"0>6 $: Damage 40 Extra 1"}, {{6, "009"}, {9, "010"}, {9, "001"}}},
             {"AstraPashupati", {astral}, 2, {"0>6,9 $: Damage 70 70 Extra 1 1"}, {{0, "001"}, {0, "002"}, {0, "009"}}},
             {"KrisCundamanik", {astral, astral}, 4,
                 {"0>6,9 $: Damage 70 70 Extra 1 1", "0>0 002: RemoveBuff 2", "0>6,9 $: Damage 70 70 Extra 1 1", "0>0"},
                 {{0, "002"}, {0, "002"}, {0, "001"}}},
         }) {
        Field field;
        field.Add(c.Caster, {.Skills = {{c.Skill, c.Waves, c.Chance}}});
        for (int slot : {1, 6, 9}) field.Add(slot, {});
        // Set after the heroes are placed, so that 1 is the hurt ally and 9 the weaker enemy.
        // Restoration finds its target by this, and so does the first wave of RedExecution.
        field.Health(1) = 400;
        field.Health(9) = 700;
        for (const auto& [slot, buff] : c.Buffs) field.Put(slot, buff, 0);
        std::string told;
        for (const std::string& line : c.Told) {
            size_t name = line.find('$');
            // The line is const, so the name goes into a copy; only the first $ of a line is
            // replaced.
            told += (name == std::string::npos ? line : std::string(line).replace(name, 1, c.Skill)) + "\n";
        }
        EXPECT_EQ(field.Cast(c.Caster), told);
        EXPECT_EQ(field.Draws(), c.Draws) << c.Skill;
    }
}

TEST(ActiveScaling, OneDrawChoosesTheBuffAndTheNextWhetherItLands) {
    using Range = std::pair<int, int>;  // lowest and highest draw that chose a buff
    // The ranges stand in the order of the wave's buffs, and their number decides how many buffs
    // the wave gets. High draws choose the first buff: for AsitaParvata 66 and above give 009, and
    // 32 and below give 014.
    for (const auto& [skill, expected] : {std::pair{"AsitaParvata", std::vector<Range>{{66, 99}, {33, 65}, {1, 32}}},
             {"KasutpadaKacarma", {{50, 99}, {1, 49}}}}) {
        Field field;
        Field::Wave wave{.Potency = 1, .Targetting = AllEnemy};
        Field::Wave choice = wave;
        for (size_t i = 0; i < expected.size(); ++i) {
            std::string id = std::vector{"009", "010", "014"}[i];
            choice.BuffInfos.push_back({.UniqueId = id, .BuffId = id});
        }
        field.Add(0, {.Skills = {{skill, {wave, choice}}}});
        // Enough health to outlast 1500 casts of two waves, each taking 1.
        field.Add(6, {.Health = 100000});
        // AsitaParvata puts its buff once for each debuff of the caster, so one debuff makes it
        // exactly one new buff a cast.
        field.Put(0, "009", 0);
        // Lowest and highest start the wrong way round, so that the first draw seen replaces both.
        std::vector<Range> seen(expected.size(), {100, 0});
        for (int i = 0; i < 1500; ++i) {
            // A copy, which foretells the draw without moving the battle's own generator. The two
            // blocks, one for each wave, are drawn before the choice and have to be skipped.
            BattleRandom random = field.State().Random;
            for (int block = 0; block < 2; ++block) random.NextDouble();
            int draw = random.Next(1, 100);
            size_t before = field.State().BuffAll[6].size();
            field.State().SkillAll[0][0]->ResetCounter();
            field.Cast(0);
            // Draws counts from the last time it was asked: two blocks, the choice of the buff and
            // whether it lands.
            EXPECT_EQ(field.Draws(), 4);
            // The next lines read the buff at this place, so the test must stop here if none was
            // added.
            ASSERT_EQ(field.State().BuffAll[6].size(), before + 1);
            Id chosen = field.State().BuffAll[6][before]->BuffId();
            for (size_t buff = 0; buff < expected.size(); ++buff)
                if (chosen == choice.BuffInfos[buff].BuffId)
                    seen[buff] = {std::min(seen[buff].first, draw), std::max(seen[buff].second, draw)};
        }
        EXPECT_EQ(seen, expected) << skill;
    }
}

TEST(ActiveScaling, AsitaParvataPutsItsBuffOnceForEachDebuffOfTheCaster) {
    for (int debuffs : {0, 2}) {
        Field field;
        Field::Wave wave{.Targetting = AllEnemy};
        for (std::string id : {"009", "010", "014"}) wave.BuffInfos.push_back({.UniqueId = id, .BuffId = id});
        field.Add(0, {.Skills = {{"AsitaParvata", {wave, wave}}}});
        field.Add(6, {});
        for (int i = 0; i < debuffs; ++i) field.Put(0, "009", 0);
        field.Cast(0);
        // Without potency there is no block to draw. The choice and the landing are drawn once,
        // however many debuffs there are, and even with none, when nothing is put.
        EXPECT_EQ(field.Draws(), 2);
        EXPECT_EQ(field.State().BuffAll[6].size(), static_cast<size_t>(debuffs));
    }
}

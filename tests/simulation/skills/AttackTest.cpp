/*
 * Checks the passive skills that act when their owner makes a normal attack. Each test lets hero 0
 * attack and compares the told records and the draws. In the text 999 is the attack itself, what
 * stands before or after it on the line was done by a skill within the same incident, and indented
 * lines are reactions with targets of their own. Strike prepares the field that most tests use.
 * The order of records and draws is part of what is checked, because a skill that acts before the
 * hit draws at another moment than one that acts after it.
 */
#include "../Field.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;
using enum ZVK::Skill::TargettingType;
using ZVK::Hero::FactionType;
using ZVK::Skill::ClearBuffType;

namespace {

const ZVK::Skill::SkillBuffInfo Weakness{.UniqueId = "009", .BuffId = "009"}, Doubt{.UniqueId = "012", .BuffId = "012"};

// Hero 0 strikes the enemies 6 and 7 at once, which takes 4 draws; 9 stands behind them.
struct Strike : Field {
    explicit Strike(const std::vector<Skill>& skills) {
        Add(0, {.Skills = skills});
        Add(6, {});
        // The other faction matters to MoonRazer, whose second strike takes 7 and passes over 6.
        Add(7, {.Faction = FactionType::Moon});
        Add(9, {});
        // Two targets at once show whether a skill treats them together or one by one.
        State().Attacks[0].Targetting = AllFrontEnemy;
    }
};

}  // namespace

TEST(AttackSkills, EachHasItsOwnConditionOrderAndRecord) {
    struct Case {
        std::string Skill;
        std::vector<Field::Wave> Waves;
        // Many skills appear twice, with and without the buff they ask for, on the owner or on a
        // target. Without it only the hit is told.
        std::vector<std::pair<int, std::string>> Buffs;  // who carries what
        // Beyond the 4 of the strike. LavasEdge without 001 on its owner still takes 1, so its
        // chance is drawn even when the condition fails; Haughty with a potency of 101 takes none.
        // KresnaRazer takes 1 + 3: its chance, then a block and two buffs for 7 alone.
        int Draws;
        std::string Told;
    };
    // Skills that act after the hit follow the whole of hit; those that act before it stand
    // between noHit and record.
    const std::string hit = "0>6,7 999: Damage 100 100", noHit = "0>6,7", record = " 999: Damage 100 100\n";
    // The potency shows how a fraction is treated: as damage or healing 40.7 becomes 41, as energy
    // 40.
    Field::Wave others{.Potency = 40.7f, .Targetting = AllEnemy, .BuffInfos = {Weakness}};
    Field::Wave two{.Potency = 40.7f, .BuffInfos = {Weakness, Doubt}, .ClearBuff = ClearBuffType::Buff};
    Field::Wave none{.Potency = 40.7f};
    for (const Case& c :
        std::vector<Case>{
            // One draw for all targets of a buff.
            {"GenericOnAttackDiffTarget", {others, others}, {}, 1 + 2,
                hit + " GenericOnAttackDiffTarget: TriggerPassive\n  0>6,7,9 009: PutBuff 1 1 1\n"
                      "  0>6,7,9 009: PutBuff 1 1 1\n"},
            {"SelfAffliction", {others, others}, {}, 1 + 1,
                hit + " SelfAffliction: TriggerPassive\n  0>6,7,9 009: PutBuff 1 1 1\n"},
            {"LavasEdge", {two}, {}, 1, hit + "\n"},
            {"LavasEdge", {two}, {{0, "001"}}, 1 + 2, hit + " LavasEdge: TriggerPassive 009: PutBuff 1 1\n"},
            {"LavasEdge", {none}, {{0, "001"}}, 1, hit + " LavasEdge: TriggerPassive\n"},
            {"SwiftDispel", {two}, {{6, "002"}}, 1, hit + "\n"},
            {"SwiftDispel", {two}, {{0, "003"}, {6, "002"}}, 1,
                noHit + " SwiftDispel: TriggerPassive 002: RemoveBuff 1 0" + record},
            {"SwiftDispel2", {others}, {{0, "003"}}, 1 + 1,
                noHit + " SwiftDispel2: TriggerPassive" + record + "  0>6,7,9 009: PutBuff 1 1 1\n"},

            // A block and two buffs for each of the struck. The buffs come first.
            {"KresnaRazer", {two}, {}, 1, hit + "\n"},
            {"KresnaRazer", {two}, {{7, "020"}}, 1 + 3,
                hit + " 009: PutBuff 0 1 012: PutBuff 0 1 KresnaRazer: TriggerPassive Damage 0 41\n"},
            {"FireStarter", {two}, {}, 1, hit + "\n  0>0 FireStarter: AddEnergy 40\n"},
            {"TimeIsOver", {two, two}, {{7, "011"}}, 1 + 6 + 3,
                hit + " TimeIsOver: TriggerPassive Damage 41 41 TriggerPassive Damage 0 41\n"},

            {"SanguineBath", {two}, {{7, "019"}}, 1 + 2,
                hit + " 009: PutBuff 0 1 012: PutBuff 0 1 SanguineBath: TriggerPassive\n"
                      "  0>0 SanguineBath: AddEnergy 40\n"},
            {"CrimsonDrain", {none}, {{7, "021"}}, 1, hit + "\n  0>0 CrimsonDrain: AddEnergy 40\n"},
            {"CrimsonDrain", {none}, {{7, "002"}}, 1, hit + "\n"},

            {"MoonRazer", {two}, {}, 1 + 1, noHit + " MoonRazer: TriggerPassive Damage 0 41 Extra 0 1" + record},
            {"VenomRazer", {two}, {{6, "018"}}, 1 + 1, hit + " VenomRazer: TriggerPassive Damage 41 0 Extra 1 0\n"},
            // The second wave does the first one's damage again, and the hit records what all waves computed.
            {"TimeIsOver2", {none, {.Potency = 10}}, {{7, "011"}}, 1 + 2,
                noHit + " TimeIsOver2: TriggerPassive TriggerPassive Damage 0 41 Extra 0 1"
                        " TriggerPassive TriggerPassive Damage 0 41 Extra 0 1 0 1 999: Damage 100 100 0 41 0 10\n"},

            {"GenericHealOnAttack", {none}, {}, 1,
                hit + " GenericHealOnAttack: TriggerPassive\n  0>0 GenericHealOnAttack: Heal 41 41\n"},
            {"FlameSeer", {none}, {}, 1, hit + "\n"},
            {"GiantChallenger", {none}, {{7, "002"}}, 1, hit + "\n"},
            {"GiantChallenger", {none}, {{6, "002"}}, 1,
                hit + " GiantChallenger: TriggerPassive\n  0>0 GiantChallenger: AddEnergy 40\n"},
            // The first draw for each buff counts.
            {"Haughty", {two}, {}, 1 + 4, hit + "\n  0>0 Haughty: ReduceEnergy 40 009: PutBuff 1 1 012: PutBuff 1 1\n"},
            {"Haughty", {{.Potency = 101}}, {}, 0, hit + "\n"},
        }) {
        // A chance of 99 makes the skills draw, which they would not do at 100.
        Strike field({{c.Skill, c.Waves, 99}});
        for (const auto& [slot, buff] : c.Buffs) field.Put(slot, buff, 0);
        EXPECT_EQ(field.Attack(0), c.Told);
        // Draws starts from zero with each new field, and the attack above is all that has drawn.
        EXPECT_EQ(field.Draws(), 4 + c.Draws) << c.Skill;
    }
}

TEST(AttackSkills, SwiftOnesDrawTheirChanceAlsoWhenTheOwnerIsSlow) {
    Field field;
    field.Add(0, {.Skills = {{"Ambush", {{.Potency = 20}}, 99}}});
    field.Add(6, {});
    // Without 003 on its owner Ambush does nothing, yet the fourth draw shows that its chance was
    // taken. The strike at a single enemy accounts for the other 3.
    EXPECT_EQ(field.Attack(0), "0>6 999: Damage 100\n");
    EXPECT_EQ(field.Draws(), 3 + 1);
    field.Put(0, "003");
    EXPECT_EQ(field.Attack(0), "0>6 999: Damage 100 Ambush: TriggerPassive Damage 20\n");
}

TEST(AttackSkills, ACriticalHitStrikesTargetsOfTheSkillsOwn) {
    Strike field({{"GenericOnAttackCritDiffTarget", {{.Potency = 20, .Targetting = AllBackEnemy}}}});
    // Both hits are critical, but the skill answers once, and it strikes 9 behind them, whom the
    // attack did not reach.
    field.Stat(0).SecondaryStat.CriticalRate = 100;
    EXPECT_EQ(field.Attack(0),
        "0>6,7 999: Crit 1 1 Damage 150 150\n"
        "  0>9 GenericOnAttackCritDiffTarget: TriggerPassive Damage 20\n");
}

TEST(AttackSkills, NeedleBagTakesThePotencyForAllFromTheLastThatCarriesBuffs) {
    Strike field({{"NeedleBag", {{.Potency = 10, .Astral = 5, .BuffInfos = {Weakness}}}}});
    // The buffs on 6 would ask for a greater potency, but 7 comes later and carries a single 002:
    // 10 + 5 = 15 counts for both, and each is left with an Attack of 85.
    for (const char* buff : {"002", "002", "009", "021"}) field.Put(6, buff, 0);
    field.Put(7, "002", 0);
    EXPECT_EQ(field.Attack(0), "0>6,7 NeedleBag: TriggerPassive 009: PutBuff 1 1 999: Damage 100 100\n");
    EXPECT_EQ(field.Stat(6).PrimaryStat.Attack, 85);
    EXPECT_EQ(field.Stat(7).PrimaryStat.Attack, 85);
}

TEST(AttackSkills, OnlySomeSecondStrikesCountAsHits) {
    for (auto [skill, extra] : {std::pair{"MoonRazer", 1}, {"VenomRazer", 2}}) {
        // The second skill puts a 009 whenever damage counts as dealt. The attack accounts for
        // one, and a second on 6 means that the razor's own strike counted too.
        Strike field({{skill, {{.Potency = 10}}}, {"GenericOnDealDamage", {{.BuffInfos = {Weakness}}}}});
        // VenomRazer strikes only where 018 is; MoonRazer goes by the faction.
        field.Put(7, "018", 0);
        field.Attack(0);
        EXPECT_EQ(field.State().BuffAll[6].size(), static_cast<size_t>(extra)) << skill;
    }
}

TEST(AttackSkills, SacrificeTakesHalfTheHealthOnceATurn) {
    Strike field({{"Sacrifice", {}, 99}});
    // Half of 7 is 3.5, which rounds to the even 4 and leaves 3.
    field.Health(0) = 7;
    EXPECT_EQ(field.Attack(0),
        "0>6,7 Sacrifice: TriggerPassive 999: Damage 100 100\n"
        "  0>0 Sacrifice: Damage 4\n");
    field.Attack(0);
    // Two strikes of 4 draws, but only one chance: once used, the skill does not draw again in the
    // turn.
    EXPECT_EQ(field.Draws(), 2 * 4 + 1);
    // Makes the skill ready again, so the third attack takes 2 of the remaining 3.
    field.At(&BattleEvent::OnTurnStart);
    field.Attack(0);
    EXPECT_EQ(field.Health(0), 1);  // half of 3 is the even 2
}

TEST(AttackOncePerTurn, LaterAttacksOfATurnOnlyDrawAndTell) {
    struct Case {
        std::string Skill;
        // The last skill acts in spite of a chance of 0. It is also the only one here whose later
        // attacks skip the draws for the wave; the other two draw for their buffs and put none.
        int Chance, Draws, DrawsAgain;
        std::string Reaction;
    };
    for (const Case& c : std::vector<Case>{
             {"KresnaRazer2", 99, 1 + 2, 1 + 2, "  0>6,7 009: PutBuff 1 1\n"},
             {"Cryosphere", 99, 1 + 2, 1 + 2, "  0>6,7 009: PutBuff 0 1\n"},
             {"GenericOnAttackTargetHasDebuff", 0, 1 + 3, 1, "  0>6,7,9 009: PutBuff 1 1 1\n"},
         }) {
        Strike field({{c.Skill, {{.Targetting = AllEnemy, .BuffInfos = {Weakness}}}, c.Chance}});
        std::string told = "0>6,7 999: Damage 100 100 " + c.Skill + ": TriggerPassive\n";
        // The debuff is on 7, the second target, so the skill stays silent until 6 carries one
        // too.
        field.Put(7, "019");
        EXPECT_EQ(field.Attack(0), "0>6,7 999: Damage 100 100\n") << "only the first target's debuffs count";
        field.Put(6, "020");
        // Throws away the count of the attack above, so that the loop starts from zero.
        field.Draws();
        // The second turn shows that the start of a turn makes the skill ready again.
        for (int turn = 0; turn < 2; ++turn) {
            field.At(&BattleEvent::OnTurnStart);
            EXPECT_EQ(field.Attack(0), told + c.Reaction);
            EXPECT_EQ(field.Draws(), 4 + c.Draws) << c.Skill;
            // The same turn: the skill is still told as triggered, but its reaction is gone.
            EXPECT_EQ(field.Attack(0), told);
            EXPECT_EQ(field.Draws(), 4 + c.DrawsAgain) << c.Skill;
        }
    }
}

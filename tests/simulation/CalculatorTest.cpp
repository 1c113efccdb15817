#include "simulation/BattleCalculator.h"
#include "simulation/BattleTargetFinder.h"

#include <gtest/gtest.h>

using namespace ZVK;
using namespace ZVK::Battle;

TEST(BattleCalculator, ComputesDamageByItsFormula) {
    using enum Hero::FactionType;
    struct Case {
        std::string_view Name;
        std::function<void(BattleStat& attacker, BattleStat& target)> Change;
        int Damage;
        BattleActionPower Power = {100, 0};
        HitKind Kind = BasicHit;
    };
    for (const Case& c : std::vector<Case>{
             {"half of it held off", [](auto&, auto&) {}, 500},
             {"critical", [](auto& a, auto&) { a.SecondaryStat.CriticalRate = 90; }, 750},
             {"more critical", [](auto& a, auto&) { a.SecondaryStat = {.CriticalRate = 90, .CriticalDamage = 50}; },
                 1250},
             {"skills are never critical", [](auto& a, auto&) { a.SecondaryStat.CriticalRate = 90; }, 500, {100, 0},
                 SkillHit},
             {"fire beats wind", [](auto& a, auto& t) { a.Faction = Fire, t.Faction = Wind; }, 650},
             {"wind doesn't beat fire", [](auto& a, auto& t) { a.Faction = Wind, t.Faction = Fire; }, 500},
             {"nobody beats none", [](auto& a, auto&) { a.Faction = Fire; }, 500},
             {"blocked", [](auto&, auto& t) { t.SecondaryStat.Block = 100; }, 250},
             {"precise", [](auto& a, auto& t) { t.SecondaryStat.Block = a.SecondaryStat.Precision = 100; }, 500},
             {"a buff can't be blocked", [](auto&, auto& t) { t.SecondaryStat.Block = 100; }, 500, {100, 0}, BuffHit},
             {"never less than 1",
                 [](auto&, auto& t) {
                     t.DefBuffPercent = 100;
                     t.SecondaryStat.Block = 100;
                 },
                 1},
             {"a tenth always comes through", [](auto&, auto& t) { t.PrimaryStat.Defense = 9999; }, 100},
             {"astral ignores defence", [](auto& a, auto&) { a.PrimaryStat.Astral = 20; }, 800, {100, 10}},
             {"at most half of the attack is astral", [](auto& a, auto&) { a.PrimaryStat.Astral = 40; }, 1000,
                 {100, 20}},
             {"skill damage", [](auto& a, auto&) { a.SecondaryStat.SkillDamage = 20; }, 1200, {200, 0}, SkillHit},
             {"attack buffs", [](auto& a, auto&) { a.AtkBuffPercent = 10; }, 550},
             {"no power, no harm", [](auto&, auto&) {}, 0, {0, 0}},
         }) {
        BattleStat attacker, target;
        attacker.PrimaryStat.Attack = 1000;
        attacker.SecondaryStat.CriticalRate = -10;
        target.PrimaryStat.Defense = 110;
        target.Level = 1;
        c.Change(attacker, target);
        BattleRandom random(1);
        EXPECT_EQ(CalculateDamage(attacker, target, c.Power, random, c.Kind).Damage, c.Damage) << c.Name;
    }
}

TEST(BattleCalculator, HealsByAttackAlone) {
    BattleStat healer;
    for (auto [attack, heal] : std::vector<std::pair<int, int>>{{333, 500}, {331, 496}, {-100, -150}}) {
        healer.PrimaryStat.Attack = attack;
        EXPECT_EQ(CalculateHeal(healer, {150, 0}), heal);
    }
}

TEST(BattleTargetFinder, FindsWhomATypeMeans) {
    using enum Skill::TargettingType;
    struct Case {
        Skill::TargettingType Type;
        int Hero;
        SlotSet Living;
        std::vector<int> Targets;
        bool Draws = false;
    };
    SlotSet all = LeftSide | RightSide;
    for (const Case& c : std::vector<Case>{
             {SingleEnemy, 0, 1u << 0 | 1u << 11, {11}, true},
             {SingleEnemy, 0, 1u << 0 | 1u << 7 | RightBack, {7}, true},
             {SingleEnemy, 0, LeftSide, {}},
             {SingleBackEnemy, 8, RightSide | 1u << 2, {2}, true},
             {AllFrontEnemy, 0, all & ~(1u << 6), {7, 8}},
             {AllFrontEnemy, 0, LeftSide | RightBack, {9, 10, 11}},
             {AllBackEnemy, 6, all, {3, 4, 5}},
             {AllEnemy, 11, all & ~1u, {1, 2, 3, 4, 5}},
             {Self, 4, 0, {4}},
             {SingleAlly, 9, 1u << 9, {9}, true},
             {AllFrontAlly, 9, LeftSide | RightBack, {9, 10, 11}},
             {AllBackAlly, 0, all, {3, 4, 5}},
             {SameRowAlly, 4, all & ~(1u << 3), {4, 5}},
             {SameRowAlly, 8, all, {6, 7, 8}},
             {AllAlly, 6, all, {6, 7, 8, 9, 10, 11}},
             {All, 6, 0b101, {0, 2}},
             {None, 0, all, {}},
             {Skill::TargettingType(13), 0, all, {}},
         }) {
        BattleRandom random(3), before = random;
        Slots targets = SelectTarget(c.Type, c.Living, c.Hero, random);
        EXPECT_EQ(std::vector<int>(targets.begin(), targets.end()), c.Targets) << static_cast<int>(c.Type);
        EXPECT_EQ(random.Next() != before.Next(), c.Draws) << static_cast<int>(c.Type);
    }
}

/*
 * Checks how a hero's stats come about: the growth ratio from stars, level and rank, the ratings
 * of heroes and parties, and the bonuses that BattleStat lays over the grown stats. BattleStat
 * keeps the bonuses of skills, sets, classes, mudras and equipment apart, and the visible stats
 * follow after each change. The tests use values with fractions, because the order of the steps
 * and the point at which a fraction is dropped decide the result.
 */
#include "../ErrorLines.h"
#include "simulation/BattleStat.h"

#include <gtest/gtest.h>

using namespace ZVK;
using namespace ZVK::Battle;
using Hero::StatType;
using Hero::StatusModifierType;

namespace {

// At 3 stars, level 60 and rank 3 the Linear ratio is 1, and the tests below expect the given
// stats unscaled.
BattleStat Grown(Hero::PrimaryStatus stats) { return {{.Star = 3, .PrimaryStatus = stats}, 60, 3}; }

}  // namespace

TEST(StatGrowth, GrowsByLevelAndRank) {
    using enum Hero::GrowthCurve;
    EXPECT_EQ(CalculateRatio(3, 60, 3, Linear), 1);
    EXPECT_NEAR(CalculateRatio(5, 10, 0, Quadratic), 0.107485, 1e-6);
    EXPECT_NEAR(CalculateRatio(5, 30, 5, Quadratic), 0.18 + 0.82 * 0.09, 1e-6);
    EXPECT_EQ(CalculateRatio(1, 90, 1, Linear), 1);  // above the hero's maximum
    // The pairs stand on both sides of a step: level 30 still gives rank 0 and 31 gives 1, 80
    // gives 4 and 81 gives 5.
    for (auto [level, rank] : std::vector<std::pair<int, int>>{{1, 0}, {30, 0}, {31, 1}, {80, 4}, {81, 5}, {251, 11}})
        EXPECT_EQ(GetHighestRank(level), rank) << level;
    // The error has to be announced before the call that causes it; the call still returns a
    // usable level.
    Engine::ExpectErrorLine("has 0 stars");
    EXPECT_EQ(MaxLevel(0), 40);
}

TEST(StatGrowth, RatesHeroesAndParties) {
    Hero::PrimaryStatus stats{.Health = 1000, .Attack = 100, .Defense = 200, .Speed = 50};
    EXPECT_EQ(GetRating(stats, 10), 2510);
    EXPECT_EQ(GetRatingMultiplied(stats, 10, {.HealthMultiplier = 2, .AttackMultiplier = 0.5f}), 3510);
    // The seven add up to 280, and the lowest, 10, is left out.
    EXPECT_EQ(CalculateRating(std::vector{10, 70, 20, 60, 30, 50, 40}), 270);
    EXPECT_EQ(CalculateRating({}), 0);
}

TEST(BattleStat, ComposesStatsStepByStep) {
    BattleStat stat = Grown({.Health = 1001, .Attack = 333, .Defense = 99, .Speed = 50, .Astral = 10});
    // Each step starts from the whole number left by the one before: 1101.1 becomes 1101 and gives
    // 1211.1, 1211.6 becomes 1211 and gives 1223.11, and 1223 gives 1224.223. Rounding 1211.6 to
    // 1212 instead would end at 1231. Percentage and points of a set belong to one step, with no
    // fraction dropped between them.
    stat.ModifyStat(StatType::Health, 10);                      // 1101.1
    stat.ModifySetStat(StatusModifierType::HpPercent, 10);      // 1211.1
    stat.ModifySetStat(StatusModifierType::HpPoint, 0.5f);      // 1211.6
    stat.ModifyClassStat(StatusModifierType::HpPercent, 1);     // 1223.11
    stat.ModifyMudraStat(StatusModifierType::HpPercent, 0.1f);  // 1224.223
    stat.ModifyEquipmentStat(StatType::Health, 6);
    EXPECT_EQ(stat.PrimaryStat.Health, 1230);

    stat.ModifyStat(StatType::Speed, 5);  // in points
    EXPECT_EQ(stat.PrimaryStat.Speed, 55);
    // However large the reduction, 1 point of speed is left.
    stat.ModifyStat(StatType::Speed, -500);
    EXPECT_EQ(stat.PrimaryStat.Speed, 1);
    // Percentages are added up before they are applied. One after the other they would give 399
    // and then 319, not 333 again.
    stat.ModifyStat(StatType::Attack, 20);
    stat.ModifyStat(StatType::Attack, -20);
    EXPECT_EQ(stat.PrimaryStat.Attack, 333);
    stat.ModifyStat(StatType::SkillDamage, 50);
    EXPECT_EQ(stat.SecondaryStat.SkillDamage, 0);
}

TEST(BattleStat, CopiesForABattleLeaveClassPercentagesBehind) {
    using enum StatusModifierType;
    BattleStat stat = Grown({.Health = 1000, .Attack = 100, .Defense = 40, .Speed = 10});
    for (auto percentage : {HpPercent, AtkPercent, DefPercent, SpeedPercent}) stat.ModifyClassStat(percentage, 50);
    stat.ModifyClassStat(CriticalRate, 7);
    EXPECT_EQ(stat.PrimaryStat.Health, 1500);
    EXPECT_EQ(stat.PrimaryStat.Attack, 150);
    EXPECT_EQ(stat.PrimaryStat.Defense, 60);
    EXPECT_EQ(stat.PrimaryStat.Speed, 15);
    // The multiplier works on the stats without the class percentages: health is 1000 * 2.5 =
    // 2500, not 1500 * 2.5 = 3750. The class bonus on CriticalRate does go along.
    BattleStat copy = stat.Copy(HeroStatMultiplier{.HealthMultiplier = 2.5f, .AttackMultiplier = 0.5f});
    EXPECT_EQ(copy.PrimaryStat.Health, 2500);
    EXPECT_EQ(copy.PrimaryStat.Attack, 50);
    EXPECT_EQ(copy.PrimaryStat.Defense, 40);
    EXPECT_EQ(copy.PrimaryStat.Speed, 10);
    EXPECT_EQ(copy.SecondaryStat.CriticalRate, 7);
}

TEST(BattleStat, ClearsBonusesEachInItsWay) {
    BattleStat stat = Grown({.Health = 1000});
    stat.ModifySetStat(StatusModifierType::Precision, 3);
    stat.ModifySetStat(StatusModifierType::HpPercent, 10);
    stat.ModifyMudraStat(StatusModifierType::Block, 4);
    stat.ModifyMudraStat(StatusModifierType::DefPercent, 4);  // mudras give none
    // This takes back the percentage on health but leaves Precision as it is, whereas clearing the
    // mudras also takes back their Block.
    stat.ClearSetBonusStats();
    stat.ClearMudraBonusStats();
    EXPECT_EQ(stat.PrimaryStat.Health, 1000);
    EXPECT_EQ(stat.SecondaryStat.Precision, 3);
    EXPECT_EQ(stat.SecondaryStat.Block, 0);
}

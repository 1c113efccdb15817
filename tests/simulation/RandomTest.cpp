/*
 * Pins down the numbers a battle's outcome rests on: the exact sequence of BattleRandom, the
 * rounding of doubles and floats, the order of heroes by speed and the way a hero's speed changes.
 * The expected values are written out, so a change in the order or number of draws shows at once.
 * Each test builds its own objects and shares no state with the others.
 */
#include "simulation/Arithmetic.h"
#include "simulation/BattleRandom.h"
#include "simulation/HeroSpeed.h"

#include <gtest/gtest.h>
#include <vector>

using namespace ZVK::Battle;

TEST(BattleRandom, DrawsTheSameEverywhere) {
    BattleRandom random(0);
    EXPECT_EQ(random.NextDouble(), 0.7262432699679598);
    EXPECT_EQ(random.Next(), 1755192844);
    EXPECT_EQ(random.Next(1, 100), 77);
    EXPECT_EQ(random.Next(0), 0);  // and yet draws
    EXPECT_EQ(random.Next(7, 7), 7);
    EXPECT_EQ(random.Next(), 1200195957);
    // The sign of a seed is dropped, and INT32_MIN, whose positive does not fit an int, counts as
    // INT32_MAX.
    EXPECT_EQ(BattleRandom(-5).Next(), BattleRandom(5).Next());
    EXPECT_EQ(BattleRandom(INT32_MIN).Next(), BattleRandom(INT32_MAX).Next());
}

TEST(BattleRandom, NeverDrawsAHundredOfAHundred) {
    BattleRandom random(1);
    int lowest = 100, highest = 0;
    for (int i = 0; i < 10'000; ++i) {
        int draw = random.Next(1, 100);
        lowest = std::min(lowest, draw);
        highest = std::max(highest, draw);
    }
    EXPECT_EQ(lowest, 1);
    EXPECT_EQ(highest, 99);
    // The width of this range, 4294967295, does not fit an int. No value is compared here; the
    // calls only have to return.
    for (int i = 0; i < 1000; ++i) random.Next(INT32_MIN, INT32_MAX);  // a range of its own kind
}

TEST(Arithmetic, RoundsHalvesToTheEvenNumber) {
    for (auto [value, rounded] : std::vector<std::pair<double, int>>{
             {0.5, 0}, {1.5, 2}, {2.5, 2}, {2.51, 3}, {2.49, 2}, {-0.5, 0}, {-1.5, -2}, {-2.5, -2}, {-2.6, -3}, {7, 7}})
        EXPECT_EQ(RoundHalfToEven(value), rounded) << value;
    EXPECT_EQ(Floor(-1.5f), -2);
    EXPECT_EQ(Floor(-2.f), -2);
    EXPECT_EQ(Floor(1.9f), 1);
}

TEST(HeroSpeed, SortsThreeHeroesInAWayOfTheirOwn) {
    struct Case {
        std::vector<int> Speeds, Order;
    };
    for (const Case& c : std::vector<Case>{
             {{5, 5, 7}, {2, 1, 0}},  // the first one is carried past its equal
             {{5, 5, 7, 1}, {2, 0, 1, 3}},
             {{1, 2}, {1, 0}},
             {{3, 3}, {0, 1}},
             {{1, 9, 9, 4, 9, 0}, {1, 2, 4, 3, 0, 5}},
         }) {
        std::vector<HeroSpeed> heroes;
        // The index is the hero's place before sorting, and the speed is set by hand so that no
        // draw enters into it.
        for (int speed : c.Speeds) heroes.emplace_back(heroes.size(), speed).CurrentSpeed = speed;
        SortBySpeed(heroes);
        std::vector<int> order;
        for (const HeroSpeed& hero : heroes) order.push_back(hero.Index);
        EXPECT_EQ(order, c.Order);
    }
}

TEST(HeroSpeed, RoundsItsDrawAndKeepsWhatBuffsAdd) {
    HeroSpeed hero(0, 100);
    double draw = BattleRandom(0).NextDouble();
    // The draw gives 100 * (1 + 0.1452) = 114.52, which rounds to 115.
    hero.ResetCurrentSpeed(draw * 0.2);
    EXPECT_EQ(hero.CurrentSpeed, 115);
    hero.AddExtraSpeed(20);
    EXPECT_EQ(hero.CurrentSpeed, 135);
    // A reduction waits for the next reset, which then gives 100 + 20 - 50 = 70, while an addition
    // counts at once.
    hero.ReduceExtraSpeed(50);
    EXPECT_EQ(hero.CurrentSpeed, 135);
    hero.ResetCurrentSpeed(0);
    EXPECT_EQ(hero.CurrentSpeed, 70);
    hero.ReduceExtraSpeed(500);
    hero.ResetCurrentSpeed(0);
    EXPECT_EQ(hero.CurrentSpeed, 1);
    hero.DeleteCurrentSpeed();
    hero.AddExtraSpeed(10);  // its turn is over
    EXPECT_EQ(hero.CurrentSpeed, 0);
}

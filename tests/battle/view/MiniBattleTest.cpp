#include "battle/view/MiniBattleGenerator.h"

#include <gtest/gtest.h>

using namespace ZVK::Battle;

// Three fight on each side, everybody who falls is replaced, and so the battle goes on for ever.
TEST(MiniBattle, NeverEnds) {
    std::vector<MiniBattleParticipant> participants;
    for (int index : {0, 1, 2, 3, 7, 9}) {
        auto hero = std::make_shared<HeroDetailStat>();
        hero->BattleStat.PrimaryStat = {.Health = 1000, .Attack = 100, .Defense = 50, .Speed = 100};
        participants.push_back({index, "050", {}, hero});
    }
    MiniBattleGenerator generator;
    generator.Init(participants);

    std::map<int, int> field;  // hits left
    MiniBattleGenerator::Hits joining;
    for (int round = 0; round < 500; ++round) {
        MiniBattleGenerator::Hits next;
        auto turns = generator.GenerateRound(next);
        if (round == 0) joining = generator.InitialZiviHealth();
        for (auto [index, hits] : joining) {
            EXPECT_FALSE(field.contains(index));
            EXPECT_TRUE(index < 6 ? hits >= 4 && hits <= 8 : hits >= 2 && hits <= 4);
            field[index] = hits;
        }
        EXPECT_EQ(field.size(), 5u);  // three of four, and both enemies
        ASSERT_FALSE(turns.empty());
        for (const MiniIncident& turn : turns) {
            ASSERT_TRUE(field.contains(turn.AttackerIndex));
            ASSERT_TRUE(field.contains(turn.TargetIndex));
            EXPECT_NE(turn.AttackerIndex < 6, turn.TargetIndex < 6);
            EXPECT_GT(turn.DummyDamageValue, 0);
            if (--field[turn.TargetIndex] == 0) field.erase(turn.TargetIndex);
        }
        joining = next;
    }
}

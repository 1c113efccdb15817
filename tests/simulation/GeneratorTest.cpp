#include "Field.h"
#include "simulation/BattleGenerator.h"

#include <gtest/gtest.h>

using namespace ZVK;
using namespace ZVK::Battle;

namespace {

// Heroes without skills; the left side's are stronger by `strength` times.
BattleInfo Armies(int seed, float strength) {
    BattleInfo info(seed);
    Hero::HeroFrontData hero{.HeroData = {.HeroId = "1", .PrimaryStatus = {1000, 100, 100, 100, 0}}};
    auto detail = HeroDetailStat::Build(hero, 40, 1, {}, {});
    for (int slot = 0; slot < SlotCount; ++slot)
        info.Add(detail.get(), slot, {}, HeroStatMultiplier{1, slot < 6 ? strength : 1});
    return info;
}

}  // namespace

TEST(BattleGenerator, ComesToTheSameEndTurnByTurnAndAtOnce) {
    BattleGenerator generator{BattleSettings()};
    for (float strength : {0.1f, 1.f, 5.f}) {
        BattleInfo info = Armies(7, strength);
        auto battle = generator.CreateHandler(info);
        while (!battle->IsDone()) {
            int rounds = battle->DoneRound(), turns = battle->DoneTurn();
            battle->GenerateTurn();
            EXPECT_TRUE(battle->DoneTurn() == turns + 1 || battle->DoneRound() == rounds + 1);
        }
        BattleResult slow = battle->GetResult(), fast = generator.Generate(info);
        EXPECT_EQ(PrintLog(*slow.BattleChronicle), PrintLog(*fast.BattleChronicle));
        EXPECT_EQ(slow.Winner, fast.Winner);
        EXPECT_EQ(fast.Winner, strength > 1 ? -1 : 1);
        EXPECT_EQ(fast.MaxHealthList[0], 1000);
    }
}

TEST(BattleGenerator, TheRightSideHoldsOutToTheLastRound) {
    BattleInfo info = Armies(1, 0.01f);
    for (int slot = 7; slot < SlotCount; ++slot) info.Add(nullptr, slot);
    BattleResult result = BattleGenerator({.MaxRound = 2}).Generate(info);
    EXPECT_EQ(result.Winner, 1);
    EXPECT_EQ(result.BattleLostCause, BattleLostCause::RoundsUp);
    EXPECT_EQ(result.TotalRound, 2);
}

TEST(BattleGenerator, AnEmptySideIsLostAtOnce) {
    BattleGenerator generator{BattleSettings()};
    BattleInfo info = Armies(1, 1);
    for (int slot = 6; slot < SlotCount; ++slot) info.Add(nullptr, slot);
    EXPECT_EQ(generator.Generate(info).BattleChronicle->Rounds.size(), 0);
    auto battle = generator.CreateHandler(info);
    battle->GenerateTurn();
    EXPECT_EQ(battle->GetResult().Winner, -1);
    EXPECT_EQ(battle->GetResult().BattleChronicle->Rounds.size(), 1);
}

TEST(BattleInfo, SetsHowHeroesStart) {
    BattleInfo info = Armies(1, 1);
    info.Add(info.GetParticipant(0), 8, HeroInfoModifier{0.5f, 0.3f}, HeroStatMultiplier{1.001f, 1});
    info.Add(nullptr, 9, HeroInfoModifier());
    info.Add(nullptr, 12);
    Arena memory;
    BattleState state(info, BattleSettings(), memory);
    EXPECT_EQ(state.HealthList[8], 500);
    EXPECT_EQ(state.EnergyList[8], 30);
    EXPECT_EQ(state.EnergyList[0], 50);
    EXPECT_EQ(state.HealthList[9], -1);
    EXPECT_EQ(info.GetMaxHealthList()[9], 0);
    EXPECT_EQ(state.SpeedList.size(), 11);
}

TEST(BattleInput, ReplaysCastsInTheirOrder) {
    BattleInputReplay replay({{2}, {}, {7, 2}});
    auto ask = [&](int hero, int round) {
        if (!replay.IsSkillAvailable(hero, round)) return false;
        replay.ResetInput(hero);
        return true;
    };
    EXPECT_FALSE(ask(7, 0));
    EXPECT_TRUE(ask(2, 0));
    EXPECT_FALSE(ask(2, 0));
    EXPECT_FALSE(ask(2, 2));
    EXPECT_TRUE(ask(7, 2));
    EXPECT_TRUE(ask(2, 2));
    EXPECT_FALSE(ask(2, 3));
}

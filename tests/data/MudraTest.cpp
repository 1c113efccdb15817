#include "data/mudras/MudraSimHelper.h"
#include "data/mudras/Mudras.h"

#include <gtest/gtest.h>

using namespace ZVK;
using namespace ZVK::Shared;
using Hero::StatusModifierType;

namespace {

template <class Slot>
std::shared_ptr<MudraStatusSlot> Roll(MudraStatus status, float initial, float bonus) {
    auto slot = std::make_shared<Slot>();
    slot->Status = status;
    slot->Initial = initial;
    slot->BonusPerLevel = bonus;
    return slot;
}

TEST(MudraSimHelper, ShowsEachStatAtALevel) {
    MudraDataModel mudra;
    mudra.Slots = {{SlotPoolType::Primary, Roll<MudraStatusSlotPercent>(MudraStatus::HP, 0.05f, 0.01f)},
        {SlotPoolType::Secondary, Roll<MudraStatusSlotAdd>(MudraStatus::ATK, 20, 2)}};
    Battle::MudraSimHelper helper(mudra);
    EXPECT_EQ(helper.GetMudraStat("HP%", 5)->ToString() + helper.GetMudraStat("ATK", 3)->ToString(), "+10.00%+26");
    EXPECT_EQ(helper.GetMudraStat("HP%", 5)->Option(), Battle::MudraStatOptions::HPP);
    EXPECT_FALSE(helper.GetMudraStat("HP", 5));
    auto stats = helper.GetMudraBattleStats(5, {"HP%", "CRT"});
    ASSERT_EQ(stats.size(), 1u);
    EXPECT_FLOAT_EQ(stats.at(StatusModifierType::HpPercent), 10);
}

TEST(MudraTest, OfEqualStatsTheFirstCounts) {
    auto slots = std::make_shared<PlayerMudraStatusSlotState>();
    slots->Slots = {Roll<MudraStatusSlotPercent>(MudraStatus::HP, 0.05f, 0.01f),
        Roll<MudraStatusSlotPercent>(MudraStatus::HP, 0.5f, 0),
        Roll<MudraStatusSlotAdd>(MudraStatus::CRT, 5, 0),  // there are no points of that
        Roll<MudraStatusSlotAdd>(MudraStatus::ATK, 10, 2)};
    auto level = std::make_shared<PlayerMudraLevelState>();
    level->Current = 5;
    level->Max = 6;
    PlayerMudraModel mudra;
    mudra.States = {level, slots};

    auto stats = Item::ToMudraBattleStats(mudra);
    ASSERT_EQ(stats.size(), 2u);
    EXPECT_FLOAT_EQ(stats.at(StatusModifierType::HpPercent), 10);
    EXPECT_FLOAT_EQ(stats.at(StatusModifierType::AtkPoint), 20);

    auto raised = Item::LevelUpMudra(*Item::LevelUpMudra(mudra));
    EXPECT_EQ(Item::GetLevel(*raised), 6);
    EXPECT_EQ(Item::GetLevel(mudra), 5);
    auto rows = Item::ToBattleStatsList(mudra, 1);
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_FLOAT_EQ(rows[0].Value, 0.11f);
    EXPECT_TRUE(rows[0].IsPercent);
    EXPECT_FLOAT_EQ(rows[2].Value, 22);
}

TEST(MudraTest, RanksBringSlots) {
    MudraDataModel mudra;
    for (int rank : {3, 5}) {
        auto milestone = std::make_shared<RankUpMilestoneSlotIncrease>();
        milestone->Rank = rank;
        milestone->SlotInc = 1;
        mudra.MilestoneMudraUpdate.push_back(milestone);
    }
    for (auto [rank, slots] : {std::pair(2, 1), {3, 2}, {4, 2}, {5, 3}})
        EXPECT_EQ(Item::GetSlotAtRank(mudra, rank), slots) << rank;
}

}  // namespace

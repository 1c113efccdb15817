#include "battle/BattleVisuals.h"
#include "battle/FrontBattleInfo.h"
#include "battle/SkillDataLibrary.h"

#include <gtest/gtest.h>

using namespace ZVK;
using namespace ZVK::Battle;
using Hero::EquipSlotType;

TEST(FrontBattleInfo, PutsHeroesOnEitherSide) {
    Hero::HeroFrontData data{.HeroData = {.HeroId = "012", .PrimaryStatus = {1000, 100, 100, 100, 0}}};
    Hero::HeroFrontDetail hero(data, HeroDetailStat::Build(data, 40, 1, {}, {}));
    hero.SetAllEquipments(std::make_shared<Hero::HeroFrontDetail::EquipmentSlots>());
    hero.SetEquipment(EquipSlotType::Body, "ARM03");

    FrontBattleInfo info(7);
    info.AddRightSide(&hero, 2, {}, HeroStatMultiplier{2, 1}, Shared::NPCType::Boss);
    info.AddLeftSide(&hero, 0, HeroInfoModifier{0.5f, 1});
    for (int outside : {-1, 6}) {
        info.AddLeftSide(&hero, outside);
        info.AddRightSide(&hero, outside);
    }
    EXPECT_EQ(info.GetMaxHealthList(), (std::array{1000, 0, 0, 0, 0, 0, 0, 0, 2000, 0, 0, 0}));
    EXPECT_EQ(info.GetParticipantType(8), Shared::NPCType::Boss);
    EXPECT_EQ(info.GetParticipantType(12), Shared::NPCType::Normal);
    hero.SetEquipment(EquipSlotType::Body, "");
    EXPECT_EQ(info.GetEquipments(8).at(EquipSlotType::Body), "ARM03");

    info.AddLeftSide(nullptr, 0);
    EXPECT_FALSE(info.GetParticipant(0) || info.GetModifier(0));
    EXPECT_TRUE(info.GetEquipments(0).empty());
}

TEST(BattleBackground, IsAStageOrAnyOfTheFirstTen) {
    BattleBackgroundInfo arena(12);
    EXPECT_EQ(arena.BackgroundNo + arena.BackgroundName, "12Arena");
    for (int unknown : {0, 11, 17, -1}) {
        int number = std::stoi(BattleBackgroundInfo(unknown).BackgroundNo);
        EXPECT_TRUE(number >= 1 && number <= 10) << number;
    }
    EXPECT_EQ(ToBattleBackgroundIndex("Stage_07"), 7);
    EXPECT_EQ(ToBattleBackgroundIndex("Stage_14_Day"), 14);
    for (const char* none : {"", "Stage_7", "Stage_Day"}) EXPECT_EQ(ToBattleBackgroundIndex(none), -1) << none;
}

TEST(BattleStatExtensions, ShortenCombatPower) {
    EXPECT_EQ(ToShortenedBattleCombatPower(999), "999");
    EXPECT_EQ(ToShortenedBattleCombatPower(1000), "1.0K");
    EXPECT_EQ(ToShortenedBattleCombatPower(12345), "12.3K");
}

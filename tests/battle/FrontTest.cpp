#include "battle/BattleCode.h"
#include "battle/BattleVisuals.h"
#include "battle/FrontBattleInfo.h"
#include "simulation/SkillDataLibrary.h"

#include <gtest/gtest.h>

using namespace ZVK;
using namespace ZVK::Battle;
using Hero::EquipSlotType;

namespace {

struct Wearer {
    Hero::HeroFrontData Data;
    Hero::HeroFrontDetail Detail;

    Wearer(std::string id, int level)
        : Data{.HeroData = {.HeroId = id, .PrimaryStatus = {1000, 100, 100, 100, 0}}},
          Detail(Data, HeroDetailStat::Build(Data, level, 1, {}, {})) {
        Detail.SetAllEquipments(std::make_shared<Hero::HeroFrontDetail::EquipmentSlots>());
    }
};

}  // namespace

TEST(FrontBattleInfo, PutsHeroesOnEitherSide) {
    Wearer wearer("012", 40);
    Hero::HeroFrontDetail& hero = wearer.Detail;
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

TEST(BattleCode, TellsTheWholeSetup) {
    Wearer left("012", 30), right("005", 10);
    FrontBattleInfo info(1);
    info.AddLeftSide(&left.Detail, 0);
    info.AddRightSide(&right.Detail, 0);
    const std::string empty(6, 'A'), fiveEmpty(30, 'A');
    EXPECT_EQ(BattleCodeGenerator::EncodeFull(info), "02AQAAAA/i4AAA" + fiveEmpty + "khMAAA" + fiveEmpty);

    left.Detail.SetEquipment(EquipSlotType::Weapon, "WPN02");
    info.AddLeftSide(&left.Detail, 0);
    info.AddRightSide(&right.Detail, 0, {}, HeroStatMultiplier{1.5f, 1});
    std::string code = BattleCodeGenerator::EncodeFull(info);
    EXPECT_TRUE(code.starts_with("38AQAAAA/i4AAAEicIE4MHUQJw" + empty + "ECcIE4MHUQJw")) << code;
    EXPECT_TRUE(code.ends_with(
        "khMAAAxnUlHU" + empty + "lHUlHU" + empty + "lHUlHU" + empty + "lHUlHU" + empty + "lHUlHU" + empty + "lHUlHU"))
        << code;

    std::vector<HeroInfo> heroes;
    int seed = 0;
    ASSERT_TRUE(BattleCodeGenerator::DecodeFull(code, heroes, seed));
    EXPECT_EQ(seed, 1);
    EXPECT_EQ(heroes.at(0).Id + heroes.at(1).Id + heroes.at(6).Id, "012000005");
    EXPECT_EQ(heroes[0].Level, 30);
    EXPECT_EQ(heroes[0].Equipments, (FrontBattleInfo::EquipmentSlots{{EquipSlotType::Weapon, "WPN02"}}));
    EXPECT_EQ(heroes[6].Multiplier, (HeroStatMultiplier{1.5f, 1}));
}

TEST(BattleCode, RoundsMultipliersAsTheyGrow) {
    Wearer hero("012", 30);
    for (auto [multiplier, read] : {std::pair(0.125f, 0.12f), {99.5f, 99.5f}, {150, 150}, {2000.5f, 2000}}) {
        FrontBattleInfo info(-5);
        info.AddLeftSide(&hero.Detail, 3, {}, HeroStatMultiplier{1, multiplier});
        std::vector<HeroInfo> heroes;
        int seed = 0;
        EXPECT_TRUE(BattleCodeGenerator::DecodeFull(BattleCodeGenerator::EncodeFull(info), heroes, seed));
        EXPECT_EQ(seed, -5);
        EXPECT_EQ(heroes.at(3).Multiplier.AttackMultiplier, read);
    }
}

TEST(BattleCode, ReadsOlderForms) {
    std::string slots = "/i4AAA" + std::string(66, 'A');
    for (const char* start : {"", "1", "02"}) {
        std::vector<HeroInfo> heroes;
        int seed = 0;
        ASSERT_TRUE(BattleCodeGenerator::DecodeFull(start + ("AQAAAA" + slots), heroes, seed)) << start;
        EXPECT_EQ(seed, 1);
        EXPECT_EQ(heroes.at(0).Id, "012");
    }
    for (const std::string& none : {std::string(), std::string(77, 'A'), std::string(90, 'A')})
        EXPECT_FALSE(BattleCodeGenerator::IsValid(none));
}

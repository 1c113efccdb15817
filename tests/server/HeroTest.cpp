#include "Fixture.h"
#include "records/HeroMessages.h"

namespace {

using ZVK::Hero::EquipSlotType;

struct HeroTest : ServerTest {
    static void Enrich(Server::Tables& tables) {
        AddHeroes(tables);
        tables.NewPlayer.Currency.Currencies = {{CurrencyType::Gold, 100000}, {CurrencyType::XP, 100000},
            {CurrencyType::Soul, 99}, {CurrencyType::Premium, 200}};
        tables.NewPlayer.Inventory.Items = {{"WPN01", 1}, {"WPN02", 2}, {"ARM01", 1}, {"SKIN", 1}};
        auto skin = std::make_shared<Shared::ItemSkin>();
        skin->ItemId = "SKIN";
        skin->EquipableFor = {"9001"};
        tables.Items.push_back(skin);
    }
    HeroTest() : ServerTest(Enrich) {}

    std::string Id = NewPlayer();
    std::string Tank = Player(Id)->Heroes.Heroes[0]->RosterId, Wizard = Player(Id)->Heroes.Heroes[1]->RosterId;
};

TEST_F(HeroTest, LevelsArePaidTogetherAndEndAtTheRank) {
    auto reply = Ask<HeroLevelUpResponse>("HeroLevelUp", HeroLevelUpMessage{Tank, Id, 2});
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->HeroRoster->Level, 3);
    EXPECT_EQ(reply->PlayerCurrency->Currencies[CurrencyType::Gold], 100000 - 50 - 88);
    EXPECT_EQ(reply->PlayerCurrency->Currencies[CurrencyType::XP], 100000 - 31 - 55);

    EXPECT_EQ(Refused("HeroLevelUp", HeroLevelUpMessage{Tank, Id, 28}), 10103);
    EXPECT_EQ(Refused("HeroRankUp", HeroRankUpMessage{Tank, Id}), 10103);
    EXPECT_TRUE(Ask<HeroLevelUpResponse>("HeroLevelUp", HeroLevelUpMessage{Tank, Id, 27}));
    EXPECT_EQ(Ask<HeroRankUpResponse>("HeroRankUp", HeroRankUpMessage{Tank, Id})->HeroRoster->Rank, 1);
    EXPECT_TRUE(Ask<HeroLevelUpResponse>("HeroLevelUp", HeroLevelUpMessage{Tank, Id, 10}));
    EXPECT_EQ(Refused("HeroRankUp", HeroRankUpMessage{Tank, Id}), 10103);  // one soul is missing
    EXPECT_EQ(Player(Id)->Heroes.Heroes[0]->Level, 40);
}

TEST_F(HeroTest, WhatAHeroWearsIsNotInTheBag) {
    EXPECT_TRUE(Ask<BaseResponse>("BulkEquip", BulkEquipMessage{Id, Tank, {"WPN01", "ARM01", "", ""}}));
    EXPECT_TRUE(Ask<BaseResponse>("SetHeroEquipment", SetHeroEquipmentMessage{Id, Tank, "WPN02"}));
    EXPECT_EQ(Held(Id, "WPN01"), 1);
    EXPECT_EQ(Held(Id, "WPN02"), 1);
    EXPECT_EQ(Player(Id)->Heroes.Heroes[0]->Equipments.ValueOr(EquipSlotType::Weapon, ""), "WPN02");
    EXPECT_EQ(Refused("SetHeroEquipment", SetHeroEquipmentMessage{Id, Wizard, "ARM01"}), 10103);  // the tank has it on

    UnequipHeroEquipmentMessage one{Id, Tank, EquipSlotType::Body};
    EXPECT_TRUE(Ask<BaseResponse>("UnequipHeroEquipment", one));
    BulkUnequipMessage others{Id, Tank, {EquipSlotType::Weapon, EquipSlotType::Leg}};
    EXPECT_TRUE(Ask<BaseResponse>("BulkUnequip", others));
    EXPECT_TRUE(Player(Id)->Heroes.Heroes[0]->Equipments.empty());
    EXPECT_EQ(Held(Id, "WPN02"), 2);
    EXPECT_EQ(Held(Id, "ARM01"), 1);

    EXPECT_EQ(Refused("EquipHeroSkin", EquipHeroSkinMessage{Id, Wizard, "SKIN"}), 10507);
    auto worn = Ask<BaseResponse>("EquipHeroSkin", EquipHeroSkinMessage{Id, Tank, "SKIN"});
    ASSERT_TRUE(worn && worn->Get<RewardsAttachment>());
    EXPECT_EQ(worn->Get<RewardsAttachment>()->Rewards.Rewards.at(0)->Amount, -1);
    EXPECT_EQ(Held(Id, "SKIN"), 0);
    EXPECT_TRUE(Ask<BaseResponse>("UnequipHeroSkin", UnequipHeroSkinMessage{Id, Tank}));
    EXPECT_EQ(Held(Id, "SKIN"), 1);
}

TEST_F(HeroTest, RemembersLocksAndWhoWasCollected) {
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(Ask<BaseResponse>("LockHero", LockHeroMessage{Id, Tank}));
    auto locked = [&] { return Ask<GetLockedHeroResponse>("GetLockedHero", GetLockedHeroMessage{Id})->RosterIds; };
    EXPECT_EQ(locked(), std::vector{Tank});
    EXPECT_TRUE(Ask<BaseResponse>("UnlockHero", UnlockHeroMessage{Id, Tank}));
    EXPECT_TRUE(locked().empty());
    EXPECT_EQ(Ask<GetHeroCollectedIdResponse>("HeroCollectedId", GetRecordMessage{Id})->Heroes,
        (std::vector<std::string>{"9001", "9002"}));

    // The second expansion costs more than the first left.
    EXPECT_EQ(Ask<IncreaseHeroCapacityResponse>("IncreaseHeroCapacity", IncreaseHeroCapacityMessage{Id})->Capacity, 55);
    EXPECT_EQ(Held(Id, CurrencyType::Premium), 50);
    EXPECT_EQ(Refused("IncreaseHeroCapacity", IncreaseHeroCapacityMessage{Id}), 10103);
}

}  // namespace

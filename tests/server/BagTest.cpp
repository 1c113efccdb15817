#include "Fixture.h"
#include "records/ItemMessages.h"
#include "records/SystemMessages.h"

namespace {

struct BagTest : ServerTest {
    BagTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              tables.NewPlayer.Inventory.Items = {
                  {"WPN02", 3}, {"SHA09001", 130}, {"CHG01", 2}, {"CHE01", 1}, {"LBX01", 20}};
              tables.NewPlayer.Currency.Currencies = {{CurrencyType::Premium, 250}};
          }) {}
    std::string Id = NewPlayer();
};

TEST_F(BagTest, SellsEquipmentAndNothingElse) {
    auto reply = Ask<SellBagResponse>("SellItem", SellBagMessage{Id, "WPN02", 2});
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->Profit[CurrencyType::Gold], 300);
    EXPECT_EQ(Held(Id, CurrencyType::Gold), 300);
    EXPECT_EQ(Held(Id, "WPN02"), 1);
    for (int amount : {2, 0, -1}) EXPECT_EQ(Refused("SellItem", SellBagMessage{Id, "WPN02", amount}), 10103) << amount;
    EXPECT_EQ(Refused("SellItem", SellBagMessage{Id, "SHA09001", 1}), 10602);
}

TEST_F(BagTest, FiftyShardsMakeAHero) {
    auto reply = Ask<BaseResponse>("UseItem", UseItemMessage{Id, "SHA09001", 2});
    ASSERT_TRUE(reply && reply->Get<RewardsAttachment>());
    auto& rewards = reply->Get<RewardsAttachment>()->Rewards.Rewards;
    ASSERT_EQ(rewards.size(), 2u);
    auto player = Player(Id);
    EXPECT_EQ(player->Inventory.Items["SHA09001"], 30);
    ASSERT_EQ(player->Heroes.Heroes.size(), 4u);
    EXPECT_EQ(player->Heroes.Heroes[3]->RosterId,
        std::dynamic_pointer_cast<Shared::HeroRewardItem>(rewards[1])->Hero->RosterId);
    EXPECT_EQ(Refused("UseItem", UseItemMessage{Id, "SHA09001", 1}), 10103);
}

TEST_F(BagTest, ChestsAndBoxesHoldWhatTheyPromise) {
    // A purse holds as many minutes of the segment's 2 gold as its information shows.
    EXPECT_TRUE(Ask<BaseResponse>("UseItem", UseItemMessage{Id, "CHG01", 2}));
    EXPECT_EQ(Held(Id, CurrencyType::Gold), 2 * 12 * 60 * 2);
    EXPECT_TRUE(Ask<BaseResponse>("UseItem", UseItemMessage{Id, "CHE01", 1}));
    EXPECT_EQ(Held(Id, "WPN01"), 1);  // the first that may be inside

    Dice = 0.95;
    EXPECT_EQ(Refused("OpenLootbox", OpenLootboxMessage{Id, "LBX01", 11}), 10605);
    auto reply = Ask<BaseResponse>("OpenLootbox", OpenLootboxMessage{Id, "LBX01", 10});
    ASSERT_TRUE(reply && reply->Get<RewardsAttachment>());
    EXPECT_EQ(reply->Get<RewardsAttachment>()->Rewards.Rewards.size(), 1u);
    EXPECT_EQ(Held(Id, "TCK001"), 10);
    EXPECT_EQ(Held(Id, "LBX01"), 10);
}

// They are sold, too: whoever buys one may read what comes out of it, and how often.
TEST_F(BagTest, ChestsTellTheirOdds) {
    Server::Tables tables(SOURCE_DIR "/assets/server");
    for (const auto& item : tables.Items) {
        std::vector<double> odds;
        if (auto box = dynamic_cast<const Shared::ItemLootbox*>(item.get()))
            for (const auto& content : box->Contents) odds.push_back(content.Chance);
        auto chest = dynamic_cast<const Shared::ChestDataModel*>(item.get());
        if (auto pieces = chest ? dynamic_cast<const Shared::EquipmentContent*>(chest->Content.get()) : nullptr)
            for (int32_t rarity : pieces->Rarities)
                odds.push_back(static_cast<double>(tables.EquipmentOf({rarity}).size()) /
                               static_cast<double>(tables.EquipmentOf(pieces->Rarities).size()));
        for (double share : odds)
            EXPECT_NE(item->Description.find("(" + std::to_string(std::lround(share * 100)) + "%)"), std::string::npos)
                << item->Name << " " << share;
    }
}

TEST_F(BagTest, ThreePiecesMakeABetterOne) {
    EXPECT_EQ(Refused("BlacksmithCraft", BlacksmithCraftMessage{Id, "WPN03", 1}), 10103);  // no gold
    EXPECT_TRUE(Ask<BaseResponse>("UseItem", UseItemMessage{Id, "CHG01", 2}));
    auto reply = Ask<BlacksmithCraftResponse>("BlacksmithCraft", BlacksmithCraftMessage{Id, "WPN03", 1});
    ASSERT_TRUE(reply);
    EXPECT_EQ(Held(Id, CurrencyType::Gold), 2 * 12 * 60 * 2 - reply->GoldCost);
    EXPECT_EQ(Held(Id, "WPN02"), 0);
    EXPECT_EQ(Held(Id, "WPN03"), 1);
}

struct HoardTest : ServerTest {
    HoardTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              tables.NewPlayer.Inventory.Items = {
                  {"WPN02", 2'000'000'000}, {"CHE01", 2'000'000'000}, {"CHG01", 2'000'000'000}};
              tables.NewPlayer.Currency.Currencies = {{CurrencyType::Gold, INT32_MAX - 100}};
          }) {}
};

TEST_F(HoardTest, MillionsOfChestsOpenAtOnce) {
    std::string id = NewPlayer();
    EXPECT_TRUE(Ask<BaseResponse>("UseItem", UseItemMessage{id, "CHE01", 2'000'000'000}));
    EXPECT_EQ(Held(id, "WPN01"), 2'000'000'000);
    EXPECT_TRUE(Ask<BaseResponse>("UseItem", UseItemMessage{id, "CHG01", 2'000'000'000}));
    EXPECT_EQ(Held(id, CurrencyType::Gold), INT32_MAX);
}

// Sums beyond what a number holds would turn into debts, or into bargains.
TEST_F(HoardTest, NobodyGrowsPoorOfTooMuch) {
    std::string id = NewPlayer();
    EXPECT_EQ(Refused("BlacksmithCraft", BlacksmithCraftMessage{id, "WPN03", 5'000'000}), 10103);
    EXPECT_EQ(Refused("SellItem", SellBagMessage{id, "WPN02", 100'000'000}), 10602);
    EXPECT_TRUE(Ask<SellBagResponse>("SellItem", SellBagMessage{id, "WPN02", 1}));
    EXPECT_EQ(Held(id, CurrencyType::Gold), INT32_MAX);
}

TEST_F(BagTest, AFirstNameIsFree) {
    for (int premium : {250, 50}) {
        auto reply = Ask<ChangePlayerNameResponse>("ChangePlayerName", ChangePlayerNameMessage{Id, "Wick"});
        ASSERT_TRUE(reply);
        EXPECT_EQ(reply->PlayerData->PlayerInfo.Name, "Wick");
        EXPECT_EQ(Held(Id, CurrencyType::Premium), premium);
    }
    EXPECT_EQ(Refused("ChangePlayerName", ChangePlayerNameMessage{Id, "Flint"}), 10103);
}

}  // namespace

#include "Fixture.h"
#include "data/records/StoreMessages.h"

namespace {

using namespace Shared;

struct StoreTest : ServerTest {
    // Two places: souls at a quarter less, and a piece of equipment.
    StoreTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              auto souls = std::make_shared<CurrencySlotContent>();
              souls->Type = CurrencyType::Soul;
              souls->Amount = 5;
              souls->Price = {CurrencyType::Gold, 10};
              souls->IsDiscounted = true;
              auto weapon = std::make_shared<RandomEquipmentSlotContent>();
              weapon->Amount = 1;
              weapon->RarityRange = {6};
              weapon->Price = {CurrencyType::Premium, 1000};
              tables.Store = {{20, 40}, {0.25f}, {{{{souls}}, {{weapon}}}}};
              tables.NewPlayer.Currency.Currencies = {{CurrencyType::Gold, 100}, {CurrencyType::Premium, 70}};
          }) {}

    std::string Id = NewPlayer();
    std::vector<std::string> Offers() {
        std::vector<std::string> ids;
        auto reply = Ask<GetStoreResponse>("GetStore", GetStoreMessage{Id});
        for (const auto& item : reply->Store->Items) ids.push_back(item->StoreItemId);
        return ids;
    }
    int32_t ResetCost() { return Ask<ResetCostResponse>("ResetCost", ResetCostMessage{Id})->Amount; }
};

TEST_F(StoreTest, SellsEveryOfferOnce) {
    auto offers = Offers();
    ASSERT_EQ(offers.size(), 2u);
    EXPECT_EQ(Refused("BuyStore", BuyStoreMessage{Id, offers[1]}), 10103);  // too dear
    auto reply = Ask<BuyStoreResponse>("BuyStore", BuyStoreMessage{Id, offers[0]});
    ASSERT_TRUE(reply && reply->PlayerStore && reply->Get<PaymentAttachment>() && reply->Get<RewardsAttachment>());
    EXPECT_EQ(reply->PlayerStore->PurchaseList.at(0).StoreItemId, offers[0]);
    EXPECT_EQ(reply->Get<PaymentAttachment>()->Payment.Rewards.at(0)->Amount, -8);  // 7.5, to the even side
    EXPECT_EQ(Held(Id, CurrencyType::Gold), 92);
    EXPECT_EQ(Held(Id, CurrencyType::Soul), 5);
    EXPECT_EQ(Refused("BuyStore", BuyStoreMessage{Id, offers[0]}), 10803);
}

TEST_F(StoreTest, NewGoodsComeEveryDayAndForGems) {
    auto offers = Offers();
    Ask<BuyStoreResponse>("BuyStore", BuyStoreMessage{Id, offers[0]});
    EXPECT_EQ(Offers(), offers);
    EXPECT_EQ(ResetCost(), 20);
    EXPECT_TRUE(Ask<BaseResponse>("ResetStore", ResetStoreMessage{Id}));
    EXPECT_EQ(Held(Id, CurrencyType::Premium), 50);
    EXPECT_EQ(ResetCost(), 40);
    auto newOffers = Offers();
    EXPECT_NE(newOffers, offers);
    EXPECT_TRUE(Player(Id)->Store.PurchaseList.empty());
    EXPECT_EQ(Refused("BuyStore", BuyStoreMessage{Id, offers[1]}), 10802);
    EXPECT_TRUE(Ask<BaseResponse>("ResetStore", ResetStoreMessage{Id}));
    EXPECT_EQ(Refused("ResetStore", ResetStoreMessage{Id}), 10103);

    // Who still sees yesterday's goods may buy them.
    newOffers = Offers();
    Now = Now + TimeSpan::FromDays(1);
    EXPECT_TRUE(Ask<BaseResponse>("BuyStore", BuyStoreMessage{Id, newOffers[0]}));
    EXPECT_NE(Offers(), newOffers);
    EXPECT_EQ(ResetCost(), 20);
}

}  // namespace

#include "Fixture.h"
#include "records/ErrorCodes.h"
#include "records/EventMessages.h"
#include "records/FriendMessages.h"
#include "records/StoreMessages.h"
#include "records/TrialStore.h"
#include "store/premium/Receipts.h"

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
    auto weapon = Ask<GetStoreResponse>("GetStore", GetStoreMessage{Id})->Store->Items[1];
    EXPECT_NE(dynamic_cast<GameItemStoreItem&>(*weapon).ItemId, "");
    EXPECT_EQ(Refused("BuyStore", BuyStoreMessage{Id, offers[1]}), 10103);  // too dear
    auto reply = Ask<BuyStoreResponse>("BuyStore", BuyStoreMessage{Id, offers[0]});
    ASSERT_TRUE(reply && reply->PlayerStore && reply->Get<PaymentAttachment>() && reply->Get<RewardsAttachment>());
    EXPECT_EQ(reply->PlayerStore->PurchaseList.at(0).StoreItemId, offers[0]);
    EXPECT_EQ(reply->Get<PaymentAttachment>()->Payment.Rewards.at(0)->Amount, -8);  // 7.5, to the even side
    EXPECT_EQ(Held(Id, CurrencyType::Gold), 92);
    EXPECT_EQ(Held(Id, CurrencyType::Soul), 5);
    EXPECT_EQ(Refused("BuyStore", BuyStoreMessage{Id, offers[0]}), 10103);
}

TEST_F(StoreTest, NewGoodsComeEveryDayAndForGems) {
    auto offers = Offers();
    Ask<BuyStoreResponse>("BuyStore", BuyStoreMessage{Id, offers[0]});
    EXPECT_EQ(Offers(), offers);
    EXPECT_EQ(ResetCost(), 20);
    auto reply = Ask<ResetStoreResponse>("ResetStore", ResetStoreMessage{Id});
    EXPECT_EQ(PaymentOf(*reply).at(0)->Amount, -20);
    EXPECT_EQ(Held(Id, CurrencyType::Premium), 50);
    EXPECT_EQ(ResetCost(), 40);
    auto newOffers = Offers();
    EXPECT_NE(newOffers, offers);
    EXPECT_TRUE(Player(Id)->Store.PurchaseList.empty());
    EXPECT_EQ(Refused("BuyStore", BuyStoreMessage{Id, offers[0]}), 10103);
    EXPECT_TRUE(Ask<BaseResponse>("ResetStore", ResetStoreMessage{Id}));
    EXPECT_EQ(Refused("ResetStore", ResetStoreMessage{Id}), 10103);

    // Who still sees yesterday's goods may buy them. New ones cost today's price.
    newOffers = Offers();
    Now = Now + TimeSpan::FromDays(1);
    EXPECT_EQ(ResetCost(), 20);
    EXPECT_TRUE(Ask<BaseResponse>("BuyStore", BuyStoreMessage{Id, newOffers[0]}));
    EXPECT_NE(Offers(), newOffers);
    EXPECT_EQ(ResetCost(), 20);
}

// ---- For real money

struct PaidTest : ServerTest {
    using ServerTest::ServerTest;
    std::string Id = NewPlayer();
    // The proof of a payment, as clients send it.
    std::string Pay(const std::string& product) {
        auto reply = Ask<TrialPurchaseResponse>("PurchaseTrialProduct", TrialPurchaseMessage{Id, product});
        return ZVK::GetPurchaseToken(ZVK::ProcessReceipt(reply->Receipt));
    }
    void Buy(const std::string& store, const std::string& item, const std::string& receipt) {
        EXPECT_EQ(Refused("BuyPremiumStore", BuyPremiumMessage{Id, store, item, receipt}), 0) << item;
    }
};

TEST_F(PaidTest, DealsCanBeBoughtAnewWhenThePlayerIsLoaded) {
    Buy("daily", "spark", "free");
    Buy("weekly", "ember", "free");
    auto bought = [&] { return Player(Id)->Store.PurchaseList.size(); };
    EXPECT_EQ(bought(), 2u);
    Now = *DateTime::Parse("2026-05-01T21:00:00Z");  // on a Friday
    EXPECT_EQ(bought(), 1u);
    Now = *DateTime::Parse("2026-05-03T21:00:00Z");
    EXPECT_EQ(bought(), 0u);
    // Who watched an advert as the day ended still gets his second portion, once.
    auto takeSecond = [&] { return Refused("BuyPremiumStore", BuyPremiumMessage{Id, "daily", "spark-again", "free"}); };
    EXPECT_EQ(takeSecond(), 0);
    EXPECT_EQ(takeSecond(), 10816);
    Now = Now + TimeSpan::FromDays(1);
    EXPECT_EQ(takeSecond(), 10816);
}

TEST_F(PaidTest, GiftsAreHeldUntilTheyRunOut) {
    int32_t gold = Held(Id, CurrencyType::Gold);
    Buy("gifts", "GiftMonthly", Pay("giftsmonthly"));
    EXPECT_EQ(Held(Id, CurrencyType::Gold), gold + 5000);  // at once
    EXPECT_EQ(Player(Id)->Store.Point, 5);
    auto held = [&] {
        return Ask<GetSubscriptionResponse>("GetSubscriptions", GetPlayerSubcriptionRequest{Id})
            ->PlayerSubscriptions.size();
    };
    auto claim = [&] { return Refused("SubscriptionClaimDaily", ClaimSubscriptionDailyRewards{Id, "GFT01"}); };
    EXPECT_EQ(claim(), 0);
    EXPECT_EQ(claim(), 10103);
    Now = Now + TimeSpan::FromDays(29);
    EXPECT_EQ(held(), 1u);
    Now = Now + TimeSpan::FromDays(1);
    EXPECT_EQ(held(), 0u);
}

TEST_F(PaidTest, ADeeperChestFillsUntilItsGiftRunsOut) {
    Buy("gifts", "GiftDeluxe", Pay("giftsdeluxe"));
    auto goldAfter = [&](int hours) {
        Now = Now + TimeSpan::FromHours(hours);
        return RewardsOf(*Ask<BaseResponse>("ClaimPassiveIncome", ClaimPassiveIncomeMessage{Id})).at(0)->Amount;
    };
    goldAfter(30 * 24 - 11);
    int32_t eleven = goldAfter(20), eight = goldAfter(20);
    EXPECT_EQ(eleven * 8, eight * 11);
}

// Who plays on his own machine plays by its clock.
TEST_F(PaidTest, AClockThatWasAheadHoldsNothingUp) {
    Buy("gifts", "GiftMonthly", Pay("giftsmonthly"));
    PlayerBorrowHeroRequestMessage borrow{Id, "0580AB7C235317E0", "the-guard-5"};
    EXPECT_EQ(Refused("AcceptFriendRequest", AcceptFriendRequestMessage{Id, borrow.LenderFriendCode}), 0);
    auto takeAll = [&] {
        EXPECT_EQ(Refused("AcceptDailyReward", AcceptDailyRewardMessage{Id}), 0);
        EXPECT_EQ(Refused("ClaimQuest", ClaimQuestMessage{Id, "DAILY", "LOGIN"}), 0);
        EXPECT_EQ(Refused("SubscriptionClaimDaily", ClaimSubscriptionDailyRewards{Id, "GFT01"}), 0);
        Buy("daily", "spark", "free");
        EXPECT_EQ(Refused("PlayerBorrowHero", borrow), 0);
        EXPECT_GT(RewardsOf(*Ask<BaseResponse>("ClaimPassiveIncome", ClaimPassiveIncomeMessage{Id})).at(0)->Amount, 0);
        return Ask<GetStoreResponse>("GetStore", GetStoreMessage{Id})->Store->StoreId;
    };
    DateTime right = std::exchange(Now, Now + TimeSpan::FromDays(20));
    std::string goods = takeAll();
    Now = right;
    Player(Id);
    Now = Now + TimeSpan::FromDays(1);
    EXPECT_NE(takeAll(), goods);
    // One that is behind until it is synchronised brings no second day.
    right = std::exchange(Now, Now - TimeSpan::FromDays(400));
    Player(Id);
    Now = right;
    EXPECT_NE(Refused("AcceptDailyReward", AcceptDailyRewardMessage{Id}), 0);
}

// A client that ended in between gives it when it starts again.
TEST_F(PaidTest, APaymentIsToldUntilItIsConfirmed) {
    std::string token = Pay("giftsmonthly");
    auto open = [&] { return Ask<OpenTrialStoreResponse>("OpenTrialStore", OpenTrialStoreMessage{Id})->Unconfirmed; };
    ASSERT_EQ(open().size(), 1u);
    EXPECT_EQ(ZVK::GetPurchaseToken(ZVK::ProcessReceipt(open()[0].Receipt)), token);
    EXPECT_EQ(Refused("ConfirmTrialPurchase", TrialPurchaseMessage{Id, "giftsmonthly"}), 0);
    EXPECT_TRUE(open().empty());
}

TEST_F(PaidTest, ASkinComesWithTheStateOfTheStore) {
    EXPECT_EQ(Refused("BuySkinItem", BuySkinItemMessage{Id, "pyra", "unpaid"}), ZVK::ErrorCodes::ReceiptUsed);
    auto reply = Ask<BuySkinItemResponse>("BuySkinItem", BuySkinItemMessage{Id, "pyra", Pay("skinpyra")});
    ASSERT_TRUE(reply);
    EXPECT_TRUE(reply->PlayerStore);
    EXPECT_EQ(Held(Id, "SKN0461"), 1);
}

TEST_F(PaidTest, EachMonthHasSkinsOfItsOwn) {
    auto onSale = [&] {
        auto reply = Ask<GetSkinItemResponse>("GetSkinItem", GetPlayerMessage{Id});
        std::set<std::string> skins;
        for (const auto& skin : reply->SkinStores) skins.insert(skin->SkinStoreItemId);
        return skins;
    };
    auto sold = onSale();
    EXPECT_EQ(sold.size(), 3u);
    std::string receipt = Pay("skin" + *sold.begin());
    Now = *DateTime::Parse("2026-05-31T20:59:00Z");
    EXPECT_EQ(onSale(), sold);
    Now = Now + TimeSpan::FromMinutes(1);
    for (const std::string& skin : onSale()) EXPECT_FALSE(sold.contains(skin)) << skin;
    EXPECT_TRUE(Ask<BuySkinItemResponse>("BuySkinItem", BuySkinItemMessage{Id, *sold.begin(), receipt}));
}

struct EventDealTest : PaidTest {
    EventDealTest()
        : PaidTest([](Server::Tables& tables) {
              AddHeroes(tables);
              std::erase_if(tables.Events, [](const auto& event) { return event->EventId == "harbour-lights"; });
          }) {}
};

TEST_F(EventDealTest, WhatWasPaidComesAfterTheEventToo) {
    std::string receipt = Pay("harbourbasket");
    EXPECT_EQ(Refused("CanPurchaseEventStoreDeal",
                  CanPurchaseEventStoreDealMessage{Id, "harbour", "basket", "harbour-lights"}),
        10941);
    ConfirmDealPurchaseFromEventStore confirm{Id, "harbour", "basket", "harbour-lights", receipt};
    EXPECT_EQ(Refused("ConfirmPurchaseEventStoreDeal", confirm), 0);
    auto inbox = Ask<GetMailResponse>("GetMail", GetMailMessage{Id})->PlayerMail;
    for (const auto& mail : inbox->Mails)  // reading them leaves what is inside
        EXPECT_EQ(Refused("ConfirmMail", ConfirmMailMessage{Id, mail->MailId}), 0);
    for (int refusal : {0, 10911})
        EXPECT_EQ(
            Refused("CollectEventDealPurchaseMail", CollectEventDealMailMessage{Id, "harbour", "basket"}), refusal);
    EXPECT_EQ(Held(Id, "LGT01"), 40);
}

struct ReturningStoreTest : ServerTest {
    ReturningStoreTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              tables.NewPlayer.Inventory.Items["CLP01"] = 1000;
          }) {}
};

TEST_F(ReturningStoreTest, IsFullAgainWhenItsEventComesBack) {
    PurchaseItemFromEventStore last{NewPlayer(), "ringers", "tocsin", "drowned-bellworks", 1};
    auto buy = [&](const char* day) {
        Now = *DateTime::Parse(day + std::string("T12:00:00Z"));
        return Refused("PurchaseEventStoreItem", last);
    };
    EXPECT_EQ(buy("2026-05-04"), 0);  // a Monday
    EXPECT_EQ(buy("2026-05-06"), 10103);
    EXPECT_EQ(buy("2026-05-07"), 10941);
    EXPECT_EQ(buy("2026-05-12"), 0);
}

// ---- Special offers

struct SpecialOfferTest : PaidTest {
    static inline Server::Tables* Content = nullptr;
    SpecialOfferTest()
        : PaidTest([](Server::Tables& tables) {
              AddHeroes(tables);
              Content = &tables;
          }) {}

    void Begin(int chapter, int segment, int level = 1) {
        auto& campaign = Content->NewPlayer.Campaign;
        campaign.CurrentChapter = std::to_string(campaign.ChapterId = chapter);
        campaign.CurrentSegment = std::to_string(campaign.SegmentId = segment);
        Content->NewPlayer.Level = level;
        Id = NewPlayer();
    }
    std::string Offered() {
        std::string ids;
        auto reply = Ask<GetPlayerResponse>("GetPlayer", GetPlayerMessage{Id});
        for (const auto& offered : reply->Get<SpecialOffersAttachment>()->SpecialOffers)
            ids += offered->SpecialOfferId + " ";
        return ids;
    }
    int64_t BuyOffer(const std::string& offer, const std::string& receipt) {
        return Refused("BuySpecialOffer", BuySpecialOfferMessage{Id, offer, receipt});
    }
};

TEST_F(SpecialOfferTest, EachOccasionBringsItsOwn) {
    struct Case {
        int Chapter, Segment, Level;
        const char *Day, *Offered;
    };
    for (const Case& c : {Case{1, 3, 9, "2026-05-04", ""}, {1, 4, 1, "2026-05-04", "SPOG0010 SPOG0011 "},
             {2, 1, 25, "2026-05-08", "SPOG0010 SPOG0011 SPOC0001 SPOL0001 "},
             {2, 2, 1, "2026-05-09", "SPOG0010 SPOG0011 SPOC0001 SPOW0011 SPOW0012 SPOW0013 "},
             {3, 2, 1, "2027-02-01", "SPOG0010 SPOG0011 SPOC0001 SPOS0011 SPOS0012 SPOS0013 "}}) {
        Now = *DateTime::Parse(std::string(c.Day) + "T12:00:00Z");
        Begin(c.Chapter, c.Segment, c.Level);
        EXPECT_EQ(Offered(), c.Offered) << c.Chapter << "-" << c.Segment;
    }
}

TEST_F(SpecialOfferTest, NobodyIsOfferedASkinThatHeHas) {
    Now = *DateTime::Parse("2027-02-01T12:00:00Z");
    Content->NewPlayer.Inventory.Items["SKN0691"] = 1;
    Begin(3, 2);
    EXPECT_EQ(Offered(), "SPOG0010 SPOG0011 SPOC0001 SPOS0011 SPOS0013 ");
}

TEST_F(SpecialOfferTest, OneThatWasBoughtOrIsOverDoesNotComeAgain) {
    Now = *DateTime::Parse("2026-05-04T12:00:00Z");  // a Monday
    Begin(2, 6);
    EXPECT_EQ(Offered(), "SPOG0010 SPOG0011 SPOC0001 ");
    std::string late = Pay("offerprovisions");
    EXPECT_EQ(BuyOffer("SPOG0010", "unpaid"), ZVK::ErrorCodes::ReceiptUsed);
    std::string receipt = Pay("offerwelcome");
    int32_t gems = Held(Id, CurrencyType::Premium);
    EXPECT_EQ(BuyOffer("SPOG0010", receipt), 0);
    EXPECT_EQ(BuyOffer("SPOG0010", receipt), ZVK::ErrorCodes::ReceiptUsed);
    EXPECT_EQ(Held(Id, CurrencyType::Premium), gems + 300);
    EXPECT_EQ(Player(Id)->Store.Point, 1);
    EXPECT_EQ(Refused("CouldBuySpecialOffer", CouldBuySpecialOfferMessage{Id, "SPOG0010"}), 10103);
    EXPECT_EQ(Refused("CouldBuySpecialOffer", CouldBuySpecialOfferMessage{Id, "SPOC0001"}), 0);
    EXPECT_EQ(Offered(), "SPOG0011 SPOC0001 SPOP0001 ");  // for those who bought one
    Now = Now + TimeSpan::FromDays(1);
    EXPECT_EQ(Offered(), "SPOG0011 SPOP0001 ");
    EXPECT_EQ(BuyOffer("SPOC0001", late), 0);  // what was paid is given in any case
    Now = *DateTime::Parse("2026-05-08T12:00:00Z");
    EXPECT_EQ(Offered(), "SPOW0011 SPOW0012 SPOW0013 ");
    EXPECT_EQ(BuyOffer("SPOW0012", Pay("offerferryman")), 0);
    EXPECT_EQ(Offered(), "SPOW0011 SPOW0013 ");
    Now = *DateTime::Parse("2026-05-16T12:00:00Z");  // the next weekend
    EXPECT_EQ(Offered(), "SPOW0011 SPOW0012 SPOW0013 ");
}

}  // namespace

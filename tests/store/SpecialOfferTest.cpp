#include "../items/ItemWorld.h"
#include "data/player/PlayerOffers.h"
#include "engine/widgets/Button.h"
#include "integrations/NotificationManager.h"
#include "store/offers/OfferSignals.h"
#include "store/offers/SpecialOfferManager.h"
#include "store/premium/PremiumStoreManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// A player who has come that far in the campaign, on a Wednesday.
struct SpecialOfferTest : ItemWorld {
    static inline Server::Tables* Offered = nullptr;  // by the server
    explicit SpecialOfferTest(const char* chapter = "1", const char* segment = "4", bool isConfigured = true)
        : ItemWorld({}, {}, [=](Server::Tables& tables) {
              Offered = &tables;
              tables.GoTo(chapter, segment);
              if (!isConfigured) tables.Settings.RemoteConfig = {};
          }) {}

    void Arrive() {
        Get<SpecialOfferManager>().IsHeldBack = false;
        Visit(MainTabScreen::Campaign);
        ASSERT_TRUE(Hand.WaitUntil([this] { return Get<PremiumStoreManager>().Ready(); }));
    }
    void Advance(TimeSpan span) {
        ServerTime = ServerTime + span;
        static_cast<ManualClock&>(Get<Clock>()).Advance(span);
    }
    void Pass(TimeSpan span) {
        Advance(span);
        bool isLoaded = false;  // whoever is loaded anew hears nothing of a new day
        Data().ReloadData(Data().PlayerId(), {&Data(), [&] { isLoaded = true; }});
        ASSERT_TRUE(Hand.WaitUntil([&] { return isLoaded; }));
        Hand.Wait(1.5);
    }
    bool IsOpen() { return Hand.Find("SpecialOffer/Panel") != nullptr; }
    bool CanBuy(const char* button) { return Hand.Find(button)->Get<Button>()->IsInteractable(); }
    void Answer(const char* button) {
        EXPECT_TRUE(Hand.WaitFor(button)) << button;
        Hand.Wait(0.3);
        EXPECT_TRUE(Hand.Tap(button)) << button;
        Hand.Wait(0.5);
    }
    void Buy(const char* button) {
        Answer(button);
        for (const char* next :
            {"Question/Panel/Buttons/Yes", "Notice/Panel/Buttons/Yes", "Reward/Panel/Buttons/Collect"})
            Answer(next);
    }
};

TEST_F(SpecialOfferTest, OneOpensByItselfAndIsGoneOnceItWasBought) {
    Arrive();
    ASSERT_TRUE(Hand.WaitFor("SpecialOffer/Panel/Buy"));
    EXPECT_EQ(Shown("SpecialOffer/Panel/Buy/Label"), "USD 0.99");
    EXPECT_EQ(Shown("SpecialOffer/Panel/Before/Value"), "USD 5.00");
    EXPECT_EQ(Shown("SpecialOffer/Panel/Timer/Time"), "2 d 23 h left");
    EXPECT_TRUE(Hand.Find("Offers/All") && !Hand.Find("Offers/Special"));  // one way is enough to a single one
    TakeTold();
    const auto& pending = Get<QXT::DesktopNotifications>().Pending;
    constexpr int reminder = 1303;
    EXPECT_TRUE(pending.contains(reminder));

    Answer("SpecialOffer/Panel/Buy");
    EXPECT_FALSE(CanBuy("SpecialOffer/Panel/Buy"));
    Answer("Question/Panel/Buttons/No");  // thinks better of it
    EXPECT_TRUE(CanBuy("SpecialOffer/Panel/Buy"));
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);  // which doesn't mean that it isn't for sale
    Answer("SpecialOffer/Panel/Buy");
    Answer("Notice/Panel/Buttons/Yes");
    Buy("SpecialOffer/Panel/Buy");
    EXPECT_EQ(
        TakeTold(), (Lines{"popup.trial_purchase", "popup.not_done", "popup.trial_purchase", "popup.deals_complete"}));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Premium), 300);
    EXPECT_FALSE(IsOpen());
    EXPECT_FALSE(Hand.Find("Offers/All") || Hand.Find("Offers/Special"));
    EXPECT_FALSE(pending.contains(reminder));
    Pass(TimeSpan::FromDays(1));
    EXPECT_FALSE(IsOpen());
}

TEST_F(SpecialOfferTest, ItWaitsForAGoodMomentAndComesOnceADay) {
    Get<SignalManager>().Fire(ShowPopupSignal("popup.deals_complete"));
    Arrive();
    // One that can't open doesn't hold up what waits behind it.
    Get<SignalManager>().Fire(DisplaySpecialOfferPopup(Get<PremiumStoreManager>().SpecialOffers().at(0), false));
    Hand.Wait(2);
    EXPECT_FALSE(IsOpen());
    Answer("Notice/Panel/Buttons/Yes");
    ASSERT_TRUE(Hand.WaitFor("SpecialOffer/Panel"));
    Answer("SpecialOffer/Panel/Close");
    Pass(TimeSpan::FromHours(2));
    EXPECT_FALSE(IsOpen());
    Answer("Offers/All");  // but who wants to sees it again
    EXPECT_TRUE(Hand.Find("LimitedDeals/Scroll/Content/Deal"));
    Answer("LimitedDeals/Back");
    for (int day : {1, 2}) {
        Pass(TimeSpan::FromHours(23));
        EXPECT_TRUE(IsOpen()) << day;
        Answer("SpecialOffer/Panel/Close");
    }
    Answer("Offers/All");
    ASSERT_TRUE(Hand.WaitFor("LimitedDeals/Scroll"));
    EXPECT_FALSE(Hand.Find("Offers/All/Badge"));
    Pass(TimeSpan::FromHours(25));  // the last one ends, and its list with it
    EXPECT_FALSE(Hand.Find("LimitedDeals/Scroll") || Hand.Find("Offers/All") || IsOpen());
}

TEST_F(SpecialOfferTest, ASkinInItIsNotBoughtTwiceByMistake) {
    auto skin = std::make_shared<GameItemRewardItem>("SKN0691", 1);
    Get<PremiumStoreManager>().SpecialOffers().at(0)->Reward.Rewards.push_back(skin);
    Data().AddRewards({skin});
    Arrive();
    Answer("SpecialOffer/Panel/Buy");
    EXPECT_TRUE(Hand.WaitUntil([&] { return Told == Lines{"popup.skin_buy_again"}; }));
    Answer("Question/Panel/Buttons/No");
    EXPECT_TRUE(CanBuy("SpecialOffer/Panel/Buy"));
}

struct UnconfiguredOfferTest : SpecialOfferTest {
    UnconfiguredOfferTest() : SpecialOfferTest("1", "4", false) {}
};

TEST_F(UnconfiguredOfferTest, NobodyIsWelcomedTwice) {
    Arrive();
    ASSERT_TRUE(Hand.WaitFor("SpecialOffer/Panel"));
    EXPECT_EQ(Get<PlayerOffers>().Offered().size(), 1u);
}

struct UnsoldOfferTest : SpecialOfferTest {
    void SetUp() override {
        std::erase_if(Offered->Products, [](const auto& product) { return product.ProductId == "offerwelcome"; });
        SpecialOfferTest::SetUp();
    }
};

TEST_F(UnsoldOfferTest, WhatThePlatformDoesntSellIsntOffered) {
    Arrive();
    ASSERT_FALSE(Get<PlayerOffers>().Offered().empty());
    Hand.Wait(2);
    EXPECT_FALSE(IsOpen() || Hand.Find("Offers/All") || Hand.Find("Offers/Special"));
}

struct OfferGroupTest : SpecialOfferTest {
    OfferGroupTest() : SpecialOfferTest("2", "2") {}
    void SetUp() override {
        Advance(TimeSpan::FromDays(2));  // to a Friday
        SpecialOfferTest::SetUp();
    }
};

TEST_F(OfferGroupTest, ClosesAfterTheLastOfItsDeals) {
    Arrive();
    Answer("SpecialOffer/Panel/Close");
    Answer("Offers/Special");                     // opens it again
    for (int single = 0; single < 2; ++single) {  // the welcome and the provisions come first
        Answer("SpecialOffer/Panel/Close");
        Pass(TimeSpan::FromHours(2));
    }
    ASSERT_TRUE(Hand.WaitFor("OfferGroup/Panel"));
    EXPECT_EQ(Shown("OfferGroup/Panel/Second/Name"), "Ferryman's Purse");
    EXPECT_TRUE(Hand.Find("OfferGroup/Panel/Valued"));
    for (const char* deal : {"Panel/Main", "Panel/Second"}) {
        Buy((std::string(deal) + "/Buy").c_str());
        EXPECT_TRUE(Hand.Find(std::string(deal) + "/SoldOut") && Hand.Find("OfferGroup/Panel")) << deal;
        EXPECT_FALSE(Hand.Find(std::string(deal) + "/Buy")) << deal;
    }
    Buy("Panel/Third/Buy");
    EXPECT_FALSE(Hand.Find("OfferGroup/Panel"));
    EXPECT_EQ(Get<PlayerOffers>().GetSpecialOfferOffered("SPOW0011"), nullptr);
}

}  // namespace ZVK

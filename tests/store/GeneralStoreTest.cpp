#include "../items/ItemWorld.h"
#include "data/requests/StoreRequests.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LongList.h"
#include "foundation/ActivitySignals.h"
#include "store/general/GeneralStoreMenuUiHandler.h"
#include "store/general/StorePopups.h"

namespace ZVK {

using namespace Shared;

// A new player in a store that sells souls, shards and a weapon.
struct GeneralStoreTest : ItemWorld {
    int Fetches = 0, Successes = 0;

    static void FillStore(Server::Tables& tables) {
        auto souls = std::make_shared<CurrencySlotContent>();
        souls->Type = CurrencyType::Soul;
        souls->Amount = 5;
        souls->Price = {CurrencyType::Gold, 5};
        souls->IsDiscounted = true;
        auto shards = std::make_shared<ItemSlotContent>();
        shards->ItemId = "SHA0046";
        shards->Amount = 3;
        shards->Price = {CurrencyType::Gold, 1500};
        auto weapon = std::make_shared<ItemSlotContent>();
        weapon->ItemId = "WPN03";
        weapon->Amount = 1;
        weapon->Price = {CurrencyType::Gold, 1000};
        auto& campaign = tables.NewPlayer.Campaign;
        campaign.CurrentChapter = "2";
        campaign.CurrentSegment = "11";  // where it opens
        campaign.ChapterId = 2;
        campaign.SegmentId = 11;
        tables.Store = {{20}, {0.5f}, {{{{souls}}, {{shards}}, {{weapon}}}}};
    }
    GeneralStoreTest() : ItemWorld({}, {{CurrencyType::Gold, 1002}, {CurrencyType::Premium, 30}}, FillStore) {}

    void SetUp() override {
        ItemWorld::SetUp();
        auto& signals = Get<SignalManager>();
        signals.Subscribe<GeneralStorePurchaseSuccessSignal>(&signals, [this] { ++Successes; });
        Visit(MainTabScreen::City);
    }
    GeneralStoreMenuUiHandler& Store() { return *Get<Scenes>().Active()->GetAll<GeneralStoreMenuUiHandler>().at(0); }
    ManualClock& Watch() { return static_cast<ManualClock&>(Get<Clock>()); }
    bool Open() {
        return Hand.Tap("Entries/Store") && Hand.WaitFor("Scroll/Offers") &&
               Hand.WaitUntil([&] { return Cells("Scroll/Offers").size() == 3; });
    }
    int Asked(const char* endpoint) { return Game.Requests(endpoint); }
    bool Buy(size_t place, const char* button) {
        Hand.Wait(0.3);
        Hand.TapAt(Cells("Scroll/Offers").at(place)->ScreenArea().Center());
        return Hand.Tap(button);
    }
    std::string On(size_t place, std::string_view text) {
        SceneObject* part = Cells("Scroll/Offers").at(place)->Find(text);
        return part->IsActiveInHierarchy() ? part->Get<Text>()->Value() : "";
    }
};

TEST_F(GeneralStoreTest, SellsEachOfferOnce) {
    EXPECT_TRUE(Store().GetNotification());
    ASSERT_TRUE(Open());
    EXPECT_FALSE(Store().GetNotification());
    EXPECT_EQ(On(0, "Name"), "Souls");
    EXPECT_EQ(On(0, "Price/Amount"), "2");  // half of five, to the even side
    EXPECT_EQ(On(0, "Discount/Rate"), "50%");
    EXPECT_EQ(On(1, "Discount/Rate"), "");

    ASSERT_TRUE(Buy(0, "StoreItem/Panel/Buy"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Soul), 5);
    EXPECT_EQ(On(0, "Price/Amount"), "");
    EXPECT_FALSE(Cells("Scroll/Offers").at(0)->Get<Button>()->IsInteractable());

    // All the gold that is left, and nothing for the shards.
    ASSERT_TRUE(Buy(2, "StoreEquipment/Panel/Buy"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(Data().GetItemCount("WPN03"), 1);
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), 0);
    EXPECT_EQ(Shown("Store/Purses/Gold/Value"), "0");
    EXPECT_EQ(Successes, 1);
    int bought = Asked("BuyStore");
    ASSERT_TRUE(Buy(1, "StoreItem/Panel/Buy"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return !Told.empty(); }));
    EXPECT_EQ(TakeTold(), Lines{"popup.insufficient_resource_unclaimed"});
    EXPECT_EQ(Asked("BuyStore"), bought);
}

TEST_F(GeneralStoreTest, UnpacksNewGoodsForGems) {
    ASSERT_TRUE(Open());
    ASSERT_TRUE(Buy(0, "StoreItem/Panel/Buy"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    ASSERT_TRUE(Hand.Tap("Store/Reset/Button"));
    ASSERT_TRUE(Hand.Tap("SpendingNotice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return On(0, "Price/Amount") == "2"; }));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Premium), 10);

    // Once more is too dear.
    TakeTold();
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Store/Reset/Button"));
    ASSERT_TRUE(Hand.Tap("SpendingNotice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Told.size() == 2; }));
    EXPECT_EQ(TakeTold().back(), "popup.insufficient_resource_unclaimed");
    EXPECT_EQ(Asked("ResetStore"), 1);
}

TEST_F(GeneralStoreTest, LeadsBackToAHeroWhoLacksExperience) {
    Visit(MainTabScreen::ZiviList);
    ASSERT_TRUE(Hand.Tap("Cards/Card"));
    ASSERT_TRUE(Hand.Tap("Paper/LevelUp"));
    std::string name = Shown("Head/Name");
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Store/Back"));
    ASSERT_TRUE(Hand.WaitFor("HeroDetail/Paper"));
    EXPECT_EQ(Shown("Head/Name"), name);
    Hand.Wait(0.5);

    // Whoever comes from the city goes back there.
    ASSERT_TRUE(Hand.Tap("HeroDetail/Back"));
    ASSERT_TRUE(Hand.Tap("Footer/Tabs/City"));
    ASSERT_TRUE(Open());
    ASSERT_TRUE(Hand.Tap("Store/Back"));
    EXPECT_TRUE(Hand.WaitFor("City/Entries"));
}

TEST_F(GeneralStoreTest, WhatIsGoneCostsNothing) {
    ASSERT_TRUE(Open());
    bool isReset = false;  // on another device
    Get<StoreRequestManager>().Reset({Data().PlayerId()}, {&Get<SignalManager>(), [&](auto) { isReset = true; }});
    ASSERT_TRUE(Hand.WaitUntil([&] { return isReset; }));
    int fetches = Asked("GetStore");
    ASSERT_TRUE(Buy(0, "StoreItem/Panel/Buy"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return !Told.empty(); }));
    EXPECT_EQ(TakeTold(), Lines{"popup.general_store_buy_failed"});
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), 1002);
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(
        Hand.WaitUntil([&] { return Asked("GetStore") > fetches && !Get<StoreRequestManager>().Get.IsRequesting(); }));
    ASSERT_TRUE(Buy(0, "StoreItem/Panel/Buy"));  // what is there instead
    EXPECT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
}

TEST_F(GeneralStoreTest, OldGoodsStayWhenThereAreNoNewOnes) {
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Entries/Store"));
    ASSERT_TRUE(Hand.WaitFor("Notice/Panel/Buttons/Yes"));
    Game.SetMood(Server::Mood::Fine);
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitFor("City/Entries"));  // nobody stays among empty shelves
    Hand.Wait(0.5);
    TakeTold();
    ASSERT_TRUE(Open());
    Game.SetMood(Server::Mood::Refusing);
    Store().DisplayStore(true);
    ASSERT_TRUE(Hand.WaitUntil([&] { return std::ranges::count(Told, "popup.general_store_get_failed") > 0; }));
    Game.SetMood(Server::Mood::Fine);
    Hand.Find("Scroll/Offers")->Get<LongList>()->Refill();
    Hand.Wait(0.5);
    EXPECT_EQ(Cells("Scroll/Offers").size(), 3u);
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("City/Entries"));
    Hand.Wait(0.5);
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Open());  // also for who comes back
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("City/Entries"));
    Hand.Wait(0.5);
    int fetches = Asked("GetStore");
    ASSERT_TRUE(Open());
    EXPECT_TRUE(Hand.WaitUntil([&] { return Asked("GetStore") == fetches + 1; }));

    Game.SetMood(Server::Mood::Refusing);
    TakeTold();
    ASSERT_TRUE(Hand.Tap("Store/Reset/Button"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return !Told.empty(); }));
    EXPECT_EQ(TakeTold(), Lines{"popup.not_done"});
}

TEST_F(GeneralStoreTest, WhoIsDecidingAsTheDayEndsGetsWhatHeSees) {
    ASSERT_TRUE(Open());
    Later(TimeSpan::FromHours(8.98));
    Hand.TapAt(Cells("Scroll/Offers").at(0)->ScreenArea().Center());
    ASSERT_TRUE(Hand.WaitFor("StoreItem/Panel/Buy"));
    int loads = Asked("GetPlayer"), fetches = Asked("GetStore");
    Later(TimeSpan::FromMinutes(2));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Asked("GetPlayer") > loads; }));
    Hand.Wait(1);
    ASSERT_TRUE(Hand.Tap("StoreItem/Panel/Buy"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Soul), 5);
    EXPECT_EQ(TakeTold(), Lines{});
    EXPECT_TRUE(Hand.WaitUntil([&] { return Asked("GetStore") > fetches && On(0, "Price/Amount") == "2"; }));
}

// The device's clock is ten minutes fast, so that the server is asked too early at first.
TEST_F(GeneralStoreTest, TheGoodsAndTheBadgeChangeWithTheGamesDay) {
    Watch().Offset = TimeSpan::FromHours(-9);  // wherever the player is
    ASSERT_TRUE(Open());
    EXPECT_FALSE(Store().GetNotification());
    ASSERT_TRUE(Buy(0, "StoreItem/Panel/Buy"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Later(TimeSpan::FromHours(8.9));
    int asked = Asked("GetStore");
    Watch().Advance(TimeSpan::FromMinutes(10));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Asked("GetStore") > asked; }));
    Hand.Wait(0.5);
    EXPECT_EQ(Shown("Reset/Time/Text").substr(0, 17), "New goods in 00:0");
    EXPECT_EQ(On(0, "Price/Amount"), "");

    Later(TimeSpan::FromMinutes(7));
    EXPECT_TRUE(Store().GetNotification());
    EXPECT_TRUE(Hand.WaitUntil([&] { return On(0, "Price/Amount") == "2"; }));
    EXPECT_EQ(Shown("Reset/Time/Text").substr(0, 15), "New goods in 23");
    EXPECT_FALSE(Store().GetNotification());
}

}  // namespace ZVK

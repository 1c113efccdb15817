#include "../items/ItemWorld.h"
#include "data/requests/TrialStoreRequests.h"
#include "engine/Screen.h"
#include "engine/Settings.h"
#include "engine/widgets/Button.h"
#include "shell/hub/HubFeatures.h"
#include "store/gifts/SubscriptionDataManager.h"
#include "store/premium/PremiumShopMenuUiHandler.h"
#include "store/premium/PremiumStoreManager.h"

namespace ZVK {

using namespace Shared;

struct PremiumStoreTest : ItemWorld {
    PremiumStoreTest()
        : ItemWorld({}, {{CurrencyType::Gold, 1000}},
                    [](Server::Tables& tables) { tables.NewPlayer.Campaign.CurrentChapter = "1"; }) {}
    void SetUp() override {
        ItemWorld::SetUp();
        Visit(MainTabScreen::Campaign);
        ASSERT_TRUE(Hand.WaitUntil([this] { return Store().Ready(); }));
    }
    PremiumStoreManager& Store() { return Get<PremiumStoreManager>(); }
    void Open(ShopShelf shelf) {
        Get<Scenes>().Active()->GetAll<PremiumShopMenuUiHandler>().at(0)->OpenShop(shelf);
        Hand.Wait(0.5);
    }
    SceneObject* Deal(const std::string& name) {
        for (SceneObject* row : Cells("Shop/Scroll/Content"))
            if (row->Find("Content/Name")->Get<Text>()->Value() == name) return row;
        return nullptr;
    }
    bool Buy(const std::string& name) {
        Hand.Wait(0.5);
        // Something on its way may still lie over it.
        SceneObject* button = nullptr;
        auto isFree = [&] {
            SceneObject* row = Deal(name);
            button = row ? row->Find("Content/Buy") : nullptr;
            const SceneObject* hit = button ? Get<Screen>().HitAt(button->ScreenArea().Center()) : nullptr;
            return hit && (hit->IsBelow(*button) || button->IsBelow(*hit));
        };
        if (!Hand.WaitUntil(isFree)) return false;
        Hand.TapAt(button->ScreenArea().Center());
        return true;
    }
    // Agrees to everything that is asked, and takes what comes.
    void Agree() {
        for (const char* button :
             {"Question/Panel/Buttons/Yes", "Notice/Panel/Buttons/Yes", "Reward/Panel/Buttons/Collect"}) {
            EXPECT_TRUE(Hand.WaitFor(button)) << button;
            Hand.Wait(0.3);
            EXPECT_TRUE(Hand.Tap(button));
        }
        Hand.Wait(0.3);
    }
    int Gems() { return Data().GetCurrency(CurrencyType::Premium); }
};

TEST_F(PremiumStoreTest, WhatWasPaidIsGivenOnce) {
    Open(ShopShelf::Diamond);
    ASSERT_TRUE(Buy("Welcome gems"));
    Agree();
    EXPECT_EQ(Gems(), 200);
    EXPECT_EQ(Data().Player().Store.Point, 1);
    EXPECT_EQ(TakeTold(), (Lines{"popup.trial_purchase", "popup.deals_complete"}));
    EXPECT_FALSE(Store().IncompletePurchaseExists());
    EXPECT_FALSE(Deal("Welcome gems"));  // once in a life

    // Who thinks better of it pays nothing, and may try again.
    ASSERT_TRUE(Buy("A handful of gems"));
    ASSERT_TRUE(Hand.WaitFor("Question/Panel/Buttons/No"));
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/No", 0.5));
    EXPECT_TRUE(Hand.WaitUntil([&] { return !Hand.Find("Shop/Block"); }));
    EXPECT_EQ(Gems(), 200);
    // Goods that arrive anew under the finger swallow a tap.
    for (int tries = 0; tries < 3 && !Hand.Find("Question/Panel/Buttons/Yes"); ++tries) {
        ASSERT_TRUE(Buy("A handful of gems"));
        Hand.WaitFor("Question/Panel/Buttons/Yes", 2);
    }
    Agree();
    EXPECT_EQ(Gems(), 300);
}

TEST_F(PremiumStoreTest, FreeDealsHaveABadgeAndALimit) {
    Open(ShopShelf::Daily);
    auto& shop = *Get<Scenes>().Active()->GetAll<PremiumShopMenuUiHandler>().at(0);
    EXPECT_EQ(shop.CountFree(), 2);
    EXPECT_EQ(Shown("Shelves/Daily/Badge/Number"), "1");
    ASSERT_TRUE(Buy("Today's spark"));
    ASSERT_TRUE(Hand.WaitFor("Notice/Panel/Buttons/Yes"));
    Hand.Tap("Notice/Panel/Buttons/Yes", 0.5);
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect", 0.5));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), 6000);
    EXPECT_EQ(shop.CountFree(), 1);
    EXPECT_FALSE(Deal("Today's spark")->Find("Content/Buy")->IsActive());
}

TEST_F(PremiumStoreTest, APurchaseThatWasInterruptedIsRestored) {
    // Paid, and then the game ended: the receipt is all that is left.
    std::string receipt;
    Get<TrialStoreRequestManager>().Purchase({Data().PlayerId(), "gems1"},
                                             {&Store(), [&](auto reply) { receipt = reply->Receipt; }});
    ASSERT_TRUE(Hand.WaitUntil([&] { return !receipt.empty(); }));
    Get<ReceiptCache>().SaveReceipt({"diamonds", ProcessReceipt(receipt), "gems1", "gems1", false});
    Open(ShopShelf::Diamond);
    ASSERT_TRUE(Buy("A handful of gems"));
    EXPECT_EQ(TakeTold(), Lines{"popup.deals_dia_incomplete_purchase"});
    Hand.Tap("Notice/Panel/Buttons/Yes", 0.5);

    Store().RestorePurchases();
    ASSERT_TRUE(Hand.WaitUntil([&] { return Gems() == 100; }));
    EXPECT_FALSE(Store().IncompletePurchaseExists());
    TakeTold();
    Store().RestorePurchases();
    Get<ReceiptCache>().SaveReceipt({"diamonds", ProcessReceipt(receipt), "gems1", "gems1", false});
    Store().RestorePurchases();
    ASSERT_TRUE(Hand.WaitUntil([&] { return Told.size() == 2; }));
    EXPECT_EQ(TakeTold(), (Lines{"popup.deals_restore_empty", "popup.restore_purchase_complete"}));
    EXPECT_EQ(Gems(), 100);
}

TEST_F(PremiumStoreTest, AGiftBringsSomethingEveryDay) {
    auto& gifts = Get<SubscriptionDataManager>();
    std::vector<std::string> kinds;
    Get<SignalManager>().Subscribe<PlayerGiftsUpdateSignal>(
        &gifts, [&](const PlayerGiftsUpdateSignal& signal) { kinds.push_back(signal.ActiveSubs); }, Retroactive);
    EXPECT_EQ(gifts.GetBenefitTime("giftdeluxe"), -1);
    gifts.PurchaseSubscribe(gifts.GetGiftsSubscriptionItem("giftdeluxe"));
    Agree();
    // The main menu asks for them again by itself.
    ASSERT_TRUE(Hand.WaitUntil([&] { return gifts.IsHasBenefit(); }));
    EXPECT_EQ(kinds, (Lines{"None", "Deluxe"}));
    EXPECT_EQ(gifts.GetBenefitTime("GiftDeluxe"), 29);
    EXPECT_EQ(Gems(), 300);

    gifts.ClaimDaySubscription("GFT02");
    ASSERT_TRUE(Hand.WaitUntil([&] { return Gems() == 370; }));
    EXPECT_TRUE(Hand.WaitUntil([&] { return gifts.IsTodayGiftsClaimed(gifts.GetPlayerSubscription("gft02").get()); }));
}

// ---- Rules

TEST(PremiumStore, ReceiptsAreReadAndKeptWhole) {
    std::string receipt =
        R"({"Store":"S","TransactionID":"old","Payload":"{\"json\":\"{\\\"orderId\\\":\\\"X\\\",\\\"purchaseToken\\\":\\\"T\\\"}\"}","More":[1]})";
    std::string processed = ProcessReceipt(receipt);
    EXPECT_EQ(GetTransactionId(processed) + GetPurchaseToken(processed) + GetStore(processed), "XTS");
    EXPECT_NE(processed.find(R"("More":[1])"), std::string::npos);
    for (const char* strange : {"0b0e3b1c-free", R"({"Payload":"{}"})"}) {
        EXPECT_EQ(ProcessReceipt(strange), strange);
        EXPECT_EQ(GetPurchaseToken(strange), strange);
    }
    EXPECT_TRUE(IsFreeProduct("free"));
    EXPECT_FALSE(IsFreeProduct("Freebie") || IsFreeProduct(""));
}

TEST(PremiumStore, AGiftIsClaimedUntilTheGamesNextDay) {
    DateTime day = *DateTime::Parse("2026-05-01T00:00:00Z");
    auto at = [&](double hour) { return day + TimeSpan::FromHours(hour); };
    PlayerSubscriptionModel gift;
    EXPECT_FALSE(SubscriptionDataManager::IsTodayGiftsClaimed(&gift, at(12)));
    EXPECT_FALSE(SubscriptionDataManager::IsTodayGiftsClaimed(nullptr, at(12)));
    for (auto [claimed, now, isClaimed] : {std::tuple{20.9, 20.95, true}, {20.9, 21.0, false}, {21.0, 44.9, true}}) {
        gift.ClaimRecord[SubscriptionRewardType::Daily].LastClaim = at(claimed);
        EXPECT_EQ(SubscriptionDataManager::IsTodayGiftsClaimed(&gift, at(now)), isClaimed) << claimed << " " << now;
    }
}

}  // namespace ZVK

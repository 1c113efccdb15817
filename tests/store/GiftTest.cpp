#include "../items/ItemWorld.h"
#include "engine/widgets/Button.h"
#include "records/UrlPresets.h"
#include "store/gifts/GiftManager.h"
#include "store/gifts/SubscriptionDataManager.h"
#include "store/premium/PremiumStoreManager.h"

namespace ZVK {

using namespace Shared;

struct GiftTest : ItemWorld {
    static inline Server::Tables* Offered = nullptr;  // by the server
    GiftTest()
        : ItemWorld({}, {}, [](Server::Tables& tables) {
              Offered = &tables;
              tables.NewPlayer.Campaign.CurrentChapter = "1";
          }) {}
    void SetUp() override {
        ItemWorld::SetUp();
        Visit(MainTabScreen::Campaign);
        ASSERT_TRUE(Hand.WaitUntil([this] { return Get<PremiumStoreManager>().Ready(); }));
    }
    bool Agree(const char* button) {
        bool isThere = Hand.WaitFor(button);
        Hand.Wait(0.4);
        return isThere && Hand.Tap(button);
    }
};

TEST_F(GiftTest, BringSomethingEveryDay) {
    EXPECT_TRUE(Hand.WaitUntil([this] { return Shown("Buttons/Gifts/Badge/Number") == "2"; }));  // both are new
    ASSERT_TRUE(Hand.Tap("Buttons/Gifts/Button"));
    ASSERT_TRUE(Hand.WaitFor("Gifts/Scroll/Cards/Gift"));
    Hand.Wait(0.5);
    EXPECT_EQ(Shown("Cards/Gift/Summary"), "<sprite=currency-gem> 150 now + 30 × 40 = 1350 diamonds");
    EXPECT_FALSE(Hand.Find("Cards/Gift/Held"));

    ASSERT_TRUE(Hand.Tap("Cards/Gift/Buy"));
    for (const char* button :
        {"Question/Panel/Buttons/Yes", "Notice/Panel/Buttons/Yes", "Reward/Panel/Buttons/Collect"})
        EXPECT_TRUE(Agree(button)) << button;
    ASSERT_TRUE(Hand.WaitFor("Cards/Gift/Held"));
    int gems = Data().GetCurrency(CurrencyType::Premium);
    ASSERT_TRUE(Agree("Cards/Gift/Held/Claim"));
    ASSERT_TRUE(Agree("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Premium), gems + 40);
    EXPECT_TRUE(Hand.WaitUntil([this] { return Shown("Held/Claim/Label") == "Claimed"; }));
    EXPECT_FALSE(Hand.Find("Held/Claim")->Get<Button>()->IsInteractable());

    // To have it for longer, he is asked.
    TakeTold();
    ASSERT_TRUE(Hand.Tap("Cards/Gift/Buy"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.renew_gift"}));
}

// The platform's store doesn't open.
struct ClosedGiftTest : GiftTest {
    std::string& Address = const_cast<ServerUrlPreset&>(Get<const ServerUrlPreset>()).APIList["OpenTrialStore"];
    std::string Right = std::exchange(Address, "Nowhere");
    void SetUp() override {
        ItemWorld::SetUp();
        Visit(MainTabScreen::Campaign);
    }
};

TEST_F(ClosedGiftTest, NothingIsOfferedWithoutAPrice) {
    Hand.Wait(2);
    ASSERT_FALSE(Get<PremiumStoreManager>().Ready());
    ASSERT_TRUE(Hand.Tap("Buttons/Gifts/Button"));
    EXPECT_TRUE(Hand.WaitFor("Gifts/Empty"));
    EXPECT_FALSE(Hand.Find("Gifts/Scroll/Cards/Gift"));
    // Who has one can still claim it.
    auto held = std::make_shared<PlayerSubscriptionModel>();
    held->ItemId = "GFT01";
    held->ExpireAt = Get<Clock>().UtcNow() + TimeSpan::FromDays(3);
    Get<SubscriptionDataManager>().SetPlayerSubscription({held});
    Get<SignalManager>().Fire(PremiumStoreDataUpdatedSignal());
    EXPECT_TRUE(Hand.WaitFor("Cards/Gift/Held/Claim"));
    EXPECT_FALSE(Hand.Find("Cards/Gift/Buy"));
}

TEST_F(GiftTest, CanBeClaimedWhenTheyAreNoLongerSold) {
    Get<SubscriptionDataManager>().PurchaseSubscribe("giftsmonthly");
    for (const char* button :
        {"Question/Panel/Buttons/Yes", "Notice/Panel/Buttons/Yes", "Reward/Panel/Buttons/Collect"})
        EXPECT_TRUE(Agree(button)) << button;
    for (const auto& store : Offered->PremiumStores)
        if (store->Name == "Gifts") store->Items.clear();
    Get<SignalManager>().Fire(UpdatePremiumStoreDataSignal());
    Hand.Wait(1);
    ASSERT_TRUE(Hand.Tap("Buttons/Gifts/Button"));
    ASSERT_TRUE(Hand.WaitFor("Cards/Gift/Held"));
    EXPECT_FALSE(Hand.Find("Cards/Gift/Buy"));
    int gems = Data().GetCurrency(CurrencyType::Premium);
    ASSERT_TRUE(Agree("Cards/Gift/Held/Claim"));
    ASSERT_TRUE(Agree("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Premium), gems + 40);
    for (const char* button : {"Gifts/Info", "FeatureInformation/Panel/Close", "Gifts/Back", "Buttons/Gifts/Button"})
        EXPECT_TRUE(Agree(button)) << button;
}

TEST_F(GiftTest, AreAskedForOnlyWhenTheyMayHaveChanged) {
    auto& gifts = *Get<Scenes>().Active()->GetContainer()->Find<GiftManager>();
    Hand.Wait(25);
    int before = Game.Requests("GetSubscriptions");
    gifts.InitPlayerGiftData(false);
    Hand.Wait(5);
    gifts.InitPlayerGiftData(false);
    Hand.Wait(1);
    EXPECT_EQ(Game.Requests("GetSubscriptions"), before + 1);
    gifts.InitPlayerGiftData(true);
    EXPECT_TRUE(Hand.WaitUntil([&] { return Game.Requests("GetSubscriptions") == before + 2; }));
}

}  // namespace ZVK

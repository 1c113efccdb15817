#include "../items/ItemWorld.h"
#include "data/requests/TrialStoreRequests.h"
#include "engine/Device.h"
#include "engine/Screen.h"
#include "engine/Settings.h"
#include "engine/Sound.h"
#include "engine/widgets/Button.h"
#include "foundation/LocalizationManager.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "hub/DealSignals.h"
#include "hub/HubFeatures.h"
#include "integrations/NotificationManager.h"
#include "integrations/purchasing/PlatformStore.h"
#include "records/UrlPresets.h"
#include "store/gifts/SubscriptionDataManager.h"
#include "store/premium/PremiumShopMenuUiHandler.h"
#include "store/premium/PremiumStoreManager.h"

namespace ZVK {

using namespace Shared;

struct PremiumStoreTest : ItemWorld {
    static inline Server::Tables* Offered = nullptr;  // by the server
    PremiumStoreTest()
        : ItemWorld({}, {{CurrencyType::Gold, 1000}}, [](Server::Tables& tables) {
              Offered = &tables;
              tables.NewPlayer.Campaign.CurrentChapter = "1";
              std::erase_if(tables.EventStores, [](const auto& entry) {  // it isn't the day of that event
                  return entry->StoreId == "ringers" && dynamic_cast<EventStoreConnect*>(entry.get());
              });
          }) {}
    void SetUp() override {
        ItemWorld::SetUp();
        Visit(MainTabScreen::Campaign);
        ASSERT_TRUE(Hand.WaitUntil([this] { return Store().Ready(); }));
    }
    PremiumStoreManager& Store() { return Get<PremiumStoreManager>(); }
    // Paid, and nothing more: the receipt is all that there is.
    std::string Pay(const std::string& product) {
        std::string receipt;
        Get<TrialStoreRequestManager>().Purchase(
            {Data().PlayerId(), product}, {&Store(), [&](auto reply) { receipt = reply->Receipt; }});
        EXPECT_TRUE(Hand.WaitUntil([&] { return !receipt.empty(); }));
        return receipt;
    }
    // The platform brings a purchase.
    void Deliver(const std::string& product, const std::string& receipt) {
        auto result = QXT::ProcessingResult::Complete;
        Store().ProcessPurchase({product, {"", receipt}}, result);
        EXPECT_EQ(result, QXT::ProcessingResult::Pending);
    }
    int Confirmed() { return Game.Requests("ConfirmTrialPurchase"); }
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
            if (button && !button->IsActive()) button = row->Find("Content/Take");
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
    std::string Portion() { return Data().PlayerId() + "_second_portion"; }
};

// As a client finds it that was closed between the two portions of a deal.
struct HalfADealTest : PremiumStoreTest {
    void SetUp() override {
        ItemWorld::SetUp();
        bool isBought = false;
        Get<StoreRequestManager>().BuyPremium({Data().PlayerId(), "daily", "spark", "first", "first"},
            {&Store(), [&](auto reply) { isBought = reply->IsSuccess; }});
        ASSERT_TRUE(Hand.WaitUntil([&] { return isBought; }));
        Get<Settings>().SetText(Portion(), "daily/spark");
    }
};

TEST_F(HalfADealTest, TheSecondPortionComesOnTheMainMenu) {
    Visit(MainTabScreen::Campaign);
    EXPECT_TRUE(Hand.WaitUntil([&] { return Data().GetCurrency(CurrencyType::Gold) == 6000; }));
    EXPECT_EQ(Told, Lines{"popup.deals_complete"});
    EXPECT_TRUE(Hand.WaitUntil([&] { return !Get<Settings>().Has(Portion()); }));
}

TEST_F(PremiumStoreTest, WhatWasPaidIsGivenOnce) {
    Open(ShopShelf::Diamond);
    EXPECT_EQ(Deal("Welcome diamonds")->Find("Content/Vip")->Get<Text>()->Value(), "+1<sprite=star>");
    EXPECT_EQ(Shown("Vip/Level") + Shown("Vip/Points"), "VIP 00/1<sprite=star>");
    EXPECT_FALSE(Deal("A handful of diamonds"));  // half as many for the same price
    ASSERT_TRUE(Buy("Welcome diamonds"));
    Agree();
    EXPECT_EQ(Gems(), 200);
    EXPECT_EQ(Shown("Vip/Level") + Shown("Vip/Points"), "VIP 11/10<sprite=star>");
    EXPECT_EQ(TakeTold(), (Lines{"popup.trial_purchase", "popup.deals_complete"}));
    EXPECT_FALSE(Store().IncompletePurchaseExists());
    EXPECT_FALSE(Deal("Welcome diamonds"));  // once in a life

    // Who thinks better of it pays nothing, and may try again.
    ASSERT_TRUE(Buy("A handful of diamonds"));
    ASSERT_TRUE(Hand.WaitFor("Question/Panel/Buttons/No"));
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/No", 0.5));
    EXPECT_TRUE(Hand.WaitUntil([&] { return !Hand.Find("Shop/Block"); }));
    EXPECT_EQ(Gems(), 200);
    ASSERT_TRUE(Buy("A handful of diamonds"));
    Agree();
    EXPECT_EQ(Gems(), 300);
}

TEST_F(PremiumStoreTest, AFestivalsDealComesAndGoesBeforeTheCustomersEyes) {
    auto& goods = Offered->PremiumStores.at(1)->Items;
    auto deal = std::dynamic_pointer_cast<PremiumStoreItem>(goods.at(1));
    auto lastYears = std::make_shared<PremiumStoreItem>(*deal);
    auto from = [](DateTime start) {
        auto time = std::make_shared<PremiumStoreItemActiveRangeTime>();
        time->StartDate = start;
        time->EndDate = start + TimeSpan::FromMinutes(10);
        return time;
    };
    DateTime now = Get<Clock>().UtcNow();
    lastYears->ActiveTime = from(now - TimeSpan::FromDays(365));
    deal->ActiveTime = from(now + TimeSpan::FromMinutes(5));
    goods.insert(goods.begin(), lastYears);
    Get<SignalManager>().Fire(UpdatePremiumStoreDataSignal());
    Open(ShopShelf::Daily);
    EXPECT_TRUE(Hand.WaitUntil([&] { return !Deal("Moonrise chest"); }));
    Later(TimeSpan::FromMinutes(10));
    EXPECT_TRUE(Hand.WaitUntil([&] { return Deal("Moonrise chest") != nullptr; }));

    // Who has begun to pay gets it.
    ASSERT_TRUE(Buy("Moonrise chest"));
    ASSERT_TRUE(Hand.WaitFor("Question/Panel/Buttons/Yes"));
    Later(TimeSpan::FromMinutes(10));
    EXPECT_TRUE(Hand.WaitUntil([&] { return !Deal("Moonrise chest"); }));
    Agree();
    EXPECT_EQ(Gems(), 600);

    // Who comes too late pays nothing, and is told.
    Later(TimeSpan::FromMinutes(-10));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Deal("Moonrise chest") != nullptr; }));
    deal->ActiveTime = lastYears->ActiveTime;
    TakeTold();
    ASSERT_TRUE(Buy("Moonrise chest"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return !Told.empty(); }));
    EXPECT_EQ(TakeTold(), Lines{"popup.deals_dia_unable_purchase"});
    EXPECT_FALSE(Hand.Find("Shop/Block"));
    EXPECT_EQ(Game.Requests("PurchaseTrialProduct"), 1);
}

TEST_F(PremiumStoreTest, FreeDealsHaveABadgeAndALimit) {
    Get<SignalManager>().Fire(DisplayDealsPopup());
    Hand.Wait(0.6);
    auto& shop = *Get<Scenes>().Active()->GetAll<PremiumShopMenuUiHandler>().at(0);
    EXPECT_EQ(shop.CountFree(), 2);
    EXPECT_EQ(Shown("Shelves/Daily/Badge/Number"), "1");
    auto& pending = Get<QXT::DesktopNotifications>().Pending;
    constexpr int reminder = 1301;
    EXPECT_TRUE(Hand.WaitUntil([&] { return pending.contains(reminder); }));
    std::string& address = const_cast<ServerUrlPreset&>(Get<const ServerUrlPreset>()).APIList["GetPremiumStore"];
    std::string right = std::exchange(address, "Nowhere");  // what was bought is known without it
    ASSERT_TRUE(Buy("Today's spark"));
    ASSERT_TRUE(Hand.Tap("WatchAds/Panel/Buttons/No"));
    ASSERT_TRUE(Hand.WaitFor("Notice/Panel/Buttons/Yes"));
    Hand.Tap("Notice/Panel/Buttons/Yes", 0.5);
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect", 0.5));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), 6000);
    EXPECT_EQ(shop.CountFree(), 1);
    EXPECT_FALSE(Deal("Today's spark")->Find("Content/Take")->IsActive());
    address = right;

    // The one of the week is the last.
    Open(ShopShelf::Weekly);
    EXPECT_TRUE(pending.contains(reminder));
    ASSERT_TRUE(Buy("An ember for the road"));
    ASSERT_TRUE(Hand.Tap("WatchAds/Panel/Buttons/No"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return !pending.contains(reminder); }));
}

TEST_F(PremiumStoreTest, AFreeDealIsThereThoughItsAnswersWereLost) {
    Open(ShopShelf::Daily);
    ASSERT_TRUE(Buy("Today's spark"));
    ASSERT_TRUE(Hand.WaitFor("WatchAds/Panel/Buttons/No"));
    Game.SetMood(Server::Mood::Cut);
    ASSERT_TRUE(Hand.Tap("WatchAds/Panel/Buttons/No"));
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(Hand.WaitFor("Notice/Panel/Buttons/Yes"));
        ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes", 0.5));
    }
    ASSERT_TRUE(Hand.WaitUntil([&] { return !Hand.Find("Shop/Block"); }));
    EXPECT_EQ(TakeTold().back(), "popup.request_retry");
    Game.SetMood(Server::Mood::Fine);
    EXPECT_TRUE(Hand.WaitUntil([&] { return Data().GetCurrency(CurrencyType::Gold) == 6000; }));
    EXPECT_TRUE(Hand.WaitUntil([&] { return !Deal("Today's spark")->Find("Content/Take")->IsActive(); }));
}

TEST_F(PremiumStoreTest, OnlyAnAdvertThatWasWatchedDoublesAFreeDeal) {
    auto gold = [&] { return Data().GetCurrency(CurrencyType::Gold); };
    auto isOver = [&] { return !Hand.Find("Shop/Block") && !Hand.Find("WatchAds") && !Hand.Find("TrialVideo"); };
    auto watch = [&](const char* deal, double seconds, Server::Mood mood = Server::Mood::Fine) {
        ASSERT_TRUE(Buy(deal));
        ASSERT_TRUE(Hand.Tap("WatchAds/Panel/Buttons/Yes"));
        ASSERT_TRUE(Hand.WaitFor("TrialVideo/Close"));
        EXPECT_TRUE(Get<Sound>().IsMuted());
        Hand.Wait(seconds);
        Game.SetMood(mood);
        ASSERT_TRUE(Hand.Tap("TrialVideo/Close"));
    };
    Open(ShopShelf::Daily);
    for (bool isByKey : {false, true}) {  // the question isn't answered
        ASSERT_TRUE(Buy("Today's spark"));
        ASSERT_TRUE(Hand.WaitFor("WatchAds/Panel/Buttons/Yes"));
        Hand.Wait(0.5);
        isByKey ? Hand.PressBack() : Hand.TapAt({360, 40});
        EXPECT_TRUE(Hand.WaitUntil(isOver));
    }
    TakeTold();
    watch("Today's spark", 4);  // not to its end
    EXPECT_TRUE(Hand.WaitUntil(isOver));
    Hand.Wait(1);
    EXPECT_EQ(TakeTold(), (Lines{"popup.watch_ads_offer_free_deals", "popup.video_not_watched"}));
    EXPECT_FALSE(Get<Sound>().IsMuted());
    EXPECT_EQ(gold(), 1000);
    EXPECT_EQ(Game.Requests("BuyPremiumStore"), 0);

    int shown = 0;
    Get<SignalManager>().Subscribe<DisplayRewardPopupSignal>(&Store(), [&] { ++shown; });
    watch("Today's spark", 5.5, Server::Mood::Refusing);
    const SceneObject& goods = *Hand.Find("Shop/Scroll");
    ASSERT_TRUE(Hand.WaitUntil([&] {
        const SceneObject* hit = Get<Screen>().HitAt(goods.ScreenArea().Center());
        EXPECT_FALSE(hit && hit->IsBelow(goods));        // or he could ask for it again, and be refused
        return Hand.Find("Question/Panel/Buttons/Yes");  // nobody has to watch it again
    }));
    EXPECT_TRUE(Get<Settings>().Has(Portion()));
    Game.SetMood(Server::Mood::Fine);
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return gold() == 11000; }));
    EXPECT_TRUE(Hand.WaitUntil([&] { return !Get<Settings>().Has(Portion()); }));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Soul), 20);
    // Both portions are shown as one.
    ASSERT_TRUE(Hand.WaitFor("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(Shown("Reward/Panel/Window/Cells/Slot/Root/Amount"), "10.0K");
    EXPECT_EQ(TakeTold(), (Lines{"popup.watch_ads_offer_free_deals", "popup.get_doubled_item_failed"}));
    EXPECT_EQ(shown, 1);
    // There is one second portion for each purchase.
    bool isRefused = false;
    Get<StoreRequestManager>().GetSubItemFor(
        {Data().PlayerId(), "daily", "spark"}, {&Store(), [&](auto reply) { isRefused = !reply->IsSuccess; }});
    EXPECT_TRUE(Hand.WaitUntil([&] { return isRefused; }));

    // The next advert counts, too.
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect", 0.5));
    Open(ShopShelf::Weekly);
    watch("An ember for the road", 5.5);
    EXPECT_TRUE(Hand.WaitFor("Reward/Panel/Buttons/Collect"));
}

TEST_F(PremiumStoreTest, WithoutANetworkNothingIsSoldUntilItIsBack) {
    auto& device = dynamic_cast<SimulatedDevice&>(Get<Device>());
    device.IsConnected = false;
    Open(ShopShelf::Daily);
    ASSERT_TRUE(Buy("Today's spark"));
    EXPECT_TRUE(Hand.WaitFor("Question/Panel/Buttons/No"));  // nobody has to wait for it
    EXPECT_EQ(TakeTold(), Lines{"popup.deals_dia_failed_connect"});
    device.IsConnected = true;
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));  // tries again
    EXPECT_TRUE(Hand.WaitFor("WatchAds/Panel/Buttons/Yes"));
}

TEST_F(PremiumStoreTest, APurchaseThatWasInterruptedIsRestored) {
    std::string receipt = Pay("gems1");  // and then the game ended
    Get<ReceiptCache>().SaveReceipt({"diamonds", ProcessReceipt(receipt), "gems1", "gems1", false});
    {
        Container::Scope services(&Client->Services());
        EXPECT_TRUE(ReceiptCache().IsRecieptExists());  // at its next start
    }
    Open(ShopShelf::Diamond);
    ASSERT_TRUE(Buy("A purse of diamonds"));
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

    // It stays open while another one comes.
    Get<ReceiptCache>().SaveReceipt({"diamonds", ProcessReceipt(receipt), "gems1", "gems1", false});
    Deliver("gems2", Pay("gems2"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return !Told.empty(); }));
    EXPECT_TRUE(Store().IncompletePurchaseExists());
}

TEST_F(PremiumStoreTest, APassingErrorLosesNothingThatWasPaid) {
    Lines heard;  // by analytics
    Get<Settings>().SetText(Data().PlayerId() + "_kelv_tracker", "begun_gems1");
    Get<SignalManager>().Subscribe<TransactionFailedSignal>(&Store(), [&] { heard.push_back("failed"); });
    Get<SignalManager>().Subscribe<TransactionCompletedSignal>(&Store(), [&](const TransactionCompletedSignal& event) {
        heard.push_back(std::get<std::string>(event.Payload.GetData().at("id")));
    });
    for (auto [product, mood, told] : {std::tuple{"gems1", Server::Mood::Barred, "popup.deals_complete"},
             {"harbourbasket", Server::Mood::Refusing, "popup.event_deals_complete"}}) {
        std::string receipt = Pay(product);
        Hand.Wait(1);
        TakeTold();
        WaitForServer();
        int confirmed = Confirmed();
        Game.SetMood(mood, 1);
        Deliver(product, receipt);
        ASSERT_TRUE(Hand.WaitFor("Question/Panel/Buttons/Yes")) << product;
        EXPECT_EQ(TakeTold(), Lines{"popup.restore_purchase_unknown"});
        EXPECT_TRUE(Store().IncompletePurchaseExists());
        EXPECT_EQ(Confirmed(), confirmed);

        Hand.Wait(0.3);
        ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
        ASSERT_TRUE(Hand.WaitUntil([&] { return !Told.empty(); }));
        EXPECT_EQ(TakeTold(), Lines{told});
        EXPECT_FALSE(Store().IncompletePurchaseExists());
        EXPECT_TRUE(Hand.WaitUntil([&] { return Confirmed() == confirmed + 1; }));
        Hand.Wait(1);
        Hand.PressBack();
        Hand.Wait(0.5);

        // Once more, it is refused for good, and no longer in the way.
        Deliver(product, receipt);
        ASSERT_TRUE(Hand.WaitUntil([&] { return !Told.empty(); }));
        EXPECT_EQ(TakeTold(), Lines{"popup.restore_purchase_complete"});
        EXPECT_FALSE(Store().IncompletePurchaseExists());
        Hand.Tap("Notice/Panel/Buttons/Yes");
        Hand.Wait(0.5);
    }
    EXPECT_EQ(Gems(), 100);
    EXPECT_EQ(heard, (Lines{"begun", "failed", "failed"}));
    Deliver("gems1", "");  // that isn't finished
    EXPECT_FALSE(Store().IncompletePurchaseExists());
}

TEST_F(PremiumStoreTest, PurchasesThatCameTogetherAreAllConfirmed) {
    int confirmed = Confirmed();
    for (const char* product : {"gems1", "gems2"}) Get<QXT::PlatformStore>().ConfirmPendingPurchase(product);
    EXPECT_TRUE(Hand.WaitUntil([&] { return Confirmed() == confirmed + 2; }));

    std::string receipt = Pay("gems1");
    for (int i = 0; i < 2; ++i) Deliver("gems1", receipt);  // which counts as one
    EXPECT_TRUE(Store().IncompletePurchaseExists());        // for whoever ends the game now
    EXPECT_TRUE(Hand.WaitUntil([&] { return Gems() == 100; }));
    Hand.Wait(1);
    EXPECT_EQ(TakeTold(), Lines{"popup.deals_complete"});

    // The first of two is refused, and stays open when the second has come.
    std::string first = Pay("gems2"), second = Pay("gems1");
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    Deliver("gems2", first);
    Deliver("gems1", second);
    EXPECT_TRUE(Hand.WaitUntil([&] { return Told.size() == 2; }));
    EXPECT_TRUE(Store().IncompletePurchaseExists());
}

// Something that the store needs can't be had.
struct LatePremiumStoreTest : PremiumStoreTest {
    std::string& AddressOf(const char* endpoint) {
        return const_cast<ServerUrlPreset&>(Get<const ServerUrlPreset>()).APIList[endpoint];
    }
    void SetUp() override {}
    void Start() {
        ItemWorld::SetUp();
        Visit(MainTabScreen::Campaign);
    }
};

TEST_F(LatePremiumStoreTest, OnceThePlatformRefusesWhatIsFreeCanStillBeHad) {
    AddressOf("OpenTrialStore") = AddressOf("PurchaseTrialProduct");  // which can't make anything of it
    Start();
    ASSERT_TRUE(Hand.WaitUntil([this] { return Store().HasFailed(); }));
    EXPECT_EQ(Shown("Deals/Label"), "Free only");
    ASSERT_TRUE(Hand.Tap("Deals/Button"));
    Hand.Wait(0.5);
    EXPECT_EQ(Cells("Shop/Scroll/Content").size(), 1u);
    ASSERT_TRUE(Buy("Today's spark"));
    ASSERT_TRUE(Hand.Tap("WatchAds/Panel/Buttons/No"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return Data().GetCurrency(CurrencyType::Gold) == 6000; }));
    Open(ShopShelf::Diamond);
    EXPECT_EQ(Shown("Shop/Closed").substr(0, 20), "Failed to load shop.");
}

TEST_F(LatePremiumStoreTest, WhoWaitsInTheShopIsToldSoAndSeesItOpen) {
    std::string& address = AddressOf("GetIapProductId");
    std::string right = std::exchange(address, "Nowhere");
    Start();
    Open(ShopShelf::Daily);
    EXPECT_EQ(Shown("Shop/Closed").substr(0, 26), "The shop is about to open.");
    address = right;
    EXPECT_TRUE(Hand.WaitUntil([this] { return Deal("Today's spark") != nullptr; }, 60));
    EXPECT_FALSE(Hand.Find("Shop/Closed"));
    EXPECT_NE(Store().GetPriceString("gems1"), "N/A");
}

TEST_F(PremiumStoreTest, WhoSeesTheDealsRunOutHearsOfTheNewDay) {
    Open(ShopShelf::Daily);
    Hand.Wait(25);  // until nothing else is on its way that could tell
    TakeTold();
    Later(TimeSpan::FromHours(9.05));
    EXPECT_TRUE(Hand.WaitUntil([this] { return std::ranges::count(Told, "popup.new_day") > 0; }));
}

TEST_F(PremiumStoreTest, WhatComesTooEarlyIsConfirmedLater) {
    std::string receipt = Pay("gems1");
    auto sold = std::dynamic_pointer_cast<PremiumStoreItem>(Offered->PremiumStores.at(0)->Items.at(1));
    ASSERT_EQ(sold->ProductId, "gems1");
    Hand.Wait(1);
    TakeTold();
    Deliver("gemslate", receipt);
    Hand.Wait(1);
    EXPECT_EQ(TakeTold(), Lines{});
    sold->ProductId = "gemslate";  // now it is known what it buys, though not whether it was paid
    Get<SignalManager>().Fire(UpdatePremiumStoreDataSignal());
    ASSERT_TRUE(Hand.WaitUntil([&] { return !Told.empty(); }));
    EXPECT_EQ(TakeTold(), Lines{"popup.restore_purchase_complete"});
}

TEST_F(PremiumStoreTest, ASkinIsNotBoughtTwiceByMistake) {
    Open(ShopShelf::Diamond);
    ASSERT_TRUE(Hand.Tap("Tabs/Wardrobe"));
    Hand.Wait(0.5);
    auto row = [this] { return Cells("Shop/Scroll/Content").at(0); };
    EXPECT_FALSE(row()->Find("Owned")->IsActive());
    Data().AddRewards({std::make_shared<GameItemRewardItem>(Store().SkinStores().at(0)->DesignatedSkinId, 1)});
    Hand.Wait(0.1);
    EXPECT_TRUE(row()->Find("Owned")->IsActive());
    TakeTold();
    Hand.TapAt(row()->Find("Content/Buy")->ScreenArea().Center());
    ASSERT_TRUE(Hand.WaitFor("Question/Panel/Buttons/No"));
    EXPECT_EQ(TakeTold(), Lines{"popup.skin_buy_again"});
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/No", 0.5));
    Hand.Wait(0.5);
    Hand.TapAt(row()->Find("Content/Preview")->ScreenArea().Center());
    ASSERT_TRUE(Hand.WaitFor("SkinDetail/Panel"));
    EXPECT_FALSE(Hand.Find("SkinDetail/Panel/Change") || Hand.Find("SkinDetail/Panel/Remove"));  // nobody wears it
    Hand.PressBack();
    ASSERT_TRUE(Hand.Tap("Tabs/Market"));
    Hand.Wait(0.5);
    EXPECT_TRUE(Deal("A purse of diamonds"));  // the shelf that was left
}

TEST_F(PremiumStoreTest, ASkinThatWasPaidAsItsMonthEndedIsGiven) {
    ASSERT_FALSE(Store().GetSkinFromStore("SKN0691"));
    Get<Settings>().SetText("SKIN_PRODUCTS", "skinfaelyn=faelyn");  // on sale when this client last looked
    Store().InitShopData();
    Hand.Wait(1);
    TakeTold();
    Deliver("skinfaelyn", Pay("skinfaelyn"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Data().HasItem("SKN0691"); }));
    EXPECT_EQ(TakeTold().at(0), "popup.deals_complete");
}

TEST_F(PremiumStoreTest, ADealThatWasPaidAsItsEventEndedIsGiven) {
    auto& settings = Get<Settings>();
    ASSERT_TRUE(Hand.WaitUntil([&] { return settings.Has("EVENT_PRODUCTS"); }));
    EXPECT_EQ(settings.GetList("EVENT_PRODUCTS").at(0), "harbourbasket=harbour-lights.harbour=basket");
    ASSERT_FALSE(Store().FindDetail("ringerspocket"));
    settings.SetText("EVENT_PRODUCTS", "ringerspocket=drowned-bellworks.ringers=pocket");  // open when it last looked
    Store().InitShopData();
    Hand.Wait(1);
    TakeTold();
    Deliver("ringerspocket", Pay("ringerspocket"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }));
    EXPECT_EQ(TakeTold(), Lines{"popup.event_deals_complete"});
}

TEST_F(PremiumStoreTest, EveryProductIsNamedInTheTexts) {
    for (const auto& product : Offered->Products)
        EXPECT_NE(Get<LocalizationManager>().Find("PRODUCT", ToUpper(product.ProductId)), "") << product.ProductId;
}

TEST_F(PremiumStoreTest, OnlyGiftsThatRunHaveBenefits) {
    auto& gifts = Get<SubscriptionDataManager>();
    auto hold = [&](const char* id, double days) {
        auto held = std::make_shared<PlayerSubscriptionModel>();
        held->ItemId = id;
        held->ExpireAt = Get<Clock>().UtcNow() + TimeSpan::FromDays(days);
        return held;
    };
    static_cast<ManualClock&>(Get<Clock>()).Offset = TimeSpan::FromHours(-7);
    gifts.SetPlayerSubscription({hold("GFT01", 9.9), hold("GFT02", 2)});
    EXPECT_TRUE(gifts.IsHasBenefit());
    EXPECT_EQ(gifts.GetBenefitTime("GiftMonthly"), 9);
    gifts.SetPlayerSubscription({hold("GFT01", 9.9), hold("GFT02", -0.1)});
    EXPECT_FALSE(gifts.IsHasBenefit());
    EXPECT_EQ(gifts.GetBenefitTime("GiftDeluxe"), -1);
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

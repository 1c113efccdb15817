#include "../items/ItemWorld.h"
#include "engine/widgets/Button.h"
#include "quests/events/EventEntrances.h"
#include "store/events/EventStoreUIPopupHandler.h"
#include "store/premium/PremiumStoreManager.h"

namespace ZVK {

using namespace Shared;

struct EventStoreTest : ItemWorld {
    EventStoreTest() : ItemWorld({{"LGT01", 100}}, {{CurrencyType::Gold, 0}}) {}
    void SetUp() override {
        ItemWorld::SetUp();
        Visit(MainTabScreen::Campaign);
        ASSERT_TRUE(Hand.WaitUntil([this] { return Stores().Ready() && Get<PremiumStoreManager>().Ready(); }));
    }
    EventStoreDataManager& Stores() { return Get<EventStoreDataManager>(); }
    EventStoreUIPopupHandler& Popup() { return *Get<Scenes>().Active()->GetAll<EventStoreUIPopupHandler>().at(0); }
    std::string Named(size_t place, const char* text) {
        return Cells("EventStore/Goods/Content").at(place)->Find(text)->Get<Text>()->Value();
    }
};

TEST_F(EventStoreTest, GoodsAreBoughtWithTheEventsOwnCurrency) {
    EXPECT_FALSE(Stores().IsStoreAvailable("weekend-fair"));
    EXPECT_TRUE(Stores().IsStoreAvailable("harbour-lights-quest"));  // its parent's
    bool isLeft = false;
    auto& events = *Get<Scenes>().Active()->GetContainer()->Find<EventEntrances>();
    for (const EventEntrance& entrance : events.Find())
        if (entrance.Type == EventType::EventStore) events.Enter(entrance, {&Popup(), [&] { isLeft = true; }});
    Hand.Wait(0.5);
    EXPECT_EQ(Shown("EventStore/Title") + Shown("Purses/Event/Value"), "Pier Stalls100");
    EXPECT_EQ(Named(0, "Name") + Named(0, "Stock/Row/Count"), "Summoning Ticket5");

    Hand.TapAt(Cells("EventStore/Goods/Content").at(0)->ScreenArea().Center());
    ASSERT_TRUE(Hand.Tap("Picker/Plus"));
    ASSERT_TRUE(Hand.Tap("Picker/Plus"));
    EXPECT_EQ(Shown("EventPurchase/Panel/Room/Buy/Price/Amount"), "90");
    ASSERT_TRUE(Hand.Tap("EventPurchase/Panel/Room/Buy"));
    ASSERT_TRUE(Hand.WaitFor("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(Shown("Reward/Panel/Window/Cells/Slot/Root/Amount"), "3");
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect", 0.5));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("EventPurchase"); }));
    EXPECT_EQ(Data().GetItemCount("TCK001"), 3);
    EXPECT_EQ(Named(0, "Stock/Row/Count") + Shown("Purses/Event/Value"), "210");

    // Without an answer, what was bought doesn't come back into stock.
    Game.SetMood(Server::Mood::Refusing);
    Get<SignalManager>().Fire(PlayerDataUpdatedSignal());
    Hand.Wait(1);
    EXPECT_EQ(Named(0, "Stock/Row/Count"), "2");
    Game.SetMood(Server::Mood::Fine);

    // What is too dear leads to the deals.
    Hand.Wait(0.5);
    Hand.TapAt(Cells("EventStore/Goods/Content").at(0)->ScreenArea().Center());
    for (const char* answer : {"No", "Yes"}) {  // who says no may choose fewer
        ASSERT_TRUE(Hand.Tap("EventPurchase/Panel/Room/Buy"));
        ASSERT_TRUE(Hand.WaitFor("Question/Panel/Buttons/Yes"));
        EXPECT_EQ(TakeTold(), Lines{"popup.insufficient_resource"});
        ASSERT_TRUE(Hand.Tap(std::string("Question/Panel/Buttons/") + answer, 0.5));
        Hand.Wait(0.5);
    }
    EXPECT_TRUE(Hand.WaitFor("EventStore/Deals/Content"));
    ASSERT_TRUE(Hand.Tap("EventStore/Back"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return isLeft; }));
}

TEST_F(EventStoreTest, ADealComesByMail) {
    Popup().SetEventId("drowned-bellworks");
    Popup().ShowStore();
    EXPECT_TRUE(Hand.Find("EventStore/Time"));  // it closes on a weekday
    Popup().SetEventId("harbour-lights");
    Popup().ShowDeals();
    EXPECT_FALSE(Hand.Find("EventStore/Time"));
    Hand.Wait(0.5);
    auto pay = [this](SceneObject* deal) {
        Hand.Wait(0.25);  // until the last answer's picture has gone
        Hand.TapAt(deal->Find("Content/Buy")->ScreenArea().Center());
        ASSERT_TRUE(Hand.WaitFor("Question/Panel/Buttons/Yes"));
        ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes", 1));
        ASSERT_TRUE(Hand.WaitUntil([&] { return Told.size() == 2; }));
        EXPECT_EQ(TakeTold(), (Lines{"popup.trial_purchase", "popup.event_deals_complete"}));
        ASSERT_TRUE(Hand.WaitFor("Question/Panel/Buttons/Yes"));
    };
    auto deals = Cells("EventStore/Deals/Content");
    pay(deals.at(1));
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes", 1));
    EXPECT_TRUE(Hand.WaitUntil([&] { return Data().GetItemCount("LGT01") == 250; }));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect", 0.5));
    EXPECT_TRUE(Hand.WaitUntil([&] { return !deals.at(1)->Find("Content/Buy")->IsActive(); }));

    pay(deals.at(0));
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes", 1));
    EXPECT_TRUE(Hand.WaitFor("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), Lines{"popup.mail_claim_failed"});
}

// What no deal sells is explained instead.
TEST_F(EventStoreTest, SomeGoodsArePaidWithFeathers) {
    Popup().SetEventId("drowned-bellworks");
    Popup().ShowStore();
    EXPECT_FALSE(Hand.Find("Purses/Other"));
    Popup().SetEventId("harbour-lights");
    Popup().ShowStore();
    Hand.Wait(0.5);
    EXPECT_EQ(Shown("Purses/Other/Value"), "0");
    Hand.TapAt(Cells("EventStore/Goods/Content").at(6)->ScreenArea().Center());
    TakeTold();
    ASSERT_TRUE(Hand.Tap("EventPurchase/Panel/Room/Buy"));
    ASSERT_TRUE(Hand.WaitFor("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), Lines{"popup.event_store_insufficient"});
}

TEST_F(EventStoreTest, AnalyticsHearsTheNameOfAShard) {
    std::string spentOn;
    Get<SignalManager>().Subscribe<EventStorePurchaseSignal>(&Stores(), [&](const EventStorePurchaseSignal& bought) {
        spentOn = std::get<std::string>(bought.ToEvent().Payload.GetData().at("spent_on"));
    });
    auto shards = Stores().TryGetStoreItems("harbour-lights")->Items().at(1);
    Stores().PurchaseItem(*shards, 1, {&Stores(), [](auto) {}});
    EXPECT_TRUE(Hand.WaitUntil([&] { return spentOn == "Shard of Kharzag"; })) << spentOn;
}

TEST_F(EventStoreTest, ClosesWithItsEvent) {
    bool isLeft = false;
    Popup().SetEventId("drowned-bellworks");
    Popup().SetOnBack({&Popup(), [&] { isLeft = true; }});
    Popup().ShowStore();
    Hand.Wait(0.5);
    Hand.TapAt(Cells("EventStore/Goods/Content").at(0)->ScreenArea().Center());
    ASSERT_TRUE(Hand.WaitFor("EventPurchase/Panel/Room/Buy"));
    TakeTold();
    Later(TimeSpan::FromHours(9.05));  // the clocks may still differ by a moment
    EXPECT_TRUE(Hand.WaitUntil([&] { return isLeft && !Hand.Find("EventPurchase") && !Hand.Find("EventStore"); }));
    EXPECT_EQ(TakeTold().at(0), "popup.event_store_closed");
    EXPECT_FALSE(Stores().IsStoreAvailable("drowned-bellworks"));
    EXPECT_TRUE(Stores().IsStoreAvailable("harbour-lights"));
}

// ---- Rules

TEST(EventStore, GoodsStandInTheirLinkedOrder) {
    auto item = [](const char* id) {
        auto entry = std::make_shared<EventStoreItem>();
        entry->StoreItemId = id;
        return entry;
    };
    auto link = [](const char* id, const char* next) {
        auto entry = std::make_shared<EventStoreItemOrderLink>();
        entry->StoreItemId = id;
        entry->Next = next;
        return entry;
    };
    auto order = [](const EventStoreItemList& list) {
        std::string ids;
        for (const auto& entry : list.Items()) ids += entry->StoreItemId;
        return ids;
    };
    EventStoreItemList::Entries entries{item("a"), item("b"), item("c"), link("b", "a"), link("a", "b")};
    EXPECT_EQ(order(EventStoreItemList(entries)), "");
    auto end = std::make_shared<EventStoreItemOrderLinkEndPoint>();
    end->First = "b";
    entries.push_back(end);
    EXPECT_EQ(order(EventStoreItemList(entries)), "ba");  // it runs in a circle
}

}  // namespace ZVK

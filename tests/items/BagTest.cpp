#include "ItemWorld.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/UiSignals.h"
#include "items/bag/ItemInfoPopupUiHandler.h"

namespace ZVK {

using Shared::CurrencyType;

struct BagTest : ItemWorld {
    BagTest()
        : ItemWorld({{"WPN02", 3}, {"SHA0046", 149}, {"SHA0069", 49}, {"SKN0691", 1}, {"AVT0010", 1}, {"CHG01", 2},
                        {"LBX01", 30}, {"SPC01", 1}},
              {{CurrencyType::Gold, 100}, {CurrencyType::Premium, 0}}) {}
    void SetUp() override {
        ItemWorld::SetUp();
        Visit(MainTabScreen::Campaign);
        ASSERT_TRUE(Hand.Tap("Buttons/Bag/Button"));
        Hand.Wait(0.4);
    }
    void Tap(std::string_view id) { TapCell("Bag/Scroll/Cells", id); }
    // Uses what was picked, and answers the question.
    void Use(std::string_view button, std::string_view yes = "Question/Panel/Buttons/Yes") {
        ASSERT_TRUE(Hand.Tap(button));
        ASSERT_TRUE(Hand.Tap(yes));
        Hand.Wait(0.3);
    }
};

TEST_F(BagTest, EachTabShowsItsThings) {
    EXPECT_EQ(Seen("Bag/Scroll/Cells"), "Gold CHG01 LBX01 SHA0046! SHA0069 SKN0691 SPC01 WPN02 ");
    EXPECT_TRUE(Hand.Find("Tabs/Shards/Dot"));
    ASSERT_TRUE(Hand.Tap("Tabs/Shards"));
    EXPECT_EQ(Seen("Bag/Scroll/Cells"), "SHA0046! SHA0069 ");
    ASSERT_TRUE(Hand.Tap("Tabs/Skins"));
    EXPECT_EQ(Seen("Bag/Scroll/Cells"), "SKN0691 ");
    EXPECT_FALSE(Hand.Find("Bag/Notice"));
    Data().RemoveItems("WPN02", 3);
    ASSERT_TRUE(Hand.Tap("Tabs/Equipment"));
    EXPECT_EQ(Seen("Bag/Scroll/Cells"), "");
    EXPECT_TRUE(Hand.Find("Bag/Notice"));

    // It always opens with everything, and what is new stands in its place.
    Data().AddItems("ARM01", 1);
    ASSERT_TRUE(Hand.Tap("Bag/Back"));
    ASSERT_TRUE(Hand.Tap("Buttons/Bag/Button"));
    EXPECT_EQ(Seen("Bag/Scroll/Cells"), "Gold ARM01 CHG01 LBX01 SHA0046! SHA0069 SKN0691 SPC01 ");
}

TEST_F(BagTest, FiftyShardsBecomeAHero) {
    size_t heroes = Get<PlayerHeroes>().HeroRosters().size();
    Tap("SHA0046");
    ASSERT_TRUE(Hand.Tap("ItemInfo/Panel/Paper/Close"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("ItemInfo/Panel"); }));
    Tap("SHA0046");
    EXPECT_FALSE(Hand.Find("Use/Button"));
    ASSERT_TRUE(Hand.Tap("Picker/PlusTen"));
    EXPECT_EQ(Shown("Shards/Amount"), "100/149");
    Data().Player().Heroes.Capacity = static_cast<int>(heroes) + 1;
    Use("Use/Button");
    EXPECT_EQ(TakeTold(), (Lines{"popup.use_item_confirmation", "popup.use_item_failed_insufficient_zivi_capacity"}));
    EXPECT_EQ(Game.Requests("UseItem"), 0);
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));  // leads to more room
    ASSERT_TRUE(Hand.Tap("SpendingNotice/Panel/Buttons/No"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.increase_zivi_capacity"}));

    ASSERT_TRUE(Hand.Tap("Picker/Minus"));
    Use("Use/Button");
    ASSERT_TRUE(Hand.Tap("Reveal/Skip"));
    ASSERT_TRUE(Hand.Tap("SummonResult/Welcome"));
    Hand.Wait(0.5);
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosters().size(), heroes + 1);
    EXPECT_EQ(Data().GetItemCount("SHA0046"), 99);
    ASSERT_TRUE(Hand.Tap("Tabs/Shards"));
    EXPECT_EQ(Seen("Bag/Scroll/Cells"), "SHA0046! SHA0069 ");
}

TEST_F(BagTest, BoxesOpenUpToTheirMost) {
    Tap("LBX01");
    for (int i = 0; i < 2; ++i) Hand.Tap("Picker/PlusTen", 0.2);
    EXPECT_EQ(Shown("Picker/Count/Text"), "<color=#FFB140>10</color>/10");
    ASSERT_TRUE(Hand.Tap("Use/Button"));
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitFor("Lootbox/Panel"));
    Hand.PressBack();  // which shows no less of what was in them
    EXPECT_TRUE(Hand.Find("Lootbox/Panel"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(Data().GetItemCount("LBX01"), 20);

    Hand.Wait(0.4);

    // What was shown before has no part in it.
    Tap("SPC01");
    ASSERT_TRUE(Hand.Tap("Picker/Plus"));
    Use("Use/Button");
    ASSERT_TRUE(Hand.WaitUntil([this] { return Game.Requests("UseItem") == 1; }));
    EXPECT_EQ(Game.Requests("OpenLootbox"), 1);
}

TEST_F(BagTest, APurseHoldsWhatItPromises) {
    Tap("CHG01");
    EXPECT_EQ(Shown("Worth/Amount"), "0");
    ASSERT_TRUE(Hand.Tap("Picker/PlusTen"));
    ASSERT_TRUE(Hand.Tap("Picker/MinusTen"));
    EXPECT_EQ(Shown("Worth/Amount"), "0");
    ASSERT_TRUE(Hand.Tap("Picker/PlusTen"));
    std::string promised = Shown("Worth/Amount");
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    Use("Use/Button");
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Use("Use/Button");
    ASSERT_TRUE(Hand.WaitFor("Reward/Panel"));
    EXPECT_EQ(Shown("Reward/Panel/Window/Cells/Slot/Root/Amount"), promised);
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_EQ(Seen("Bag/Scroll/Cells").find("CHG01"), std::string::npos);
    ASSERT_TRUE(Hand.Tap("Bag/Back"));
    std::string gold = std::to_string(Data().GetCurrency(CurrencyType::Gold));
    EXPECT_TRUE(Hand.WaitUntil([&] { return Shown("PlayerHud/Currencies/Gold/Value") == gold; }));
}

TEST_F(BagTest, WhatWasClosedBeforeTheAnswerStaysClosed) {
    Tap("SPC01");
    ASSERT_TRUE(Hand.Tap("Picker/Plus"));
    int opened = 0;
    Get<SignalManager>().Subscribe<OpenUISignal>(&Data(), [&opened](const OpenUISignal& signal) {
        opened += dynamic_cast<ItemInfoPopupUiHandler*>(signal.UI.get()) != nullptr;
    });
    Game.SetMood(Server::Mood::Slow);
    Use("Use/Button");
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("Reward/Panel"));
    EXPECT_EQ(opened, 0);
}

TEST_F(BagTest, EquipmentIsSold) {
    Tap("WPN02");
    ASSERT_TRUE(Hand.Tap("Picker/PlusTen"));
    ASSERT_TRUE(Hand.Tap("Picker/Minus"));
    EXPECT_EQ(Shown("Price/Amount"), "300");
    Use("Sell/Button", "HardQuestion/Panel/Buttons/Yes");
    ASSERT_TRUE(Hand.WaitUntil([this] { return Data().GetCurrency(CurrencyType::Gold) == 400; }));
    EXPECT_EQ(Data().GetItemCount("WPN02"), 1);
    EXPECT_TRUE(Hand.WaitUntil([this] { return Shown("Bag/Purses/Gold/Value") == "400"; }));
    ASSERT_TRUE(Hand.Tap("Bag/Back"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Shown("PlayerHud/Currencies/Gold/Value") == "400"; }));
    ASSERT_TRUE(Hand.Tap("Buttons/Bag/Button"));
    Hand.Wait(0.4);

    // The server has fewer than the client believes.
    Data().AddItems("WPN02", 4);
    TakeTold();
    Tap("WPN02");
    ASSERT_TRUE(Hand.Tap("Picker/PlusTen"));
    Use("Sell/Button", "HardQuestion/Panel/Buttons/Yes");
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), (Lines{"popup.equipment_sell_confirmation", "popup.equipment_sell_failed"}));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), 400);
    EXPECT_TRUE(Hand.WaitUntil([this] { return Shown("Picker/Count/Text") == "<color=#FFB140>1</color>/1"; }));
    ASSERT_TRUE(Hand.Tap("EquipmentInfo/Panel/Paper/Close"));
    Hand.Wait(0.4);
    Hand.PressBack();  // leaves the bag
    EXPECT_TRUE(Hand.Tap("Buttons/Bag/Button"));
}

}  // namespace ZVK

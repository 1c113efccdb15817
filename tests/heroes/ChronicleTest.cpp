#include "HeroWorld.h"
#include "battle/IBattleManager.h"
#include "data/campaign/ChronicleDataManager.h"
#include "heroes/CompendiumUiHandler.h"

namespace ZVK {

// On the first of May, Lisbet's chronicle is free, and Brann's isn't. He is strong enough for his own.
struct ChronicleTest : HeroWorld {
    ChronicleTest()
        : HeroWorld({{"050", 60}, {"038", 60}, {"069", 60}, {"036", 60}}, [](Server::Tables& tables) {
              tables.NewPlayer.Currency.Currencies = {{Shared::CurrencyType::Premium, 500}};
          }) {}

    void OpenStory(const std::string& hero) {
        Get<Scenes>().Active()->GetAll<CompendiumUiHandler>().at(0)->Open(hero);
        ASSERT_TRUE(Hand.WaitFor("CompendiumPage/Chronicle/Banner"));
        Hand.Wait(0.5);
    }
    void TapSegment(size_t number) {
        auto& rows = Hand.Find("Chronicle/Scroll/Segments")->Children();  // the first one is their template
        Hand.TapAt(rows.at(number)->ScreenArea().Center());
    }
    void Skip() {
        ASSERT_TRUE(Hand.Tap("Top/Skip/Button"));
        ASSERT_TRUE(Hand.Tap("SkipWindow/Panel/Yes"));
    }
    int Diamonds() { return Data().GetCurrency(Shared::CurrencyType::Premium); }
    bool IsDone(const std::string& chronicle, const std::string& segment) {
        return Get<ChronicleDataManager>().IsSegmentCompleted(chronicle, segment);
    }
};

TEST_F(ChronicleTest, IsBoughtReadAndFoughtFromTheHerosPage) {
    OpenStory("050");
    TapSegment(1);  // closed
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("Top/Skip/Button"));
    ASSERT_TRUE(Hand.Tap("Banner/Buttons/Buy"));
    ASSERT_TRUE(Hand.Tap("SpendingNotice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(Diamonds(), 300);
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Banner/Buttons/Buy"); }));
    Hand.Wait(0.5);

    TapSegment(1);
    Skip();
    ASSERT_TRUE(Hand.WaitUntil([this] { return IsDone("C050", "1"); }));
    EXPECT_EQ(Diamonds(), 315);
    EXPECT_TRUE(Hand.Find("CompendiumPage/Chronicle/Banner"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Hand.Wait(0.5);

    TapSegment(2);
    ASSERT_TRUE(Hand.WaitFor("SelectionFooter/ToBattle"));
    EXPECT_EQ(Get<Battle::IBattleManager>().CurrentBattleType(), Battle::BattleType::Chronicle);
}

// Nothing is given for what the server hasn't taken; the player can send it again.
TEST_F(ChronicleTest, WhatIsHighlightedIsFreeAndARefusalIsTold) {
    OpenStory("038");
    EXPECT_FALSE(Hand.Find("Banner/Buttons/Buy"));
    TapSegment(1);
    ASSERT_TRUE(Hand.WaitFor("Top/Skip/Button"));
    ServerTime = ServerTime + TimeSpan::FromDays(7);  // it isn't free any more
    TakeTold();
    Skip();
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }));
    EXPECT_EQ(TakeTold(), (Lines{"popup.segment_result_failed"}));
    EXPECT_EQ(Diamonds(), 500);
    EXPECT_FALSE(IsDone("C038", "1"));
    ServerTime = ServerTime - TimeSpan::FromDays(7);
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return IsDone("C038", "1"); }));
    EXPECT_EQ(Diamonds(), 515);
}

}  // namespace ZVK

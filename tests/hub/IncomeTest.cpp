#include "MenuWorld.h"
#include "engine/ParticleSystem.h"
#include "engine/Settings.h"
#include "foundation/NotificationSignals.h"
#include "hub/daily/TreasureChestHandler.h"

namespace ZVK {

using namespace Shared;

// Three gold pieces come every five seconds, whatever the segment.
struct IncomeTest : MenuWorld {
    IncomeTest()
        : MenuWorld([](Server::Tables& tables) {
              auto gold = std::make_shared<CurrencyPassiveIncome>();
              gold->Amount = 3;
              gold->Chance = 1;
              for (const auto& chapter : tables.Chapters)
                  for (const auto& segment : chapter->Segments) segment->PassiveIncome.Incomes = {gold};
          }) {}
    void Pass(TimeSpan time) {
        ServerTime = ServerTime + time;
        static_cast<ManualClock&>(Get<Clock>()).Advance(time);
    }
};

TEST_F(IncomeTest, TheChestFillsUntilItIsEmptied) {
    int reminders = 0;
    auto& signals = Get<SignalManager>();
    signals.Subscribe<ScheduleNotificationsSignal>(
        &signals, [&](const ScheduleNotificationsSignal& signal) { reminders += signal.Name == "claim_your_chest"; });
    Visit(MainTabScreen::Campaign);
    EXPECT_FALSE(Hand.Find("Chest/Open/1"));
    Pass(TimeSpan::FromMinutes(500));  // there is room for eight hours
    Visit(MainTabScreen::Campaign);
    EXPECT_TRUE(Hand.Find("Chest/Open/3"));

    int gold = Data().GetCurrency(CurrencyType::Gold);
    ASSERT_TRUE(Hand.Tap("Screen/Chest"));
    ASSERT_TRUE(Hand.WaitFor("Income/Panel"));
    EXPECT_EQ(Shown("Panel/Timer/Text"), "08:00:00/08:00:00");
    EXPECT_EQ(Shown("Rates/Gold/Text"), "36/min");
    EXPECT_EQ(Shown("Cells/Slot/Root/Amount"), "17.2K");
    ASSERT_TRUE(Hand.Tap("Panel/Collect"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Chest/Open/1"); }));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), gold + 17280);
    EXPECT_EQ(reminders, 1);

    Hand.Wait(1);
    ASSERT_TRUE(Hand.Tap("Screen/Chest"));
    ASSERT_TRUE(Hand.WaitFor("Income/Panel"));
    EXPECT_FALSE(Hand.Find("Cells/Slot"));
    ASSERT_TRUE(Hand.Tap("Income/Panel/Close"));
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Screen/Chest"));
    EXPECT_TRUE(Hand.WaitFor("Income/Panel"));
}

TEST_F(IncomeTest, AChestThatFillsWhileThePlayerLooksOnIsFullToo) {
    Visit(MainTabScreen::Campaign);
    Pass(TimeSpan::FromMinutes(500));
    ASSERT_TRUE(Hand.Tap("Screen/Chest"));
    ASSERT_TRUE(Hand.Tap("Panel/Collect"));
    EXPECT_TRUE(Hand.Find("Chest/ManyCoins")->Get<ParticleSystem>()->IsPlaying());
}

TEST_F(IncomeTest, ALateAnswerFillsNoEmptiedChest) {
    Pass(TimeSpan::FromMinutes(500));
    Visit(MainTabScreen::Campaign);
    ASSERT_TRUE(Hand.Tap("Screen/Chest"));
    ASSERT_TRUE(Hand.WaitFor("Income/Panel"));
    WaitForServer();
    Game.SetMood(Server::Mood::Cut, 2);  // the claim's answer, and how much there is by then
    ASSERT_TRUE(Hand.Tap("Panel/Collect"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(2);
    EXPECT_FALSE(Hand.Find("Chest/Open/1"));
}

TEST_F(IncomeTest, AChestThatTheServerKeepsShutSaysSo) {
    Visit(MainTabScreen::Campaign);
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Screen/Chest"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Told == Lines{"popup.not_done"}; }));
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Screen/Chest"));
    EXPECT_TRUE(Hand.WaitFor("Income/Panel"));
}

TEST_F(IncomeTest, ALockedChestTellsWhenItOpens) {
    Visit(MainTabScreen::Campaign);
    Get<Scenes>().Active()->GetAll<TreasureChestHandler>().at(0)->DisableTreasureChestButton();
    ASSERT_TRUE(Hand.Tap("Screen/Chest"));
    Hand.Wait(0.3);
    EXPECT_EQ(Told.size(), 1u);
    EXPECT_EQ(Game.Requests("CalculatePassiveIncome"), 0);
}

TEST_F(IncomeTest, AFasterIncomeIsToldOnce) {
    Visit(MainTabScreen::Campaign);
    EXPECT_FALSE(Hand.Find("Faster/Notice")) << "nothing to compare it with";
    Get<Settings>().SetFloat("PlayerPassiveIncome", 12);
    Visit(MainTabScreen::Campaign);
    EXPECT_EQ(Shown("Notice/Before"), "+12/m");
    EXPECT_EQ(Shown("Notice/Now"), "+36/m");
    Visit(MainTabScreen::Campaign);
    EXPECT_FALSE(Hand.Find("Faster/Notice"));
}

}  // namespace ZVK

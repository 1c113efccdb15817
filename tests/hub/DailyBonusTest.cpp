#include "DailyWorld.h"
#include "data/events/EventDataManager.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/Landing.h"
#include "data/quests/QuestDataManager.h"
#include "engine/widgets/Text.h"
#include "foundation/StartupActionQueueService.h"
#include "foundation/UiLayerSaverService.h"
#include "hub/daily/DailyBonusCardHandler.h"
#include "hub/daily/DailyBonusUiHandler.h"

namespace ZVK {

struct DailyBonusTest : DailyWorld {
    // The days that are shown, and what is written over the main reward.
    std::pair<std::vector<int>, std::string> Calendar() {
        std::vector<int> days;
        std::string main;
        for (auto* card : Stage->GetAllBelow<DailyBonusCardHandler>()) {
            if (!card->Object().IsActiveInHierarchy()) continue;
            days.push_back(card->LoginDataModel().Day);
            if (card->IsMainRewardCard()) main = card->Object().Find("Day")->Get<Text>()->Value();
        }
        std::ranges::sort(days);
        return {days, main};
    }
};

TEST_F(DailyBonusTest, OpensByItselfAndGivesTodaysRewardOnce) {
    Stage->Add<StartupActionQueueService>();
    auto& screen = Build<DailyBonusUiHandler>("daily/daily-bonus");
    // He has come back to another screen, and a notice lies over it.
    auto& signals = Get<SignalManager>();
    auto &other = Stage->Add<BaseUiHandler>(), &notice = Stage->Add<BaseUiHandler>();
    signals.Fire(SetUiLayerSignal(UiLayer::Overlay, &other));
    signals.Fire(SetUiLayerSignal(UiLayer::Popup, &notice));
    Hand.Wait(1);
    EXPECT_FALSE(screen.IsOpened());
    for (auto* view : {&notice, &other}) signals.Fire(SetLastUiLayerSignal(view));
    Hand.Wait(0.1);
    signals.Fire(SetUiLayerSignal(UiLayer::Popup, &notice));  // he goes on at once
    Hand.Wait(1);
    EXPECT_FALSE(screen.IsOpened());
    signals.Fire(SetLastUiLayerSignal(&notice));
    ASSERT_TRUE(Hand.WaitFor("Content/Main"));
    bool isNext = false;
    signals.Fire(RegisterActionQueueSignal({&screen, [&](Callback<>) { isNext = true; }}));

    ASSERT_TRUE(Hand.Tap("Rows/Days/Day/Claim"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_TRUE(Hand.Tap("Rows/Days/Day/Claim"));  // before it has its stamp
    ASSERT_TRUE(Hand.WaitFor("Day/Claimed/Stamp"));
    EXPECT_FALSE(Hand.Find("Reward/Panel"));
    EXPECT_FALSE(isNext);
    EXPECT_TRUE(Hand.WaitUntil([&] { return !screen.Object().IsActive(); }, 2));
    EXPECT_TRUE(isNext);
    EXPECT_EQ(Player().LoginStatus.Day, 2);
    EXPECT_EQ(Get<PlayerDataManager>().GetItemCount("TCK001"), 1);

    // On the next visit of the main menu it stays closed, and opened by hand it has nothing more to give.
    Enter();
    Stage->Add<StartupActionQueueService>();
    auto& again = Build<DailyBonusUiHandler>("daily/daily-bonus");
    Hand.Wait(1);
    EXPECT_FALSE(again.IsOpened());
    again.ShowWithoutQueue();
    ASSERT_TRUE(Hand.WaitFor("Day/Claimed/Stamp"));
    EXPECT_FALSE(Hand.Find("Day/Claim"));
}

TEST_F(DailyBonusTest, ShowsAWeekFirstThenFourWeeksThenWeekByWeek) {
    auto& screen = Build<DailyBonusUiHandler>("daily/daily-bonus");
    struct Case {
        int LoginDay, First, Last;
        std::string Main;
    };
    for (const Case& c : std::initializer_list<Case>{{1, 1, 7, "Day 7"}, {7, 1, 7, "Day 7"}, {8, 1, 28, "Day 28"},
             {28, 1, 28, "Day 28"}, {30, 29, 35, "Day 7"}}) {
        Player().LoginStatus.Day = c.LoginDay;
        screen.ShowWithoutQueue();
        auto [days, main] = Calendar();
        ASSERT_EQ(days.size(), static_cast<size_t>(c.Last - c.First + 1)) << c.LoginDay;
        EXPECT_EQ(days.front(), c.First);
        EXPECT_EQ(days.back(), c.Last);
        EXPECT_EQ(main, c.Main);
        Hand.Wait(0.5);
        EXPECT_TRUE(Hand.WaitFor("Day/Claim", 0)) << "today's card isn't in sight on day " << c.LoginDay;
        screen.OnBackButtonPressed();
        Hand.Wait(0.5);
    }
}

TEST_F(DailyBonusTest, AMainRewardLeadsToTheNextCalendar) {
    Player().LoginStatus.Day = 7;
    auto& screen = Build<DailyBonusUiHandler>("daily/daily-bonus");
    screen.ShowWithoutQueue();
    ASSERT_TRUE(Hand.Tap("Main/Day"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return !screen.IsOpened(); }));
    EXPECT_EQ(Calendar().first.size(), 28u);
    Hand.Wait(1.9);
    EXPECT_TRUE(screen.Object().IsActive());
    EXPECT_FALSE(Hand.Find("Main/Day/Claimed")) << "the next main reward is still to come";
    EXPECT_TRUE(Hand.WaitUntil([&] { return !screen.Object().IsActive(); }, 0.5));
}

TEST_F(DailyBonusTest, WhoLooksAtAnotherDayKeepsItOpen) {
    auto& screen = Build<DailyBonusUiHandler>("daily/daily-bonus");
    screen.ShowWithoutQueue();
    ASSERT_TRUE(Hand.Tap("Day/Claim"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return !screen.IsOpened(); }));
    ASSERT_TRUE(Hand.Tap("Main/Day"));
    EXPECT_TRUE(Hand.WaitFor("Tooltip/Panel"));
    Hand.Wait(3);
    EXPECT_TRUE(screen.Object().IsActive());
}

TEST_F(DailyBonusTest, TheNextCalendarHasRoomWhenItIsLookedAt) {
    Player().LoginStatus.Day = 7;
    auto& screen = Build<DailyBonusUiHandler>("daily/daily-bonus");
    screen.ShowWithoutQueue();
    ASSERT_TRUE(Hand.Tap("Main/Day"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return !screen.IsOpened(); }));
    EXPECT_TRUE(Hand.Find("Content/Week"));
    ASSERT_TRUE(Hand.Tap("Main/Day"));
    EXPECT_TRUE(Hand.WaitFor("Tooltip/Panel"));
    Hand.Wait(3);
    EXPECT_TRUE(screen.Object().IsActive());
    EXPECT_FALSE(Hand.Find("Content/Week"));
    EXPECT_FALSE(Hand.Find("Content/Evening"));
}

TEST_F(DailyBonusTest, TheStampIsTodaysAlsoWhenTheRecordWasLoadedMeanwhile) {
    auto& screen = Build<DailyBonusUiHandler>("daily/daily-bonus");
    screen.ShowWithoutQueue();
    ASSERT_TRUE(Hand.Tap("Day/Claim"));
    ASSERT_TRUE(Hand.WaitFor("Reward/Panel/Buttons/Collect"));
    Get<SignalManager>().Fire(PlayerDataReloadedSignal());
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    ASSERT_TRUE(Hand.WaitFor("Day/Claimed/Stamp"));
    for (auto* card : Stage->GetAllBelow<DailyBonusCardHandler>())
        if (card->Object().IsActiveInHierarchy())
            EXPECT_EQ(card->Object().Find("Claimed")->IsActive(), card->LoginDataModel().Day == 1);
}

TEST_F(DailyBonusTest, ItsLessonOpensItAlsoForThoseWhoHaveLooked) {
    Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
    auto& screen = Build<DailyBonusUiHandler>("daily/daily-bonus");
    screen.ShowWithoutQueue();
    Hand.Wait(0.5);
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitUntil([&] { return !screen.Object().IsActive(); }));
    screen.ForceOpen();
    EXPECT_TRUE(Hand.WaitFor("Content/Main"));
}

TEST_F(DailyBonusTest, AScreenThatIsHiddenLetsOthersGoOn) {
    auto& screen = Build<DailyBonusUiHandler>("daily/daily-bonus");
    bool isBack = false;
    screen.AddBackListener({&screen, [&] { isBack = true; }});
    Get<Landing>().QuickMenu = QuickMenu::DAILYBONUS;
    screen.ShowWithoutQueue();
    screen.Object().SetActive(false);
    EXPECT_TRUE(isBack);
    EXPECT_EQ(Get<Landing>().QuickMenu, QuickMenu::NONE);
}

}  // namespace ZVK

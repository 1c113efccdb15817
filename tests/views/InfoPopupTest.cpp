#include "City.h"
#include "engine/Clock.h"
#include "foundation/StartupSignals.h"
#include "foundation/StoryNarrationUIHandler.h"
#include "records/Rewards.h"
#include "views/popups/PlainPopups.h"

using namespace ZVK;

namespace {

using namespace Shared;
using InfoPopupTest = City;

std::vector<std::shared_ptr<RewardItem>> Gold(std::initializer_list<int> amounts) {
    std::vector<std::shared_ptr<RewardItem>> rewards;
    for (int amount : amounts) rewards.push_back(std::make_shared<CurrencyRewardItem>(CurrencyType::Gold, amount));
    return rewards;
}

TEST_F(InfoPopupTest, RewardsAreCollectedOnceAndWaitForThoseBeforeThem) {
    auto amounts = [this] {
        std::string text;
        for (auto& slot : Hand.Find("Reward/Panel/Window/Cells")->Children())
            if (slot->IsActive()) text += slot->Find("Root/Amount")->Get<Text>()->Value() + " ";
        return text;
    };
    Callback<> close;
    Signals.Fire(DisplayRewardPopupSignal(
        Gold({1, 2, 3}), Say("first"), {&Player, [&](Callback<> whenDone) { close = whenDone; }}));
    Signals.Fire(DisplayRewardPopupSignal(Gold({4, 5}), Say("second")));
    Hand.Wait(0.5);
    EXPECT_EQ(amounts(), "1 2 3 ");
    ASSERT_TRUE(Hand.Tap("Buttons/Collect"));
    Hand.Tap("Buttons/Collect", 0.1);
    Hand.Wait(0.5);
    EXPECT_EQ(amounts(), "1 2 3 ");
    EXPECT_EQ(Heard, "first ");
    close();
    Hand.Wait(0.8);
    EXPECT_EQ(amounts(), "4 5 ");

    // A tap on a reward explains it, in front of the others.
    ASSERT_TRUE(Hand.Tap("Cells/Slot/Root"));
    Hand.Wait(0.5);
    EXPECT_EQ(TextOf("Head/Name"), "Gold");
    ASSERT_TRUE(Hand.Tap("Tooltip/Veil"));
    Hand.PressBack();  // collects too
    Hand.Wait(0.5);
    EXPECT_EQ(Heard, "first second ");
    EXPECT_FALSE(Hand.Find("Reward"));
}

TEST_F(InfoPopupTest, ATooltipSaysWhatAnyRewardIs) {
    auto item = [](const char* id) {
        auto reward = std::make_shared<GameItemRewardItem>();
        reward->ItemId = id;
        reward->Amount = 5;
        return reward;
    };
    struct {
        DisplayTooltipPopup Signal;
        std::string Expected;
    } cases[] = {
        {DisplayTooltipPopup(item("SHA130")), "3-star shard|Consumable|<color=#FFB140>3-star shard</color> x5"},
        {DisplayTooltipPopup(std::make_shared<ExpRewardItem>()),
            "Experience||It raises your own level, and every level brings a gift."},
        {DisplayTooltipPopup("Oil", "Fuel", "TCK001", "For lanterns"), "Oil|Fuel|For lanterns"},
    };
    for (const auto& [signal, expected] : cases) {
        Signals.Fire(signal);
        Hand.Wait(0.1);
        EXPECT_EQ(
            TextOf("Head/Name") + "|" + TextOf("Head/Kind") + "|" + TextOf("Tooltip/Panel/Description"), expected);
    }
}

TEST_F(InfoPopupTest, ANarrationTurnsItsPagesByTapsOrByItself) {
    for (bool isManual : {true, false}) {
        SceneObject& overlay = *App.Get<Layouts>().Build("overlays/story-narration", *Hand.Find("Interface/Popup"));
        auto& narration = *overlay.Get<StoryNarrationUIHandler>();
        narration.SetOnTaskDoneCallback(Say("done"));
        narration.SetContentData(
            std::make_shared<StoryNarrationUIData>(isManual, std::vector<std::string>{"one", "two"}));
        overlay.Get<BaseUiHandler>()->FadeIn();
        for (const char* page : {"one", "two"}) {
            ASSERT_TRUE(Hand.WaitUntil([&] { return TextOf("StoryNarration/Page") == page; }, 6));
            if (!isManual) continue;
            Hand.TapAt({360, 300});  // too early
            ASSERT_TRUE(Hand.WaitFor("StoryNarration/Continue", 1));
            Hand.TapAt({360, 300});
        }
        Hand.Wait(isManual ? 1 : 5);
        EXPECT_EQ(std::exchange(Heard, ""), "done ");
        overlay.Destroy();
    }
}

TEST_F(InfoPopupTest, AGuestIsRemindedADayLaterToConnectAnAccount) {
    auto& popups = App.Get<PopupManager>();
    auto& clock = static_cast<ManualClock&>(App.Get<Clock>());
    popups.DisplayStartupPopups();  // the first time only counts from here
    Hand.Wait(1.5);
    EXPECT_EQ(Shown(), "");
    clock.Advance(TimeSpan::FromHours(25));
    popups.DisplayStartupPopups();
    Hand.Wait(1.5);
    bool isNext = false;
    Signals.Fire(RegisterActionQueueSignal({&Signals, [&](Callback<> done) {
                                                isNext = true;
                                                done();
                                            }}));
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    EXPECT_EQ(App.Get<FakeLogin>().Bindings, 1);
    EXPECT_FALSE(isNext) << "it would lie behind the login";
    Signals.Fire(ShowPopupSignal("popup.account_linked"));
    Signals.Fire(LateBindingSignal());
    Hand.Wait(0.5);
    EXPECT_FALSE(isNext) << "it would lie behind the notice";
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    EXPECT_TRUE(isNext);
    App.Get<FakeLogin>().Bindings = 0;  // he is told once, whatever came of it
    popups.DisplayStartupPopups();
    Hand.Wait(1.5);
    EXPECT_EQ(Shown(), "");
}

TEST_F(InfoPopupTest, APopupOfTheQueueIsShownAsItIsAndCanBeClosed) {
    SceneObject& notice = *App.Get<Layouts>().Build("popups/plain-notice", *Hand.Find("Interface/Popup"));
    notice.SetActive(false);
    auto& popups = App.Get<PopupManager>();
    popups.AddPopup(*notice.Get<NoticePopupUiHandler>(), false);
    popups.DisplayPopups();
    Hand.Wait(0.5);
    EXPECT_TRUE(notice.IsActive());
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_FALSE(notice.IsActive());
}

}  // namespace

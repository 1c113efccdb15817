#include "City.h"
#include "data/requests/SystemRequests.h"
#include "engine/widgets/Button.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/LoadingSignals.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StartupSignals.h"
#include "foundation/UiLayerSaverService.h"
#include "foundation/UiSignals.h"
#include "records/Rewards.h"
#include "shell/scenes/LoadingScreenHandler.h"

#include <thread>

using namespace ZVK;

namespace {

using PopupTest = City;

ShowPopupSignal Notice(std::string text, Callback<> ok = {}) {
    ShowPopupSignal notice;
    notice.Content = std::move(text);
    notice.OkAction = std::move(ok);
    return notice;
}

TEST_F(PopupTest, AQuestionOpensOverTheScreenAndTheBackKeySaysNo) {
    ShowChoicePopupSignal question("popup.close_app", {}, Say("yes"), Say("no"));
    question.OnHide = Say("hidden");
    Signals.Fire(question);
    Hand.Wait(0.5);
    EXPECT_EQ(TextOf("Ribbon/Title"), "Leave the game?");
    EXPECT_FALSE(Hand.Tap("Main/Tower", 0.2));

    Signals.Fire(SetLanguageSignal(Language::ID));
    EXPECT_EQ(TextOf("Ribbon/Title"), "Keluar dari permainan?");
    EXPECT_EQ(TextOf("Buttons/No/Label"), "Tetap di sini");

    Hand.PressBack();
    EXPECT_EQ(Heard, "hidden no ");
    EXPECT_TRUE(Hand.Tap("Main/Tower"));
}

TEST_F(PopupTest, TwoQuickTapsDontAnswerTwoQuestions) {
    for (bool isCostly : {false, true}) {
        ShowChoicePopupSignal second("popup.close_app", {}, Say("yes"));
        second.IsCostly = isCostly;
        Callback<> askAgain = {&Signals, [this, second] { Signals.Fire(second); }};
        Signals.Fire(ShowChoicePopupSignal("popup.close_app", {}, askAgain));
        Hand.Wait(1);
        Vector2 yes = Hand.Find("Question/Panel/Buttons/Yes")->ScreenArea().Center();
        Hand.TapAt(yes);
        Hand.Wait(isCostly ? 0.6 : 0.3);
        Hand.TapAt(yes);
        EXPECT_EQ(Heard, "");
        Hand.Wait(isCostly ? 0.8 : 0.2);
        Hand.TapAt(yes);
        Hand.Wait(0.5);
        EXPECT_EQ(std::exchange(Heard, ""), "yes ");
    }
}

TEST_F(PopupTest, ThreeNoticesAtOnceAreShownOneAfterAnother) {
    Signals.Fire(Notice("one", Say("one")));
    Signals.Fire(Notice("two"));
    Signals.Fire(Notice("three", Say("three")));
    Hand.Wait(0.5);
    EXPECT_EQ(Shown(), "one");
    EXPECT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    EXPECT_EQ(Shown(), "two");
    Hand.PressBack();  // counts as OK
    EXPECT_EQ(Shown(), "three") << "the city would shine up between the two";
    EXPECT_EQ(Heard, "one ");
    Hand.Wait(0.5);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(Heard, "one three ");
}

TEST_F(PopupTest, ALineThatGoesByItselfIsSaidOnceAndHoldsNobodyUp) {
    for (int taps = 0; taps < 5; ++taps) Signals.Fire(ShowTimedPopupSignal("popup.not_done"));
    Signals.Fire(ShowChoicePopupSignal("popup.close_app", {}, {}, Say("no")));
    Hand.Wait(0.5);
    EXPECT_TRUE(Hand.Find("TimedNotice/Panel"));
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_EQ(Heard, "no ");
    EXPECT_TRUE(Hand.Find("TimedNotice/Panel"));
    Hand.Wait(2);
    EXPECT_TRUE(Hand.Find("TimedNotice/Panel"));  // so many letters take another second
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("TimedNotice/Panel"));

    // Unless the next one waits.
    for (const char* line : {"popup.not_done", "popup.summon_failed"}) Signals.Fire(ShowTimedPopupSignal(line));
    Hand.Wait(0.5);
    std::string first = TextOf("TimedNotice/Panel/Content");
    Hand.Wait(2.7);
    EXPECT_NE(TextOf("TimedNotice/Panel/Content"), first);
}

TEST_F(PopupTest, ANoticeThatCameWithARewardIsStillSeenAfterIt) {
    Signals.Fire(Notice("one"));
    Signals.Fire(
        DisplayRewardPopupSignal({std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Gold, 5)}));
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Hand.Wait(0.5);
    EXPECT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
}

TEST_F(PopupTest, ARewardThatWaitsForTheServerShowsThatItDoes) {
    Callback<> close;
    auto gold = std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Gold, 5);
    Signals.Fire(DisplayRewardPopupSignal({gold}, {}, Step{&Signals, [&](Callback<> done) { close = done; }}));
    Signals.Fire(DisplayRewardPopupSignal({gold}));
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Hand.Wait(0.5);
    SceneObject& button = *Hand.Find("Reward/Panel/Buttons/Collect");
    EXPECT_FALSE(button.Get<Button>()->IsInteractable());
    close();
    Hand.Wait(1);
    EXPECT_TRUE(button.Get<Button>()->IsInteractable());  // for the next one
    EXPECT_EQ(button.Find("Loading")->Opacity, 0);
}

// Whatever is asked for, the notice behind it comes in the end.
TEST_F(PopupTest, EveryRequestLetsTheNextOneCome) {
    auto& campaign = App.Get<FakeCampaign>();
    std::function<void()> requests[] = {
        [&] { Signals.Fire(ShowTimedPopupSignal("popup.summon_failed")); },
        [&] { Signals.Fire(ShowElixirUsedPopupSignal()); },
        [&] {
            Signals.Fire(UnderMaintenanceSignal("popup.under_maintenance", MaintenancePopupType::PreMaintenance, {}));
        },
        [&] {
            Signals.Fire(UnderMaintenanceSignal("popup.under_maintenance", MaintenancePopupType::PreMaintenance, {}));
        },
        [&] {
            campaign.IsPlaying = true;
            Signals.Fire(UnderMaintenanceSignal(MaintenancePopupType::Maintenance, "Back at six"));
            campaign.IsPlaying = false;
        },
        [&] {
            Signals.Fire(UnderMaintenanceSignal(MaintenancePopupType::Maintenance, "Back at six"));
            Hand.Wait(0.5);
            Hand.PressBack();
            EXPECT_EQ(Shown(), "Back at six");
            EXPECT_EQ(TextOf("Maintenance/Panel/Buttons/Yes/Label"), "Quit");
            campaign.OnVNStartsPlaying();
        },
        [&] { Signals.Fire(ShowInformationSignal(InformationType::Tower)); },
        [&] { Signals.Fire(ShowWatchAdsPopupSignal("popup.close_app")); },
        [&] { Signals.Fire(ShowEndStoryPopupSignal()); },
        [&] { Signals.Fire(ShowLockedFeaturePopupSignal(TutorialMenuLock::TOWER)); },
        [&] { Signals.Fire(ShowChosenPopupSignal({&Player, [](ShowChosenPopupSignal::Choice&) {}})); },
    };
    for (size_t i = 0; i < std::size(requests); ++i) {
        requests[i]();
        Signals.Fire(Notice("next"));
        Hand.Wait(0.5);
        for (int turn = 0; turn < 8 && Shown() != "next"; ++turn) {
            Hand.PressBack();
            Hand.Wait(0.5);
        }
        EXPECT_EQ(Shown(), "next") << i;
        Hand.PressBack();
        Hand.Wait(0.5);
    }
}

TEST_F(PopupTest, ASpendingQuestionIsAnsweredOnceAndLetsNoticesAboutItsRequestThrough) {
    Callback<> done;
    Step spend{&Player, [&](Callback<> whenDone) {
                   Heard += "spent ";
                   done = whenDone;
                   Signals.Fire(Notice("No answer", Say("again")));
               }};
    ShowSpendingNoticePopupSignal question("popup.skin_buy_warning", true, spend);
    question.OnHide = Say("hidden");
    Signals.Fire(question);
    Signals.Fire(question);
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("SpendingNotice/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    EXPECT_EQ(Shown(), "No answer");
    Hand.PressBack();
    Hand.Wait(0.5);
    // It still waits, and takes no other answer.
    EXPECT_TRUE(Hand.Find("SpendingNotice/Panel"));
    Hand.Tap("SpendingNotice/Panel/Buttons/Yes", 0.1);
    Hand.Tap("SpendingNotice/Panel/Buttons/No", 0.1);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_EQ(Heard, "spent again ");

    done();
    done();
    Hand.Wait(0.5);
    EXPECT_EQ(Heard, "spent again hidden ");
    // The second question has waited for its turn.
    EXPECT_EQ(Hand.Find("SpendingNotice/Panel/Buttons/Yes")->Find("Loading")->Opacity, 0);
    ASSERT_TRUE(Hand.Tap("SpendingNotice/Panel/Buttons/No"));
    Hand.Wait(0.5);
    EXPECT_EQ(Heard, "spent again hidden hidden ");
    EXPECT_FALSE(Hand.Find("SpendingNotice"));
}

TEST_F(PopupTest, TheStoryGoesOnWhenNothingElseIsToBeRead) {
    ShowEndStoryPopupSignal end;
    end.OkAction = Say("on");
    Signals.Fire(end);
    Signals.Fire(Notice("a gift", Say("gift")));
    for (int i = 0; i < 2; ++i) {
        Hand.Wait(0.5);
        EXPECT_EQ(Heard, "");
        Hand.PressBack();
    }
    Hand.Wait(0.5);
    EXPECT_EQ(Heard, "on gift ");
}

TEST_F(PopupTest, ASceneChangesOnceTheCurtainIsClosedAndEveryoneIsCalledWhenItIsOpen) {
    auto& scenes = App.Get<Scenes>();
    auto cover = [this] { return Hand.Find("Curtain/Cover"); };
    EXPECT_FALSE(cover());
    Signals.Fire(Notice("Stays"));
    Signals.Fire(GlobalFadeOutSignal({&Player, [&] {
                                          EXPECT_TRUE(cover() && cover()->Opacity == 1);
                                          scenes.Load("Tower");
                                      }}));
    Signals.Fire(SetGlobalFadeInCallbackSignal(Say("first"), 0.5f));
    Signals.Fire(SetGlobalFadeInCallbackSignal(Say("second")));
    Hand.Wait(0.1);
    EXPECT_EQ(scenes.Active()->Name(), "City");
    ASSERT_TRUE(Hand.WaitUntil([&] { return scenes.Active()->Name() == "Tower"; }, 1));
    EXPECT_TRUE(cover());
    EXPECT_EQ(Heard, "");
    Hand.Wait(0.6);
    EXPECT_FALSE(cover());
    EXPECT_EQ(Heard, "second ");
    Hand.Wait(0.5);
    EXPECT_EQ(Heard, "second first ");
    EXPECT_EQ(Shown(), "Stays");
}

TEST_F(PopupTest, ACurtainThatOpensAndClosesWithinAFrameIsClosed) {
    Signals.Subscribe<AnrSlowLoadingSignal>(&Player, [this] { Heard += "slow "; });
    Signals.Fire(GlobalFadeOutSignal(Say("closed")));
    Hand.Wait(0.5);
    Signals.Fire(GlobalFadeInSignal());
    Signals.Fire(GlobalFadeOutSignal(Say("again")));
    Hand.Wait(0.5);
    EXPECT_EQ(Heard, "closed again ");
    EXPECT_TRUE(Hand.Find("Curtain/Cover"));

    Signals.Fire(GlobalFadeInSignal());
    Hand.Wait(7);
    App.Get<Scenes>().Load("Tower");  // which nobody has waited for
    Hand.Wait(0.5);
    EXPECT_EQ(Heard, "closed again ");
}

TEST_F(PopupTest, AQuestionCanBeAnsweredWhileThePlayerWaits) {
    // What can't be tapped doesn't hear of the back key either.
    Signals.Subscribe<CloseAppSignal>(&Player, [this] { Heard += "end "; });
    Hand.Find("Waiting/Loading")->Get<LoadingScreenHandler>()->EnableLoadingScreen();
    Signals.Fire(StartLoadingSignal());
    Hand.Wait(0.1);
    EXPECT_FALSE(Hand.Tap("Main/Tower", 0.1));
    Hand.PressBack();
    Signals.Fire(Notice("No answer", Say("again")));
    Hand.Wait(0.1);
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes", 1));
    Hand.Wait(0.5);
    Signals.Fire(EndLoadingSignal());

    Signals.Fire(GlobalFadeOutSignal());
    Hand.PressBack();
    Hand.Wait(0.5);
    Hand.PressBack();
    EXPECT_FALSE(Hand.Tap("Main/Tower", 0.1));
    Signals.Fire(Notice("No answer", Say("again")));
    Hand.Wait(0.5);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_EQ(Heard, "again again ");
    EXPECT_FALSE(Hand.Tap("Main/Tower", 0.1));
}

TEST_F(PopupTest, AnOpenQuestionStaysInFrontOfWhateverOpensByItself) {
    auto& layers = App.Get<IUiLayerSaverService>();
    Signals.Fire(Notice("Stays"));
    Hand.Wait(0.5);
    App.Get<Scenes>().Load("Tower");
    Hand.Wait(0.5);
    EXPECT_EQ(layers.GetCurrentUiLayer(), UiLayer::Popup);

    SceneObject* overlay = App.Get<Scenes>().Active()->Find("Interface/Overlay");
    auto& screen = overlay->AddChild("Screen").Add<BaseScreenUiHandler>();
    screen.SetUiBackgroundHandler(overlay->Get<UiBackgroundHandler>());
    screen.Show();
    Hand.Wait(0.5);
    EXPECT_EQ(layers.GetCurrentUiLayer(), UiLayer::Popup);
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes", 0));
    Hand.Wait(0.5);
    EXPECT_EQ(layers.GetCurrentUiLayer(), UiLayer::Overlay);
    EXPECT_TRUE(Hand.Find("Overlay/Still") && Hand.Find("Overlay/Still")->Get<Image>()->Shown);
    screen.Hide();
    Hand.Wait(0.5);
    EXPECT_EQ(layers.GetCurrentUiLayer(), UiLayer::Main);
    Signals.Fire(Notice("The next one"));
    EXPECT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes", 1));
}

struct FirstFrameTest : City {
    void SetUp() override {}
};
TEST_F(FirstFrameTest, APlayerWithoutServerIsToldSo) {
    App.Get<SystemRequestManager>().SystemCheck({&Player, [](std::shared_ptr<SystemCheckResponse>) {}});
    App.Get<Scenes>().Load("City");
    // The refusal comes when the system likes, so real time has to pass as well.
    auto isTold = [this] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return TextOf("Notice/Panel/Paper/Ribbon/Title") == "No connection";
    };
    EXPECT_TRUE(Hand.WaitUntil(isTold, 60));
}

TEST_F(PopupTest, ABlackScreenOpensOnlyForWhoeverForcesIt) {
    auto isCovered = [this] { return Hand.Find("Curtain/Cover") != nullptr; };
    Signals.Fire(GlobalBlackOutSignal(true));
    Hand.Wait(0.5);
    Signals.Fire(GlobalFadeInSignal(false, 1, Say("refused")));
    EXPECT_EQ(Heard, "refused ");
    Hand.Wait(2);
    EXPECT_TRUE(isCovered());
    Signals.Fire(GlobalFadeInSignal(true, 1, Say("lost")));
    Signals.Fire(GlobalFadeInSignal(true, 2, Say("opened")));  // of two that wait, the last one counts
    Hand.Wait(1.5);
    EXPECT_TRUE(isCovered());
    Hand.Wait(1.5);
    EXPECT_FALSE(isCovered());
    EXPECT_EQ(Heard, "refused opened ");

    // Afterwards everyone may open it again, even before it is quite closed.
    Signals.Fire(GlobalFadeOutSignal());
    Signals.Fire(GlobalFadeInSignal());
    Hand.Wait(1.5);
    EXPECT_FALSE(isCovered());
}

}  // namespace

#include "../hub/DailyWorld.h"
#include "data/player/DailyBonusDataManager.h"
#include "engine/Settings.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"
#include "foundation/SharingButtonUI.h"

namespace ZVK {

using SharingTest = DailyWorld;

TEST_F(SharingTest, OnlyThePictureShowsWhereItComesFrom) {
    Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
    Get<LocalSettingsUtility>().SaveTutorial(100);
    Get<Scenes>().Load("Main");  // whose cameras take the picture
    Hand.Wait(0.5);
    SceneObject& menu = *Get<Layouts>().Build("gallery/share", *Get<Scenes>().Active()->Find("Interface/Main"));
    SceneObject& button = *menu.Find("Share");
    button.Get<SharingButtonUI>()->ManualSetButtonID("VN_CAMPAIGN_SHARE");
    auto parts = [&] {
        return std::string(button.IsActive() ? "button " : "") + (menu.Find("Hidden")->IsActive() ? "menu" : "") +
               (menu.Find("Signature")->IsActive() ? "signature" : "");
    };
    EXPECT_EQ(parts(), "button menu");
    auto& signals = Get<SignalManager>();
    std::string during, told;
    signals.Subscribe<StartScreenshotSignal>(&signals, [&] { during = parts(); });
    signals.Subscribe<ShowTimedPopupSignal>(&signals, [&](const ShowTimedPopupSignal& toast) { told = toast.Content; });
    ASSERT_TRUE(Hand.Tap("Shared/Share"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return signals.IsInHistory<FinishScreenshotSignal>(); }, 1));
    EXPECT_EQ(during, "signature");
    EXPECT_EQ(parts(), "button menu");
    EXPECT_EQ(told, "The picture couldn't be saved") << "nobody plays here, so there is no folder";
    EXPECT_EQ(Get<Settings>().GetText("_ShareProgress_"), R"({"shareCount":1})");

    // The next picture doesn't show what was said about this one.
    SceneObject& notices = *Hand.Find("Global/Notices");
    EXPECT_EQ(notices.Opacity, 1);
    signals.Subscribe<StartScreenshotSignal>(&signals, [&] { EXPECT_EQ(notices.Opacity, 0); });
    ASSERT_TRUE(Hand.Tap("Shared/Share"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return notices.Opacity == 1; }, 1));
}

}  // namespace ZVK

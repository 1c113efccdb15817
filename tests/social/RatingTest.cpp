#include "../hub/DailyWorld.h"
#include "data/player/DailyBonusDataManager.h"
#include "engine/Device.h"
#include "engine/Time.h"
#include "engine/widgets/Button.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/StartupSignals.h"
#include "hub/HubSignals.h"
#include "server/Tables.h"
#include "social/rating/PopUpRatingUiHandler.h"
#include "social/rating/RatingSignals.h"
#include "story/CampaignPlayer.h"

namespace ZVK {

// The main menu of a player whose opinion the server wants to have at once.
struct RatingTest : DailyWorld {
    RatingTest() : DailyWorld([](Server::Tables& tables) { tables.Settings.RatingAfterDays = 0; }) {}

    void SetUp() override {
        DailyWorld::SetUp();
        Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
        Get<LocalSettingsUtility>().SaveTutorial(100);
        Get<Scenes>().Load("Main");
        ASSERT_TRUE(Hand.WaitFor("Rating/Panel/Submit"));
        Hand.Wait(0.5);
    }
    int Lit() { return Hand.Find("Rating/Panel/Stars")->Get<RatingStarUiHandler>()->Rating(); }
    bool CanSubmit() { return Hand.Find("Rating/Panel/Submit")->Get<Button>()->IsInteractable(); }
    const std::vector<std::string>& Opened() { return dynamic_cast<SimulatedDevice&>(Get<Device>()).OpenedUrls; }
};

TEST_F(RatingTest, WhoHasWishesIsAskedForThem) {
    EXPECT_FALSE(CanSubmit());
    for (auto [star, lit] : {std::pair("3", 3), {"3", 2}, {"1", 0}, {"4", 4}}) {
        Hand.Wait(0.3);
        ASSERT_TRUE(Hand.Tap(std::string("Stars/") + star));
        EXPECT_EQ(Lit(), lit);
        EXPECT_EQ(CanSubmit(), lit > 0);
    }
    ASSERT_TRUE(Hand.Tap("Rating/Panel/Submit"));
    ASSERT_TRUE(Hand.WaitFor("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(Opened(), std::vector<std::string>{"http://127.0.0.1:8640/pages/#survey"});
}

TEST_F(RatingTest, WhoLovesTheGameIsLedToTheStore) {
    for (int taps = 0; taps < 2; ++taps) ASSERT_TRUE(Hand.Tap("Stars/5"));  // in a hurry
    ASSERT_TRUE(Hand.Tap("Rating/Panel/Submit"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Opened().empty(); }));
    EXPECT_EQ(Opened().front(), "http://127.0.0.1:8640/pages/#store");
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Rating/Panel"); }));
    EXPECT_FALSE(Hand.Find("Notice/Panel"));
}

TEST_F(RatingTest, WhoPutsItOffIsLeftAlone) {
    auto& signals = Get<SignalManager>();
    ASSERT_TRUE(Hand.Tap("Stars/4"));
    Hand.PressBack();
    Hand.Wait(0.5);
    Get<Time>().UnscaledNow += 121;
    signals.Fire(ShowPopupRatingSignal());
    ASSERT_TRUE(Hand.WaitFor("Rating/Panel"));
    EXPECT_EQ(Lit(), 0);
    int asked = 0;
    signals.Subscribe<ShowPopupRatingSignal>(&signals, [&] { ++asked; });
    ASSERT_TRUE(Hand.Tap("Rating/Panel/Later"));
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Rating/Panel"));
    bool isNext = false;
    signals.Fire(RegisterActionQueueSignal({&signals, [&](Callback<> done) {
                                                isNext = true;
                                                done();
                                            }}));
    EXPECT_TRUE(Hand.WaitUntil([&] { return isNext; }, 1)) << "the queue goes on";
    Get<Time>().UnscaledNow += 121;
    signals.Fire(ChangeMainMenuSignal(MainTabScreen::Campaign, MainTabScreen::City));
    Hand.Wait(1);
    EXPECT_EQ(asked, 0);

    // An answer that took its time finds him elsewhere.
    signals.Fire(ChangeMainMenuSignal(MainTabScreen::City, MainTabScreen::Campaign));
    signals.Fire(ShowPopupRatingSignal());
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("Rating/Panel"));

    // Or in a story, which begins on the campaign's screen.
    signals.Fire(ChangeMainMenuSignal(MainTabScreen::Campaign, MainTabScreen::City));
    Get<CampaignPlayer>().PlaySegmentIndividually("0", "3", {}, {});
    signals.Fire(ShowPopupRatingSignal());
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("Rating/Panel"));
}

}  // namespace ZVK

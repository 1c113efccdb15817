// What greets the player on the main menu, what a new day does, and small things that scenes use.

#include "../ErrorLines.h"
#include "data/requests/NewDayListener.h"
#include "data/requests/RequestSignals.h"
#include "engine/Application.h"
#include "engine/Device.h"
#include "engine/ParticleSystem.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "foundation/BaseUiHandler.h"
#include "foundation/CustomErrorReportManager.h"
#include "foundation/GameClock.h"
#include "foundation/GameState.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/SceneComponents.h"
#include "foundation/StartupActionQueueService.h"
#include "records/Attachments.h"

#include <gtest/gtest.h>

using namespace ZVK;

namespace {

struct FakeTutorial : Service, ITutorialState {
    bool IsRunning = false;
    bool IsTutorialInProgress() const override { return IsRunning; }
    std::shared_ptr<const TutorialData> GetTutorialData(TutorialMenuLock) const override { return nullptr; }
};
struct FakeErrors : Service, IErrorManager {
    std::string Sent;
    void SendException(const std::string& message) override { Sent += message + "\n"; }
};

struct StartupTest : testing::Test {
    Application App{{.Device = std::make_shared<SdlGraphics>(360, 640),
        .ContentFolders = {SOURCE_DIR "/assets"},
        .Install = [](Container& container) {
            container.Bind<SignalManager>();
            container.Bind<FakeTutorial, ITutorialState>();
            container.Bind<FakeErrors, IErrorManager>();
            container.Bind<GameClock>();
            container.Bind<NewDayListener>();
            container.Bind<CustomErrorReportManager>();
        }}};
    SignalManager& Bus = App.Get<SignalManager>();
    Scene& Stage = App.Get<Scenes>().Lasting();
    Service Owner;
};

TEST_F(StartupTest, GreetingsTakeTurns) {
    std::string shown;
    std::vector<Callback<>> done;
    auto step = [&](std::string name) -> Callback<Callback<>> {
        return {&Owner, [&shown, &done, name](Callback<> isDone) {
                    shown += name;
                    done.push_back(isDone);
                }};
    };
    SceneObject& object = Stage.AddRoot("Queue");
    object.Add<StartupActionQueueService>();
    Bus.Fire(RegisterActionQueueSignal(step("a")));
    EXPECT_EQ(shown, "a");
    {
        Service gone;
        Bus.Fire(RegisterActionQueueSignal({&gone, [](Callback<>) { FAIL(); }}));
    }
    Bus.Fire(RegisterActionQueueSignal(step("b")));
    Bus.Fire(RegisterActionQueueSignal(step("c")));
    EXPECT_EQ(shown, "a");
    done[0]();
    done[0]();  // says it twice
    EXPECT_EQ(shown, "ab");
    done[1]();
    done[2]();
    Bus.Fire(RegisterActionQueueSignal(step("d")));
    EXPECT_EQ(shown, "abcd");
}

TEST_F(StartupTest, ANewDayRestartsTheClientAfterOnePopup) {
    std::vector<ShowPopupSignal> popups;
    Bus.Subscribe<ShowPopupSignal>(&Owner, [&popups](const ShowPopupSignal& popup) { popups.push_back(popup); });
    auto reply = std::make_shared<HttpRequest::BaseResponse>();
    reply->AddAttach(std::make_shared<HttpRequest::NewDayNotificationAttachment>());
    auto answer = [&] {
        Bus.Fire(ResponseReceivedSignal(reply));
        App.Run(2.1);
        return popups.size();
    };
    App.Get<FakeTutorial>().IsRunning = true;
    EXPECT_EQ(answer(), 0u);
    App.Get<FakeTutorial>().IsRunning = false;
    // Who comes home from a battle first reads that he has reached a level, also when that was there before the reply.
    auto& level = Stage.AddRoot("LevelUp").Add<BasePopupUiHandler>();
    level.Show();
    EXPECT_EQ(answer(), 0u);
    level.Object().Destroy();
    // What the reply has brought comes first: heroes, who may need a moment to appear, or thanks for money.
    Bus.Fire(ResponseReceivedSignal(reply));
    App.Run(1.4);
    auto& thanks = Stage.AddRoot("Thanks").Add<BasePopupUiHandler>();
    thanks.Show();
    EXPECT_EQ(answer(), 0u);
    thanks.Object().Destroy();
    App.Run(2.1);
    EXPECT_EQ(popups.size(), 1u);
    EXPECT_EQ(answer(), 1u);
    EXPECT_EQ(popups[0].StringGroupPath, "popup.new_day");
    popups[0].OkAction();
    EXPECT_EQ(App.Get<SimulatedDevice>().Restarts, 1);

    // Who begins with such a reply has the new day already.
    Bus.Fire(ResponseReceivedSignal(reply));
    Bus.Fire(PlayerDataLoadedSignal(PlayerLoadType::ExistingBound, nullptr));
    App.Run(2.1);
    EXPECT_EQ(popups.size(), 1u);

    // Whoever has just summoned heroes sees them first; a popup that nobody sees any more holds nothing up.
    auto& read = Stage.AddRoot("Read").Add<BasePopupUiHandler>();
    read.Show();
    read.Object().SetActive(false);
    auto& heroes = Stage.AddRoot("Heroes").Add<BasePopupUiHandler>();
    heroes.Show();
    App.Run(25);
    EXPECT_EQ(answer(), 1u);
    heroes.Object().Destroy();
    App.Run(2.1);
    EXPECT_EQ(popups.size(), 2u);
}

TEST_F(StartupTest, CrashReportsHearWhatKeptThePlayerWaiting) {
    Bus.Fire(AnrSlowLoadingSignal());
    Bus.Fire(AnrRequestTimeOutSignal("http://server/GetPlayer"));
    EXPECT_EQ(App.Get<FakeErrors>().Sent, "ANR_SlowLoading\nANR_RequestTimeOut [api=http://server/GetPlayer]\n");
}

TEST_F(StartupTest, AnObjectHidesAfterItsTimeAndCountsAnew) {
    SceneObject& object = Stage.AddRoot("Passing");
    object.Add<SelfDeactivate>();
    for (int i = 0; i < 2; ++i) {
        App.Run(2.9);
        EXPECT_TRUE(object.IsActive());
        App.Run(0.2);
        EXPECT_FALSE(object.IsActive());
        object.SetActive(true);
    }
}

TEST_F(StartupTest, ParticlesArriveAtTheirTarget) {
    SceneObject& object = Stage.AddRoot("Coins");
    auto& coins = object.Add<ParticleSystem>();
    coins.Lifetime = {5, 5};
    coins.Area = {10, 10};
    coins.Emit(3);
    SceneObject& purse = Stage.AddRoot("Purse");
    purse.SetPosition({4, 5, 0});
    auto& attractor = object.Add<ParticleAttractorManager>();
    attractor.SetTarget(purse);
    attractor.Attract = true;
    App.Run(1.1);
    ASSERT_EQ(coins.Live().size(), 3u);
    for (const auto& coin : coins.Live()) EXPECT_LT((coin.Position - purse.Position()).Length(), 0.001f);
}

}  // namespace

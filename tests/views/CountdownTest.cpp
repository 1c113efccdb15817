#include "../ErrorLines.h"
#include "engine/Application.h"
#include "engine/Clock.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationManager.h"
#include "shell/Modules.h"
#include "views/Countdown.h"

#include <gtest/gtest.h>

using namespace ZVK;

TEST(CountdownTest, ShowsWhatIsLeftAndTellsOnceWhenTheMomentHasCome) {
    Application app({
        .Device = std::make_shared<SdlGraphics>(360, 640),
        .ContentFolders = {SOURCE_DIR "/assets"},
        .Install =
            [](Container& container) {
                container.Bind<GameClock>();
                container.Bind<SignalManager>();
                container.Bind<LocalizationManager>().Eager();
            },
        .AddTables = AddModules,
    });
    SceneObject& root = app.Get<Scenes>().Lasting().AddRoot("Root");
    SceneObject& time = *app.Get<Layouts>().BuildText("time", R"({ "Text": {},
        "LocalizationObject": { "_stringType": "SUMMONING" },
        "Countdown": { "_hasTwoDigits": true,
            "_texts": [{ "From": "1.00:00:00", "Text": "LABEL_AVAILABILITY_DAYS" },
                { "Text": "LABEL_AVAILABILITY_TIME" }] } })",
        root);
    auto& clock = static_cast<ManualClock&>(app.Get<Clock>());
    auto& countdown = *time.Get<Countdown>();
    auto shown = [&](double hoursPassed) {
        clock.Advance(TimeSpan::FromHours(hoursPassed));
        app.Frame(0.01);
        return time.Get<Text>()->Value();
    };

    int times = 0;
    Callback<> again{&countdown, [&] {
                         if (++times < 2) countdown.CountTo(clock.UtcNow() + TimeSpan::FromSeconds(3605.5));
                     }};
    countdown.CountTo(clock.UtcNow() + TimeSpan::FromHours(49) + TimeSpan::FromSeconds(0.5), again);
    EXPECT_EQ(time.Get<Text>()->Value(), "2 d left");
    EXPECT_EQ(shown(24.5), "1 d left");
    EXPECT_EQ(shown(1), "23:30:00 left");
    EXPECT_EQ(times, 0);
    shown(30);  // far past the moment, as after a night in a pocket
    EXPECT_EQ(shown(0), "01:00:05 left");
    EXPECT_EQ(shown(2), "00:00:00 left");
    EXPECT_EQ(times, 1);
}

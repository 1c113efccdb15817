#include "../ErrorLines.h"
#include "engine/Application.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "shell/Modules.h"

#include <gtest/gtest.h>

using namespace ZVK;

TEST(LocalizationObjectTest, FillsItsTextAndFollowsTheLanguageAtOnce) {
    Application app({
        .Device = std::make_shared<SdlGraphics>(360, 640),
        .ContentFolders = {SOURCE_DIR "/tests/foundation/assets", SOURCE_DIR "/assets"},
        .Install =
            [](Container& container) {
                container.Bind<SignalManager>();
                container.Bind<LocalizationManager>().Eager();
            },
        .AddTables = [](Layouts& layouts) { layouts.AddComponents(FoundationModule().Components); },
    });
    app.Get<Scenes>().Load("Words");
    app.Frame(0.01);
    auto& date = *app.Get<Scenes>().Active()->GetAll<LocalizationObject>().at(0);
    auto shown = [&date] { return date.Object().Get<Text>()->Value(); };

    EXPECT_EQ(shown(), "Monday, in [days] days\n[odd]");
    date.SetTagValue("[days]", "3");
    app.Get<SignalManager>().Fire(SetLanguageSignal(Language::ID));
    EXPECT_EQ(shown(), "Senin, 3 hari lagi");
    date.SetAutoTagID("SYSTEM_DAY", "2");
    EXPECT_EQ(shown(), "Selasa, 3 hari lagi");
    date.SetStringID("HALF");  // stands in the other language only
    EXPECT_EQ(shown(), "Selasa, 3 hari lagi");
    app.Get<SignalManager>().Fire(SetLanguageSignal(Language::EN));
    EXPECT_EQ(shown(), "Only here");
}

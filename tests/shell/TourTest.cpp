#include "engine/Clock.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Tour.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace ZVK;

TEST(Tour, GetsToTheEndWithoutTheArt) {
    std::string pictures = testing::TempDir() + "tour";
    std::filesystem::create_directories(pictures);
    for (const char* from : {"", "4-9"}) {
        Server::GameServer game{{.Content = SOURCE_DIR "/assets/server",
            .Now = [] { return Engine::ManualClock().Start; },
            .SkipsPrologue = true,
            .From = from}};
        auto client = MakeClient({.Device = std::make_shared<Engine::SdlGraphics>(360, 640),
            .Assets = SOURCE_DIR "/assets",
            .Server = game.Address()});
        EXPECT_TRUE(*from ? VisitCity(*client, pictures) : RunTour(*client, pictures));
    }
}

// The example of docs/add-a-screen.md works as the page tells.
TEST(Sample, LanternsAreLitAndPutOut) {
    auto client =
        MakeClient({.Device = std::make_shared<Engine::SdlGraphics>(360, 640), .Assets = SOURCE_DIR "/assets"});
    client->Get<Engine::Scenes>().Load("Sample");
    Engine::Pilot pilot(*client);
    EXPECT_TRUE(pilot.WaitFor("Main/Sample"));
    EXPECT_TRUE(pilot.Tap("Row/Light"));
    EXPECT_TRUE(pilot.WaitFor("Row/Lit"));
    EXPECT_TRUE(pilot.Tap("Sample/PutOut"));
    EXPECT_TRUE(pilot.Tap("Question/Panel/Buttons/Yes"));
    EXPECT_TRUE(pilot.WaitFor("Row/Light"));
}

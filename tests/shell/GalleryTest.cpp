#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/SdlGraphics.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Gallery.h"

#include <gtest/gtest.h>

using namespace Engine;
using namespace ZVK;

TEST(Gallery, EveryScreenOpensWithoutAnErrorLine) {
    Server::GameServer game{
        {.Content = SOURCE_DIR "/assets/server", .Now = [] { return ManualClock().Start; }, .SkipsPrologue = true}};
    auto client = MakeClient(
        {.Device = std::make_shared<SdlGraphics>(360, 640), .Assets = SOURCE_DIR "/assets", .Server = game.Address()});
    ASSERT_TRUE(SignIn(*client));
    std::string errors;
    Log::Listen([&errors](Log::Level level, std::string_view text) {
        if (level == Log::Level::Error) errors += std::string(text) + "\n";
    });
    for (const GalleryPage& page : AllGalleryPages()) {
        ShowPage(page, *client);
        EXPECT_EQ(std::exchange(errors, ""), "") << page.Name;
    }
    Log::Listen({});
}

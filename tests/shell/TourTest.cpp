#include "shell/Tour.h"

#include "engine/SdlGraphics.h"
#include "shell/Client.h"

#include <filesystem>
#include <gtest/gtest.h>

TEST(Tour, GetsToTheEndWithoutTheArt) {
    auto client = ZVK::MakeClient({std::make_shared<Engine::SdlGraphics>(360, 640), SOURCE_DIR "/assets", "", ""});
    std::string pictures = testing::TempDir() + "tour";
    std::filesystem::create_directories(pictures);
    EXPECT_TRUE(ZVK::RunTour(*client, pictures));
}

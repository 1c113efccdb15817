#include "engine/Application.h"
#include "engine/Log.h"
#include "engine/Pictures.h"
#include "engine/SdlGraphics.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

TEST(PicturesTest, EveryListedPictureIsThereWithItsTonesAndRoomBetweenItsBorders) {
    std::vector<std::string> complaints;
    Log::Listen([&](Log::Level level, std::string_view line) {
        if (level != Log::Level::Info) complaints.emplace_back(line);
    });
    Application app{{.Device = std::make_shared<SdlGraphics>(90, 160), .ContentFolders = {SOURCE_DIR "/assets"}}};
    auto& pictures = app.Get<Pictures>();
    ASSERT_FALSE(pictures.Ids().empty());
    for (const std::string& id : pictures.Ids()) {
        Sprite picture = pictures.Get(id);
        ASSERT_TRUE(picture) << id;
        EXPECT_LT(picture->Slice.Left + picture->Slice.Right, picture->Size.X) << id;
        EXPECT_LT(picture->Slice.Top + picture->Slice.Bottom, picture->Size.Y) << id;
    }
    Log::Listen(nullptr);
    EXPECT_EQ(complaints, std::vector<std::string>());
}

TEST(PicturesTest, DrawingsStaySharpWhenTheWindowGrows) {
    Application app{{.Device = std::make_shared<SdlGraphics>(720, 1280), .ContentFolders = {SOURCE_DIR "/assets"}}};
    auto& pictures = app.Get<Pictures>();
    Sprite star = pictures.Get("star");
    int width = star->Pixels->Width;
    pictures.SetSharpness(2);
    EXPECT_EQ(star->Pixels->Width, 2 * width);
    EXPECT_EQ(star->Source.Width, static_cast<float>(2 * width));
    EXPECT_EQ(pictures.Get("star"), star);
}

}  // namespace

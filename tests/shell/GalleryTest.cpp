#include "engine/Log.h"
#include "engine/SdlGraphics.h"
#include "shell/Client.h"
#include "shell/Gallery.h"

#include <gtest/gtest.h>

using namespace Engine;
using namespace ZVK;

TEST(Gallery, EveryScreenOpensWithoutAnErrorLine) {
    auto client = MakeClient({std::make_shared<SdlGraphics>(360, 640), SOURCE_DIR "/assets", ""});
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

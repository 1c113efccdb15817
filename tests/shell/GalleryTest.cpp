#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "foundation/BaseUiHandler.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Gallery.h"
#include "shell/Modules.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <set>

using namespace Engine;
using namespace ZVK;

namespace {

// What no page shows, and why.
constexpr std::string_view notShown[] = {
    "ServerPopupUiHandler",           // there is only one server yet, so nothing opens it
    "FightClubSpecialRuleUiHandler",  // lies over the formation, which the gallery shows without a season
};

// The screens that are there now.
void Note(SceneObject& object, std::set<const ComponentInfo*>& seen) {
    if (!object.IsActiveInHierarchy()) return;
    for (const auto& component : object.Components()) seen.insert(&component->ActualInfo());
    for (const auto& child : object.Children()) Note(*child, seen);
}

}  // namespace

TEST(Gallery, HasAPageForEveryScreenAndNoErrorLines) {
    Server::GameServer game{
        {.Content = SOURCE_DIR "/assets/server", .Now = [] { return ManualClock().Start; }, .SkipsPrologue = true}};
    auto client = MakeClient(
        {.Device = std::make_shared<SdlGraphics>(360, 640), .Assets = SOURCE_DIR "/assets", .Server = game.Address()});
    ASSERT_TRUE(SignIn(*client));
    std::string errors;
    Log::Listen([&errors](Log::Level level, std::string_view text) {
        if (level == Log::Level::Error) errors += std::string(text) + "\n";
    });
    std::set<const ComponentInfo*> seen;
    for (const GalleryPage& page : AllGalleryPages()) {
        ShowPage(page, *client);
        auto& scenes = client->Get<Scenes>();
        for (const auto& root : scenes.Lasting().Roots()) Note(*root, seen);
        for (Scene* scene : scenes.All())
            for (const auto& root : scene->Roots()) Note(*root, seen);
        EXPECT_EQ(std::exchange(errors, ""), "") << page.Name;
    }
    Log::Listen({});
    for (const Module& module : AllModules())
        for (auto info : module.Components)
            if (info().Make && info().IsA(BaseUiHandler::Info()) && !seen.contains(&info())) {
                EXPECT_TRUE(std::ranges::count(notShown, info().Name))
                    << "No page of the gallery shows " << info().Name;
            }
}

#include "engine/Clock.h"
#include "engine/Digest.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/widgets/Toggle.h"
#include "foundation/BaseUiHandler.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Gallery.h"
#include "shell/Modules.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <set>

using namespace Engine;
using namespace ZVK;

namespace {

// What no page shows, and why.
constexpr std::string_view notShown[] = {
    "ServerPopupUiHandler",           // there is only one server yet, so nothing opens it
    "FightClubSpecialRuleUiHandler",  // lies over the formation, which the gallery shows without a season
};

// What stands on one page comes out otherwise each time: a battle goes on behind it.
constexpr std::string_view alwaysAnother = "main menu with a battle";

// Heroes' pictures are made from the art, which tests do without: a spot stands for each.
std::string MakeContent() {
    std::string folder = testing::TempDir() + "/content", heroes, index;
    std::ifstream file(SOURCE_DIR "/assets/presets/heroes.json");
    std::getline(file, heroes, '\0');
    std::regex asset(R"re("DefaultSkinAssetId": "(\w+)")re");
    for (std::sregex_iterator hero(heroes.begin(), heroes.end(), asset), end; hero != end; ++hero)
        for (const char* kind : {"", "/stage", "/card", "/portrait", "/token"})
            index += Format(R"("hero/{}{}": {{ "File": "baked/spot.png" }},)", ToLower((*hero)[1].str()), kind);
    std::filesystem::create_directories(folder + "/baked");
    std::ofstream(folder + "/baked/pictures.json") << "{" << index.substr(0, index.size() - 1) << "}";
    std::ofstream(folder + "/baked/spot.png") << SdlGraphics(8, 8).Capture();
    return folder;
}

// Everything that is there now, a line for each object.
void Write(SceneObject& object, const std::string& indent, std::string& page, std::set<const ComponentInfo*>& seen) {
    // Time and versions go on.
    static const std::regex leftOut(R"(\n|\d+(:\d+)+|\d+ ?(min|[dhms])\b|\d+(\.\d+){2,}(:\d+)?)");
    if (!object.IsActiveInHierarchy()) return;
    page += indent + object.Name;
    for (const auto& component : object.Components()) {
        seen.insert(&component->ActualInfo());
        if (auto text = dynamic_cast<const Text*>(component.get()))
            page += " \"" + std::regex_replace(text->Value(), leftOut, "…") + "\"";
        if (auto image = dynamic_cast<const Image*>(component.get()); image && image->Shown) page += " (picture)";
        if (auto control = dynamic_cast<const Control*>(component.get()); control && !control->IsInteractable())
            page += " (disabled)";
        if (auto toggle = dynamic_cast<const Toggle*>(component.get()); toggle && toggle->IsOn()) page += " (on)";
    }
    page += "\n";
    for (const auto& child : object.Children()) Write(*child, indent + " ", page, seen);
}

}  // namespace

// Each page still shows what it did when its line in pages.txt was written, every screen has a page, and none writes
// errors.
TEST(Gallery, ShowsEveryScreenAsBefore) {
    Server::GameServer game{{.Content = SOURCE_DIR "/assets/server",
        .Now = [] { return ManualClock().Start; },
        .Roll = [] { return 0.5; },
        .NewId = [count = 0]() mutable { return Format("id-{}", ++count); },
        .SkipsPrologue = true}};
    auto client = MakeClient({.Device = std::make_shared<SdlGraphics>(360, 640),
        .Assets = SOURCE_DIR "/assets",
        .Content = MakeContent(),
        .Server = game.Address()});
    ASSERT_TRUE(SignIn(*client));
    std::string errors;
    Log::Listen([&errors](Log::Level level, std::string_view text) {
        if (level == Log::Level::Error) errors += std::string(text) + "\n";
    });
    std::ifstream file(SOURCE_DIR "/tests/shell/pages.txt");
    std::set<std::string> before;
    for (std::string line; std::getline(file, line);) before.insert(line);
    std::string written = std::filesystem::proximate(testing::TempDir() + "/../pages.txt");
    std::ofstream now(written);
    std::set<const ComponentInfo*> seen;
    std::set<std::string> changed;
    for (const GalleryPage& page : AllGalleryPages()) {
        ShowPage(page, *client);
        auto& scenes = client->Get<Scenes>();
        std::string content;
        for (const auto& root : scenes.Lasting().Roots()) Write(*root, " ", content, seen);
        for (Scene* scene : scenes.All())
            for (const auto& root : scene->Roots()) Write(*root, " ", content, seen);
        std::string line = Format("{} {}", ToHex(Sha1(content)).substr(0, 8), page.Name);
        if (page.Name != alwaysAnother) {
            now << line << "\n" << content;
            if (!before.erase(line)) changed.emplace(page.Name);
        }
        EXPECT_EQ(std::exchange(errors, ""), "") << page.Name;
    }
    for (const std::string& line : before) changed.insert(line.substr(line.find(' ') + 1));  // some pages have gone
    now.close();
    std::error_code ignored;  // others may write there, too
    if (changed.empty()) std::filesystem::rename(written, written + ".right", ignored);
    EXPECT_EQ(changed, std::set<std::string>())
        << "These pages aren't as before. What has changed since this test passed here:\n"
        << "  diff " << written << ".right " << written << "\nIf that's right:\n"
        << "  grep '^[^ ]' " << written << " >tests/shell/pages.txt";
    Log::Listen({});
    for (const Module& module : AllModules())
        for (auto info : module.Components)
            if (info().Make && info().IsA(BaseUiHandler::Info()) && !seen.contains(&info())) {
                EXPECT_TRUE(std::ranges::count(notShown, info().Name))
                    << "No page of the gallery shows " << info().Name;
            }
}

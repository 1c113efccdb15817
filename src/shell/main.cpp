// The client. Without arguments, or with the address by which somebody opened it, it opens a window; so does "--debug",
// which adds the panel for developers. "--tour DIR" plays through it off-screen, and "--gallery DIR [WORD]" draws every
// screen, or those with WORD in their name. Pictures go to DIR. Last arguments such as "720x1680" and "ID" are the
// shape of the display on which they do so, and the gallery's language.

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "engine/Window.h"
#include "foundation/LocalizationManager.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Evening.h"
#include "shell/Gallery.h"
#include "shell/Tour.h"

#include <cstdio>
#include <filesystem>
#include <string>

using namespace Engine;
using namespace ZVK;

namespace {

// The program stands in build/bin.
std::filesystem::path BuildFolder() { return std::filesystem::canonical("/proc/self/exe").parent_path().parent_path(); }

std::unique_ptr<Application> Make(std::shared_ptr<Graphics> device, std::string data = {}, std::string server = {},
    std::string url = {}, bool hasDebugPanel = false) {
    auto build = BuildFolder();
    bool isPlayed = !data.empty(), isPlayersServer = server.empty();
    // Where the clock goes by the frames, it begins with the server's.
    return MakeClient({.Device = std::move(device),
        .Assets = build.parent_path() / "assets",
        .Content = build / "content",
        .Data = std::move(data),
        .Server = std::move(server),
        .SendsEvents = isPlayed,
        .HasDebugPanel = hasDebugPanel,
        .ShowsNotifications = isPlayed && isPlayersServer,
        .Url = std::move(url),
        .Now = Clock().UtcNow()});
}

// A display that nobody looks at.
struct Display {
    int Width = 720, Height = 1280;
    std::shared_ptr<Graphics> Make() const { return std::make_shared<SdlGraphics>(Width, Height); }
};

// Through the main menu, into the labyrinth, the tower and a dungeon, and then the first evening of a new player, each
// with a game server of its own.
bool PlayByItself(const std::string& folder, const Display& display) {
    auto build = BuildFolder();
    Server::GameServer::Setup setup{.Content = build.parent_path() / "assets/server", .Bundles = build / "bundles"};
    setup.SkipsPrologue = true;
    {
        Server::GameServer server(setup);
        if (!RunTour(*Make(display.Make(), "", server.Address()), folder)) return false;
    }
    setup.From = "4-9";
    {
        Server::GameServer server(setup);
        if (!VisitCity(*Make(display.Make(), "", server.Address()), folder)) return false;
    }
    setup.From.clear();
    setup.SkipsPrologue = false;
    Server::GameServer server(setup);
    std::string pictures = folder + "/evening", data = pictures + "/player";
    std::filesystem::remove_all(data);
    std::filesystem::create_directories(pictures);
    for (const auto& old : std::filesystem::directory_iterator(pictures))
        if (old.path().extension() == ".png") std::filesystem::remove(old);
    return PlayEvening([&] { return Make(display.Make(), data, server.Address()); }, "2-2", pictures);
}

int Tour(const std::string& folder, const Display& display) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);  // whoever reads it through a pipe follows it, too
    Log::SetLevel(Log::Level::Error);
    setenv("ALSOFT_DRIVERS", "null", 0);  // nobody listens, and where there is no card its library would complain
    bool isDone = PlayByItself(folder, display);
    std::filesystem::recursive_directory_iterator files(folder);
    auto count = std::count_if(begin(files), end(files), [](auto& file) { return file.path().extension() == ".png"; });
    std::printf("%td pictures in %s\n", count, folder.c_str());
    return isDone ? 0 : 1;
}

int DrawGallery(const std::string& folder, std::string_view word, const Display& display, Language language) {
    Log::SetLevel(Log::Level::Error);
    auto build = BuildFolder();
    Server::GameServer server(
        {.Content = build.parent_path() / "assets/server", .Bundles = build / "bundles", .SkipsPrologue = true});
    auto client = Make(display.Make(), "", server.Address());
    if (!SignIn(*client)) return 1;
    client->Get<LocalizationManager>().SetLanguage(language);
    bool hasAny = false;
    for (const GalleryPage& page : AllGalleryPages()) {
        if (page.Name.find(word) == page.Name.npos) continue;
        ShowPage(page, *client);
        std::string file = folder + "/" + std::string(page.Name) + ".png";
        Pilot(*client).SavePicture(file);
        std::printf("%s\n", file.c_str());
        hasAny = true;
    }
    if (!hasAny) Log::Error("No page has \"{}\" in its name", word);
    return hasAny ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
    Display display;
    Language language = arguments[count - 1] == std::string("ID") ? Language::ID : Language::EN;
    if (language != Language::EN || arguments[count - 1] == std::string("EN")) --count;
    if (int width, height; std::sscanf(arguments[count - 1], "%dx%d", &width, &height) == 2)
        display = {width, height}, --count;
    std::string mode = count > 1 ? arguments[1] : "", folder = count > 2 ? arguments[2] : "";
    if (mode.starts_with("-") && mode != "--debug" && (folder.empty() || (mode != "--gallery" && mode != "--tour"))) {
        std::fputs("six-lanterns [--debug | --tour DIR | --gallery DIR [WORD]] [WIDTHxHEIGHT] [EN|ID]\n", stderr);
        return 2;
    }
    try {
        if (!folder.empty()) std::filesystem::create_directories(folder);
        if (mode == "--gallery") return DrawGallery(folder, count > 3 ? arguments[3] : "", display, language);
        if (mode == "--tour") return Tour(folder, display);
        auto assets = BuildFolder().parent_path() / "assets";
        setenv("ALSOFT_CONF", (assets / "sound.conf").c_str(), 0);
        Window window("Six Lanterns", assets / "look/icon.svg");
        bool isOpenedByUrl = mode.find("://") != mode.npos;
        auto client =
            Make(window.GetGraphics(), FolderOfUser("six-lanterns"), "", isOpenedByUrl ? mode : "", mode == "--debug");
        client->Get<Scenes>().Load("Splash");
        window.Run(*client);
        FinishRequests(*client);
        return 0;
    } catch (const std::exception& failure) {
        Log::Error("{}", failure.what());
        return 1;
    }
}

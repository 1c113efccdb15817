#include "Figures.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/StartupSignals.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/front/LoginManager.h"

#include <filesystem>
#include <stdexcept>

// The second start of a player: from the beginning of the program until everything has loaded, then from the tap to the
// first frame of the main menu. The clips of the title are left out. The baseline is the client without a game in it.

using namespace ZVK;

namespace {

// Frames as they come, each as long as the last one took.
template <class F>
void RunUntil(Application& client, F condition) {
    auto start = SteadyClock::now(), before = start;
    while (!condition()) {
        if (MillisecondsSince(start) > 30000) throw std::runtime_error("the game didn't start");
        auto now = SteadyClock::now();
        client.Frame(std::chrono::duration<double>(now - before).count());
        before = now;
    }
}

}  // namespace

Figure SecondStart() {
    std::string folder = (std::filesystem::temp_directory_path() / "bench-start").string();
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    Server::GameServer game{{.Content = "assets/server", .Bundles = "build/bundles", .SkipsPrologue = true}};
    auto make = [&] {
        return MakeClient({.Device = std::make_shared<SdlGraphics>(720, 1280),
            .Assets = "assets",
            .Content = "build/content",
            .Data = folder,
            .Server = game.Address(),
            .SendsEvents = true});
    };
    auto client = make();
    auto isAsked = [&] { return client->Get<SignalManager>().IsInHistory<IdCheckSignal>(); };
    auto isLoaded = [&] { return client->Get<SignalManager>().IsInHistory<AllLoadDoneSignal>(); };
    client->Get<Scenes>().Load("Front");
    RunUntil(*client, isAsked);
    client->Get<LoginManager>().SkipLogin();
    RunUntil(*client, isLoaded);
    client->Get<LocalSettingsUtility>().SaveTermOfService("agreed");
    client = nullptr;

    auto start = SteadyClock::now();
    client = make();
    client->Get<Scenes>().Load("Gallery");
    client->Frame(0);
    double baseline = MillisecondsSince(start);
    client = nullptr;

    start = SteadyClock::now();
    client = make();
    client->Get<Scenes>().Load("Front");
    RunUntil(*client, isLoaded);
    double loading = MillisecondsSince(start);

    Pilot player(*client);
    RunUntil(*client, [&] { return player.Find("Title/Tap") && !player.Find("Loading/Wait"); });
    if (!player.Tap("Title/Tap")) throw std::runtime_error("the title can't be tapped");
    start = SteadyClock::now();
    client->Frame(0.5);  // the title goes
    RunUntil(*client, [&] { return client->Get<Scenes>().Active()->Name() == "Main"; });
    double opening = MillisecondsSince(start);
    client = nullptr;
    std::filesystem::remove_all(folder);
    return {loading + opening, "ms", (loading + opening) / baseline,
        "to the tap " + std::to_string(static_cast<int>(loading)) + " ms, to the main menu " +
            std::to_string(static_cast<int>(opening)) + " ms"};
}

#include "Figures.h"
#include "engine/Application.h"
#include "engine/Format.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "foundation/StartupSignals.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/front/LoginManager.h"

#include <filesystem>
#include <stdexcept>
#include <thread>

// What an event adds to its frame: one for the vendors, or one for the game's own collector, whichever takes longer.
// The baseline is a frame without one.

using namespace Engine;
using namespace ZVK;

Figure TellEvent() {
    std::string folder = (std::filesystem::temp_directory_path() / "bench-events").string();
    std::filesystem::remove_all(folder);
    Server::GameServer game{{.Content = "assets/server", .SkipsPrologue = true}};
    auto client = MakeClient({.Device = std::make_shared<SdlGraphics>(72, 128),
        .Assets = "assets",
        .Data = folder,
        .Server = game.Address(),
        .SendsEvents = true});
    auto& signals = client->Get<SignalManager>();
    auto measure = [](const std::function<void()>& act) {
        auto start = SteadyClock::now();
        act();
        return MillisecondsSince(start);
    };
    auto wait = [&](auto isDone) {
        for (int i = 0; i < 20000 && !isDone(); ++i) {
            client->Frame(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        if (!isDone()) throw std::runtime_error("nobody could sign in");
    };
    client->Get<Scenes>().Load("Front");
    wait([&] { return signals.IsInHistory<IdCheckSignal>(); });
    client->Get<LoginManager>().SkipLogin();
    wait([&] { return signals.IsInHistory<AllLoadDoneSignal>(); });
    client->Get<Scenes>().Load("Gallery");
    wait([start = SteadyClock::now()] { return MillisecondsSince(start) > 1000; });

    // The usual one of many, since others work on this machine, too: telling it, and each of the frames after that, in
    // which it is written, posted and sent.
    using Times = std::array<double, 4>;
    auto usual = [&](const std::function<void(int)>& tell) {
        std::array<std::vector<double>, std::tuple_size_v<Times>> all;
        for (int i = 0; i < 101; ++i) {
            all[0].push_back(measure([&] { tell(i); }));
            for (size_t frame = 1; frame < all.size(); ++frame)
                all[frame].push_back(measure([&] { client->Frame(0.001); }));
            for (int later = 0; later < 10; ++later) {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                client->Frame(0.001);
            }
        }
        Times times;
        for (size_t i = 0; i < all.size(); ++i) {
            std::ranges::nth_element(all[i], all[i].begin() + 50);
            times[i] = all[i][50];
        }
        return times;
    };
    Times quiet = usual([](int) {});
    double vendors = usual([&](int i) {
        signals.Fire(TrackAnalyticSignal("economy_earned", {{"earned_from", "Bench"}, {"amount", i}}));
    })[0];
    Times own = usual([&](int i) { signals.Fire(TutorialStepCompletedSignal({{"step", i}})); });
    client = nullptr;
    std::filesystem::remove_all(folder);
    for (size_t i = 1; i < own.size(); ++i) own[i] -= quiet[i];
    double most = std::max(vendors, *std::ranges::max_element(own));
    return {most, "ms", most / quiet[1],
        Format("to vendors {:.3f} ms; to the collector {:.3f} ms, and {:.3f}, {:.3f} and {:.3f} ms in the next frames",
            vendors, own[0], own[1], own[2], own[3])};
}

#include "Figures.h"
#include "engine/Application.h"
#include "engine/Log.h"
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
    Log::SetLevel(Log::Level::Error);
    std::string folder = (std::filesystem::temp_directory_path() / "bench-events").string();
    std::filesystem::remove_all(folder);
    Server::GameServer game{{.Content = "assets/server", .SkipsPrologue = true}};
    auto client = MakeClient({.Device = std::make_shared<SdlGraphics>(72, 128),
        .Assets = "assets",
        .Data = folder,
        .Server = game.Address(),
        .SendsEvents = true});
    auto& signals = client->Get<SignalManager>();
    auto frame = [&](const std::function<void()>& act = [] {}) {
        using Clock = std::chrono::steady_clock;
        auto start = Clock::now();
        act();
        client->Frame(0.001);
        return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
    };
    auto wait = [&](auto isDone) {
        for (int i = 0; i < 20000 && !isDone(); ++i) {
            frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        if (!isDone()) throw std::runtime_error("nobody could sign in");
    };
    client->Get<Scenes>().Load("Front");
    wait([&] { return signals.IsInHistory<IdCheckSignal>(); });
    client->Get<LoginManager>().SkipLogin();
    wait([&] { return signals.IsInHistory<AllLoadDoneSignal>(); });
    client->Get<Scenes>().Load("Gallery");
    wait([until = std::chrono::steady_clock::now() + std::chrono::seconds(1)] {
        return std::chrono::steady_clock::now() > until;
    });

    // The usual frame of each kind, since others work on this machine, too.
    auto usual = [&](const std::function<void(int)>& tell) {
        std::vector<double> times;
        for (int i = 0; i < 101; ++i) {
            times.push_back(frame([&] { tell(i); }));
            for (int later = 0; later < 10; ++later) {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                frame();
            }
        }
        std::ranges::nth_element(times, times.begin() + 50);
        return times[50];
    };
    double quiet = usual([](int) {});
    double vendors = usual([&](int i) {
        signals.Fire(TrackAnalyticSignal("economy_earned", {{"earned_from", "Bench"}, {"amount", i}}));
    }) - quiet;
    double own = usual([&](int i) { signals.Fire(TutorialStepCompletedSignal({{"step", i}})); }) - quiet;
    client = nullptr;
    std::filesystem::remove_all(folder);
    return {std::max(vendors, own), "ms", std::max(vendors, own) / quiet,
        "to vendors " + std::to_string(vendors).substr(0, 5) + " ms, to the collector " +
            std::to_string(own).substr(0, 5) + " ms"};
}

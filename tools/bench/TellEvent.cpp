#include "Figures.h"
#include "engine/Application.h"
#include "engine/Format.h"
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
    auto measure = [](const std::function<void()>& act) {
        using Clock = std::chrono::steady_clock;
        auto start = Clock::now();
        act();
        return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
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
    wait([until = std::chrono::steady_clock::now() + std::chrono::seconds(1)] {
        return std::chrono::steady_clock::now() > until;
    });

    // The usual one of many, since others work on this machine, too: telling it, and the frame after that.
    auto usual = [&](const std::function<void(int)>& tell) {
        std::vector<double> telling, after;
        for (int i = 0; i < 101; ++i) {
            telling.push_back(measure([&] { tell(i); }));
            after.push_back(measure([&] { client->Frame(0.001); }));
            for (int later = 0; later < 10; ++later) {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                client->Frame(0.001);
            }
        }
        for (auto* times : {&telling, &after}) std::ranges::nth_element(*times, times->begin() + 50);
        return std::pair(telling[50], after[50]);
    };
    double quiet = usual([](int) {}).second;
    double vendors = usual([&](int i) {
        signals.Fire(TrackAnalyticSignal("economy_earned", {{"earned_from", "Bench"}, {"amount", i}}));
    }).first;
    auto [own, posting] = usual([&](int i) { signals.Fire(TutorialStepCompletedSignal({{"step", i}})); });
    client = nullptr;
    std::filesystem::remove_all(folder);
    double most = std::max({vendors, own, posting - quiet});
    return {most, "ms", most / quiet,
        Format("to vendors {:.3f} ms; to the collector {:.3f} ms, and {:.3f} ms in the next frame", vendors, own,
            posting - quiet)};
}

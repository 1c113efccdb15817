#include "Figures.h"
#include "engine/Log.h"
#include "engine/SdlGraphics.h"
#include "foundation/AnalyticSignals.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Gallery.h"

#include <filesystem>
#include <stdexcept>

// What an event adds to its frame, with all vendors and the game's own collector listening. The baseline is a frame
// without one.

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
    if (!SignIn(*client)) throw std::runtime_error("nobody could sign in");
    auto& signals = client->Get<SignalManager>();
    constexpr int frames = 50;
    double quiet = Fastest([&] { client->Run(frames / 60.0); }) / frames;
    double telling = Fastest([&] {
        for (int i = 0; i < frames; ++i) {
            if (i % 2)
                signals.Fire(TrackAnalyticSignal("economy_earned", {{"earned_from", "Bench"}, {"amount", i}}));
            else
                signals.Fire(TutorialStepCompletedSignal({{"step", i}}));
            client->Frame(1 / 60.0);
        }
    }) / frames;
    client = nullptr;
    std::filesystem::remove_all(folder);
    return {telling - quiet, "ms", telling / quiet};
}

#include "Figures.h"
#include "engine/Clock.h"
#include "engine/CountingCanvas.h"
#include "engine/Log.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "modes/tower/TowerController.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Gallery.h"

#include <stdexcept>
#include <vector>

// Our own part of a frame while a finger swings the tower's column up and down, with all the floors that may live at
// once. The middle frame counts. The baseline is the middle one of a column at rest.

using namespace ZVK;

Figure SwingingTower() {
    Log::SetLevel(Log::Level::Error);
    Server::GameServer game{
        {.Content = "assets/server", .Now = [] { return ManualClock().Start; }, .SkipsPrologue = true}};
    auto client = MakeClient({.Device = std::make_shared<SdlGraphics>(720, 1280),
        .Assets = "assets",
        .Content = "build/content",
        .Server = game.Address()});
    if (!SignIn(*client)) throw std::runtime_error("nobody could sign in");
    client->Get<TowerController>().OpenTower("Main", {});
    Pilot pilot(*client);
    if (!pilot.WaitFor("Menu/Standard/Action")) throw std::runtime_error("the tower didn't open");
    CountingCanvas canvas({720, 1280});
    client->Get<Screen>().SetCanvas(canvas);
    pilot.Wait(1);
    for (int i = 0; i < 4; ++i) pilot.Drag({360, 300}, {360, 1000}, 0.3);
    pilot.Wait(2);

    std::vector<double> frames;
    auto last = std::chrono::steady_clock::now();
    pilot.FramePassed = [&] {
        auto now = std::chrono::steady_clock::now();
        frames.push_back(std::chrono::duration<double, std::milli>(now - last).count());
        last = now;
    };
    auto middle = [&frames] {
        auto sorted = std::exchange(frames, {});
        std::ranges::sort(sorted);
        return sorted[sorted.size() / 2];
    };
    pilot.Wait(5);
    double rest = middle();
    size_t pictures = static_cast<size_t>(canvas.Pictures);
    for (int i = 0; i < 5; ++i) {
        pilot.Drag({360, 900}, {360, 300}, 0.5);
        pilot.Drag({360, 300}, {360, 900}, 0.5);
    }
    size_t count = frames.size();
    double swing = middle();
    return {swing, "ms", swing / rest,
        std::to_string((static_cast<size_t>(canvas.Pictures) - pictures) / count) + " pictures a frame"};
}

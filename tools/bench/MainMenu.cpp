#include "Figures.h"
#include "engine/Clock.h"
#include "engine/CountingCanvas.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Gallery.h"

#include <stdexcept>

// How long the player waits for the main menu: building its scene, and its first frame. The baseline is a frame later
// on, of which the note tells more.

using namespace Engine;
using namespace ZVK;

Figure OpenMainMenu() {
    Log::SetLevel(Log::Level::Error);
    Server::GameServer game{
        {.Content = "assets/server", .Now = [] { return ManualClock().Start; }, .SkipsPrologue = true}};
    auto client = MakeClient({.Device = std::make_shared<SdlGraphics>(720, 1280),
        .Assets = "assets",
        .Content = "build/content",
        .Server = game.Address()});
    if (!SignIn(*client)) throw std::runtime_error("nobody could sign in");
    CountingCanvas canvas({720, 1280});
    client->Get<Screen>().SetCanvas(canvas);
    double opening = Fastest([&] {
        client->Get<Scenes>().Load("Main");
        client->Frame(1 / 60.0);
    });
    client->Run(0.2);
    constexpr int frames = 100;
    double frame = Fastest([&] { client->Run(frames / 60.0); }) / frames;
    return {opening, "ms", opening / frame, std::to_string(frame).substr(0, 5) + " ms a frame"};
}

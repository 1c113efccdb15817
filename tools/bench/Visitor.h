#pragma once

#include "engine/Clock.h"
#include "engine/CountingCanvas.h"
#include "engine/Screen.h"
#include "engine/SdlGraphics.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Gallery.h"

#include <stdexcept>

// The real client, signed in at a server of its own. What it draws is counted, not drawn.
struct Visitor {
    Server::GameServer Game{
        {.Content = "assets/server", .Now = [] { return Engine::ManualClock().Start; }, .SkipsPrologue = true}};
    Engine::CountingCanvas Canvas{{720, 1280}};
    std::unique_ptr<Engine::Application> Client;

    Visitor() {
        Client = ZVK::MakeClient({.Device = std::make_shared<Engine::SdlGraphics>(720, 1280),
            .Assets = "assets",
            .Content = "build/content",
            .Server = Game.Address()});
        if (!ZVK::SignIn(*Client)) throw std::runtime_error("nobody could sign in");
        Client->Get<Engine::Screen>().SetCanvas(Canvas);
    }
};

#pragma once

#include "../ErrorLines.h"
#include "engine/Pilot.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "foundation/StartupSignals.h"
#include "server/Bundles.h"
#include "shell/Client.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <thread>
#include <unistd.h>

namespace ZVK {

// The real client, from its title on, and a game server of its own.
struct Title : testing::Test {
    std::string Folder = testing::TempDir() + "title-" + std::to_string(getpid());
    std::string Data = Folder + "/data", Shelf = Folder + "/shelf";
    std::unique_ptr<Server::GameServer> Game;
    std::unique_ptr<Application> Client;
    std::optional<Pilot> Player;
    bool SendsEvents = false;

    Title() {
        std::filesystem::remove_all(Folder);
        Server::SaveBundles(Server::PackBundles({}), Shelf);
        Game = std::make_unique<Server::GameServer>(
            Server::GameServer::Setup{.Content = SOURCE_DIR "/assets/server", .Bundles = Shelf, .SkipsPrologue = true});
    }
    ~Title() override {
        Client = nullptr;
        std::filesystem::remove_all(Folder);
    }

    // With `data`, it remembers its player and its bundles.
    void Start(const std::string& data = {}, const std::string& content = {}) {
        Client = nullptr;  // the one before must have closed its files
        Client = MakeClient({.Device = std::make_shared<SdlGraphics>(360, 640),
            .Assets = SOURCE_DIR "/assets",
            .Content = std::getenv("PICTURES") ? SOURCE_DIR "/build/content" : content,
            .Data = data,
            .Server = Game->Address(),
            .SendsEvents = SendsEvents});
        Client->Get<Scenes>().Load("Front");
        Player.emplace(*Client);
    }
    // A client that keeps its data runs on the real clock, and replies take real time.
    bool Wait(const std::function<bool()>& condition, double step = 1 / 60.0) {
        for (int i = 0; i < 4000 && !condition(); ++i) {
            Client->Frame(step);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
    template <class T>
    bool WaitForSignal(double step = 1 / 60.0) {
        return Wait([this] { return Client->Get<SignalManager>().IsInHistory<T>(); }, step);
    }
    bool Tap(const char* widget) {
        return Wait([&] { return Player->Find(widget) && !Player->Find("Loading/Wait"); }) && Player->Tap(widget);
    }
    void EnterAsGuest(const char* language = "Yes") {
        ASSERT_TRUE(Tap("Title/Guest"));
        ASSERT_TRUE(Tap("Question/Panel/Buttons/Yes"));
        Player->Wait(1);  // until the next question has taken its place
        ASSERT_TRUE(Tap((std::string("Question/Panel/Buttons/") + language).c_str()));
    }
};

}  // namespace ZVK

#pragma once

#include "../ErrorLines.h"
#include "../Quiet.h"
#include "engine/Application.h"
#include "engine/Clock.h"
#include "engine/Content.h"
#include "engine/SdlGraphics.h"
#include "foundation/ClientIdentity.h"
#include "foundation/PopupSignals.h"
#include "records/Records.h"
#include "records/UrlPresets.h"
#include "server/GameServer.h"
#include "server/Tables.h"
#include "shell/GameInstaller.h"

#include <gtest/gtest.h>
#include <thread>

namespace ZVK {

using namespace Engine;

// The client's services, all of them, without a screen, and a game server of their own.
struct World : testing::Test {
    using Adapt = std::function<void(Server::Tables&)>;  // of the server's tables, before anybody plays
    explicit World(Adapt adapt = {})
        : Game{{.Content = SOURCE_DIR "/assets/server",
              .Now = [this] { return ServerTime; },
              .SkipsPrologue = true,
              .Adapt = std::move(adapt),
              .UploadToken = "secret"}} {}

    DateTime ServerTime = ManualClock().Start;
    Server::GameServer Game;
    std::unique_ptr<Application> App;
    std::vector<std::string> Popups;  // the names of those that the player should see
    Callback<> Ok;                    // the answer to the last one

    // Before `Start`: presets that stand in for the game's own, another server, and a folder in which the client keeps
    // what it knows.
    std::function<void(Container&)> Presets = [](Container&) {};
    std::string Address = Game.Address();
    std::string DataFolder;
    std::vector<std::string> ContentFolders = {SOURCE_DIR "/assets"};  // the first that has a file counts
    std::function<void(Layouts&)> Tables;

    void Start() {
        AddRecords();
        auto urls = std::make_shared<ServerUrlPreset>(
            Content({SOURCE_DIR "/assets"}).Load<ServerUrlPreset>("presets/server")->At(Address));
        App = nullptr;  // the one before must have closed its files
        App = std::make_unique<Application>(Application::Setup{.Device = std::make_shared<SdlGraphics>(72, 128),
            .ContentFolders = ContentFolders,
            .DataFolder = DataFolder,
            .Install =
                [&](Container& container) {
                    container.BindInstance<const ServerUrlPreset>(urls);
                    Presets(container);
                    InstallGame(container);
                },
            .AddTables = Tables});
        Get<ClientIdentity>().SaltedClientVersion =
            Server::Tables(SOURCE_DIR "/assets/server").Settings.SaltedClientVersion();

        auto& signals = Get<SignalManager>();
        signals.Subscribe<ShowPopupSignal>(&signals, [this](const ShowPopupSignal& signal) {
            ShowChosenPopupSignal::Choice shown = signal.shared_from_this();
            if (auto late = dynamic_cast<const ShowChosenPopupSignal*>(&signal)) late->Choose(shown);
            Popups.push_back(shown->StringGroupPath);
            Ok = shown->OkAction;
        });
    }
    template <class T>
    T& Get() {
        return App->Get<T>();
    }
    // Moves both clocks.
    void Later(TimeSpan span) {
        ServerTime = ServerTime + span;
        static_cast<ManualClock&>(Get<Clock>()).Advance(span);
    }
    // Until nothing is on its way, also not in the background.
    void WaitForServer() { RunUntil(IsQuiet(*App)); }
    // Replies take real time; time-outs follow the frames.
    bool RunUntil(const std::function<bool()>& condition, double step = 0.001) {
        for (int i = 0; i < 4000 && !condition(); ++i) {
            App->Frame(step);
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
        return condition();
    }
};

}  // namespace ZVK

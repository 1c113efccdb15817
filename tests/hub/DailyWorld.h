#pragma once

#include "../ErrorLines.h"
#include "../Quiet.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Clock.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "engine/SdlGraphics.h"
#include "server/GameServer.h"
#include "shell/Client.h"
#include "shell/Gallery.h"

#include <gtest/gtest.h>

namespace ZVK {

using namespace Engine;

// The real client, signed in at a server of its own, with an empty stage for one screen of the main menu.
struct DailyWorld : testing::Test {
    using Adapt = std::function<void(Server::Tables&)>;  // of the server's tables, before anybody plays
    explicit DailyWorld(Adapt adapt = {})
        : Game{{.Content = SOURCE_DIR "/assets/server",
              .Now = [this] { return ServerTime; },
              .SkipsPrologue = true,
              .Adapt = std::move(adapt)}} {}

    DateTime ServerTime = ManualClock().Start;
    Server::GameServer Game;
    std::unique_ptr<Application> Client = MakeClient(
        {.Device = std::make_shared<SdlGraphics>(360, 640), .Assets = SOURCE_DIR "/assets", .Server = Game.Address()});
    Pilot Hand{*Client};
    Ref<SceneObject> Stage;

    void SetUp() override {
        ASSERT_TRUE(SignIn(*Client));
        WaitForServer();
        Enter();
    }
    void Enter() {
        Get<Scenes>().Load("Gallery");
        Hand.Wait(0.1);
        Stage = Get<Scenes>().Active()->Find("Stage");
    }
    template <class T>
    T& Get() {
        return Client->Get<T>();
    }
    template <class T>
    T& Build(std::string_view layout) {
        return *Get<Layouts>().Build(layout, *Stage)->template Get<T>();
    }
    // Moves both clocks.
    void Later(TimeSpan span) {
        ServerTime = ServerTime + span;
        static_cast<ManualClock&>(Get<Clock>()).Advance(span);
    }
    // Until nothing is on its way, also not in the background.
    void WaitForServer() { Hand.WaitUntil(IsQuiet(*Client)); }
    Shared::PlayerDataModel& Player() { return Get<PlayerDataManager>().Player(); }
};

}  // namespace ZVK

#pragma once

#include "World.h"
#include "data/player/PlayerDataManager.h"
#include "foundation/StartupSignals.h"
#include "shell/front/LoginManager.h"

namespace ZVK {

// The same with a guest who has just logged in.
struct PlayerWorld : World {
    explicit PlayerWorld(Adapt adapt = {}) : World(std::move(adapt)) { Presets = InstallFront; }

    void Login() {
        Start();
        auto& signals = Get<SignalManager>();
        ASSERT_TRUE(RunUntil([&] { return signals.IsInHistory<IdCheckSignal>(); }));
        Get<LoginManager>().SkipLogin();
        signals.Fire(InitialAssetBundleLoadedSignal());  // the title brings them, and there is none here
        ASSERT_TRUE(RunUntil([&] { return signals.IsInHistory<AllLoadDoneSignal>(); }));
        App->Frame(0.01);
        WaitForServer();
    }
    PlayerDataManager& Player() { return Get<PlayerDataManager>(); }
    // The reply of an action.
    template <class Reply>
    std::shared_ptr<Reply> Wait(const std::function<void(Answer<Reply>)>& act) {
        std::shared_ptr<Reply> reply;
        act({&Player(), [&reply](std::shared_ptr<Reply> answer) { reply = answer; }});
        EXPECT_TRUE(RunUntil([&] { return reply != nullptr; }));
        return reply;
    }
};

}  // namespace ZVK

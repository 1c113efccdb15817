#pragma once

#include "foundation/SignalManager.h"

#include <string>

namespace Engine {
class Scene;
}  // namespace Engine

// The milestones of the start-up road, and reports of what kept the player waiting. Whoever needs a milestone
// subscribes retroactively, since it may have passed.

namespace ZVK {

// The title scene
struct GameValidationDoneSignal : ISignal {};  // the server answers, and the player is logged in
struct InitialLoadDoneSignal : ISignal {};     // heroes, campaign, items, mudras and the first bundles are there
struct AllLoadDoneSignal : ISignal {};         // so are all other tables

struct SceneLoadedSignal : ISignal {
    SceneLoadedSignal(Ref<Engine::Scene> scene, bool isAdded) : Scene(std::move(scene)), IsAdded(isAdded) {}
    Ref<Engine::Scene> Scene;
    bool IsAdded;  // to those that were there already
};
struct SceneUnloadSignal : ISignal {
    explicit SceneUnloadSignal(Ref<Engine::Scene> scene) : Scene(std::move(scene)) {}
    Ref<Engine::Scene> Scene;
};

// Login
struct IdCheckSignal : ISignal {
    IdCheckSignal(bool hasPlayerId, bool hasAccountId) : HasPlayerId(hasPlayerId), HasAccountId(hasAccountId) {}
    bool HasPlayerId, HasAccountId;
};
// The player to load. Without an id there is one to be created.
struct LoginCheckedSignal : ISignal {
    explicit LoginCheckedSignal(std::string playerId) : PlayerId(std::move(playerId)) {}
    std::string PlayerId;
};
struct LoginDoneSignal : ISignal {
    explicit LoginDoneSignal(bool isFirstTime) : IsFirstTime(isFirstTime) {}
    bool IsFirstTime;  // the player was created just now
};
struct LateBindingSignal : ISignal {};  // an account was bound, or that failed or was declined
struct LoginCanceledSignal : ISignal {};

// The server and the client's version
struct SystemCheckedSignal : ISignal {};
struct ClientOldSignal : ISignal {};
struct ServerOldSignal : ISignal {};
struct ServerNotReachSignal : ISignal {};

struct InitialAssetBundleLoadedSignal : ISignal {};

// Error reports
struct AnrFailedToLoginSignal : ISignal {};
struct AnrStuckAtSplashScreenSignal : ISignal {};
struct AnrServerUnreachableSignal : ISignal {};
struct AnrRequestTimeOutSignal : ISignal {
    explicit AnrRequestTimeOutSignal(std::string api) : Api(std::move(api)) {}
    std::string Api;  // the URL
};
struct AnrFPSDropSignal : ISignal {};
struct AnrScreenFrozenSignal : ISignal {};
struct AnrSlowLoadingSignal : ISignal {};
struct AnrSlowDownloadSignal : ISignal {};

// A step of the start-up queue: popups that greet the player on the main menu take turns by it.
struct RegisterActionQueueSignal : ISignal {
    explicit RegisterActionQueueSignal(Callback<Callback<>> action) : Action(std::move(action)) {}
    Callback<Callback<>> Action;  // calls what it is handed when it is done
};

}  // namespace ZVK

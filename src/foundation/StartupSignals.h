#pragma once

#include "foundation/AnalyticSignals.h"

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

// The remote configuration has come. The player is loaded after it.
struct RemoteConfigDataLoadedSignal : ISignal {};

// The server and the client's version
struct SystemCheckedSignal : ISignal {};
struct ClientOldSignal : ISignal {};
struct ServerOldSignal : ISignal {};
struct ServerNotReachSignal : ISignal {};

// The first asset bundles are there: they were up to date, or have been downloaded.
struct InitialAssetBundleLoadedSignal : ISignal {};

// A step of the very first start, for analytics.
inline TrackAnalyticSignal FtueStep(std::string step) {
    return TrackAnalyticSignal("ftue_sub", {{"main_id", "ftue00_init"}, {"sub_id", std::move(step)}}, true);
}

// Their download, for analytics
struct AssetDownloadStartedSignal : TrackKelvAnalyticSignal {
    explicit AssetDownloadStartedSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("assetDownloadStarted", std::move(payload)) {}
};
struct AssetDownloadCompletedSignal : TrackKelvAnalyticSignal {
    explicit AssetDownloadCompletedSignal(EventPayload payload)
        : TrackKelvAnalyticSignal("assetDownloadCompleted", std::move(payload)) {}
};
struct DownloadAssetBundleSignal : FunnelSignal {
    using FunnelSignal::FunnelSignal;
};

// Every refusal of the server, for analytics
struct ErrorCreatedSignal : TrackKelvAnalyticSignal {
    explicit ErrorCreatedSignal(int64_t errorCode)
        : TrackKelvAnalyticSignal("errorCreated", {{"error_code", errorCode}, {"description", "N/A"}}) {}
};

// What kept the player waiting, under the name that analytics and crash reports know it by.
struct AnrSignal : ISignal {
    explicit AnrSignal(std::string eventName, EventPayload payload = {})
        : EventName(std::move(eventName)), Payload(std::move(payload)) {}
    std::string EventName;
    EventPayload Payload;
};
#define ANR_SIGNAL(Signal, Event)                                                                                      \
    struct Signal : AnrSignal {                                                                                        \
        Signal() : AnrSignal(Event) {}                                                                                 \
    }
ANR_SIGNAL(AnrFailedToLoginSignal, "ANR_FailedToLogin");
ANR_SIGNAL(AnrStuckAtSplashScreenSignal, "ANR_StuckAtSplashScreen");
ANR_SIGNAL(AnrServerUnreachableSignal, "ANR_ServerUnreachable");
ANR_SIGNAL(AnrFPSDropSignal, "ANR_FPSDrop");
ANR_SIGNAL(AnrScreenFrozenSignal, "ANR_ScreenFrozen");
ANR_SIGNAL(AnrSlowLoadingSignal, "ANR_SlowLoading");
ANR_SIGNAL(AnrSlowDownloadSignal, "ANR_SlowDownload");
struct AnrRequestTimeOutSignal : AnrSignal {
    explicit AnrRequestTimeOutSignal(std::string url) : AnrSignal("ANR_RequestTimeOut", {{"api", std::move(url)}}) {}
};

// A step of the start-up queue: popups that greet the player on the main menu take turns by it.
struct RegisterActionQueueSignal : ISignal {
    explicit RegisterActionQueueSignal(Callback<Callback<>> action) : Action(std::move(action)) {}
    Callback<Callback<>> Action;  // calls what it is handed when it is done
};

}  // namespace ZVK

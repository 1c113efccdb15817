#pragma once

#include "engine/Routine.h"
#include "integrations/kelv/EventBody.h"
#include "integrations/kelv/Platform.h"
#include "integrations/kelv/TimeTracker.h"

namespace Engine {
class Clock;
class Lifecycle;
}  // namespace Engine

namespace ZVK {
struct VersionSettings;
}

namespace Kelv {

class APIManager;
class DeepLink;
class DeviceIdentity;
class EventHeader;
class FileLocalPrefs;
class Logger;
class RecordEvent;
class RemoteConfig;
class Settings;
struct GetRemoteConfigResponse;

// By what the client finds its service, and the service the client.
struct KelvConfig {
    std::string AppToken, HashKey;
    std::string AnalyticsUrl;         // where events go
    std::string ApiUrl;               // where players' configurations come from; there needn't be any
    bool HasIdentityConsent = false;  // whether the player may be told by his phone's id
    std::string Environment = "prod";
    bool ShowInfoLogs = false;
};

// The client of the game's own analytics service. Each event is posted at once, with what is known of player, session
// and device:
//
//     _kelv->Init(config);                           from here on events count
//     _kelv->SetPlayerId(id);                        whatever is known of the player, before
//     _kelv->Launch();
//     _kelv->RecordEvent("tutorialStarted", {{"id", 1}});
//
// Nothing that goes wrong reaches the caller. What is recorded before the start, after the end or against the player's
// will is dropped. A new session begins with each start, and after a long time in the background.
class KelvSDK : public Service {
public:
    KelvSDK();

    // A second one ends the session before, and begins anew.
    void Init(const KelvConfig& config);
    void Launch(const EventBody& extraParams = {});

    void RecordEvent(const std::string& name, const EventBody& body = {});
    void ScreenViewed(const std::string& screen);
    void RecordError(const std::string& code, const std::string& description);
    // Measure how long something takes, with or without the time in the background.
    void StartCheckpoint(const std::string& name, bool pauseOnBackgrounded);
    void EndCheckpoint(const std::string& name);

    // These travel with every later event. Version and player are remembered until the next start.
    void SetGameVersion(const std::string& version);
    void SetPlayerId(const std::string& playerId);
    void SetServerSessionId(const std::string& sessionId);
    void SetPlayerLevel(int32_t level);
    void SetPlayerXp(int64_t xp);
    void SetKelvCid(const std::string& campaignId);
    void SetCustomHeaderParam(const std::string& name, const EventValue& value);

    // What the service has set for this player; it is asked once a session.
    void GetRemoteConfig(const std::string& playerId, Callback<const GetRemoteConfigResponse&> onSuccess,
        Callback<const std::string&> onFailure);

    // Counts at once and for later starts, too. The service is told until it has heard it.
    void SetOptOut(bool isOptedOut);
    bool HasOptedOut() const;
    const std::string& GetKelvDeviceId() const;
    // Forgets device, player and settings. The next start begins like the first.
    void ClearSdkData();

    // What every event says. Others only read it.
    std::string AppToken, AnalyticsURL, ApiURL, Environment;
    Kelv::Platform Platform = Kelv::Platform::UNKNOWN;
    std::string LocalSessionId, ServerSessionId, CustomGameVersion, PlayerId, DeviceId;
    bool SdkStarted = false, SdkLaunched = false;
    std::string GameVersion() const;
    const Params& CustomHeaders() const { return _customHeaders; }

private:
    void SetKelvConfig(const KelvConfig& config);
    bool BeginSession();
    void StartSdk();
    void StopSdk();
    void StopRoutines();
    void OnPause(bool isPaused);
    void CheckSessionExpiration();
    void RecordFocusChange(bool isBackgrounded);
    EventHeader OptOutNotice() const;
    void SendOptOut(EventHeader notice);
    Routine ReportDevice();
    Routine SessionBeacon();
    Routine FollowSettings();

    Inject<RoutineRunner> _routines;
    Inject<Clock> _clock;
    Inject<Lifecycle> _lifecycle;
    Inject<Logger> _log;
    Inject<FileLocalPrefs> _prefs;
    Inject<DeepLink> _launchUrl;
    Inject<DeviceIdentity> _device;
    Inject<Settings> _settings;
    Inject<RemoteConfig> _remoteConfig;
    Inject<APIManager> _api;
    Inject<Kelv::RecordEvent> _events;
    Inject<const ZVK::VersionSettings> _version;

    std::string _hashKey;
    bool _hasIdentityConsent = false;
    Params _customHeaders;
    std::string _lastScreenViewed;
    TimeTracker _timeTracker;
    RoutineId _beacon, _optOut;
};

}  // namespace Kelv

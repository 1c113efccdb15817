#include "integrations/kelv/KelvSDK.h"

#include "engine/Clock.h"
#include "engine/Digest.h"
#include "engine/Lifecycle.h"
#include "integrations/kelv/DeepLink.h"
#include "integrations/kelv/DeviceIdentity.h"
#include "integrations/kelv/FileLocalPrefs.h"
#include "integrations/kelv/Logger.h"
#include "integrations/kelv/RecordEvent.h"
#include "integrations/kelv/RemoteConfig.h"
#include "integrations/kelv/Settings.h"
#include "records/VersionSettings.h"

namespace Kelv {

namespace {

constexpr const char *ScreenCheckpoint = "kelv_screen_track", *BackgroundCheckpoint = "kelv_background_checkpoint",
                     *OldSessionHeader = "c_session_restarted_from";
constexpr const char *StoppedKey = "tracking_stopped", *StoppedSentKey = "tracking_stopped_sent";

}  // namespace

// ---- Start and end

KelvSDK::KelvSDK() {
    _launchUrl->LoadDeepLink();
    _lifecycle->Paused.Add(On(&KelvSDK::OnPause));
}

void KelvSDK::SetKelvConfig(const KelvConfig& config) {
    AppToken = config.AppToken;
    _hashKey = config.HashKey;
    AnalyticsURL = config.AnalyticsUrl;
    ApiURL = config.ApiUrl;
    Environment = config.Environment;
    _hasIdentityConsent = config.HasIdentityConsent;
    _log->SetSecret(AppToken);
    _log->SetLogLevel(config.ShowInfoLogs ? Logger::Level::INFO : Logger::Level::WARNING);
}

void KelvSDK::Init(const KelvConfig& config) {
    SetKelvConfig(config);
    _settings->LoadLocalSettings();
    // Addresses that the service has sent win over those of the configuration.
    if (!_settings->ANALYTICS_URL.empty()) AnalyticsURL = _settings->ANALYTICS_URL;
    if (!_settings->API_URL.empty()) ApiURL = _settings->API_URL;

    std::string oldSession = SdkStarted ? LocalSessionId : "";
    StopSdk();
    StopRoutines();
    if (!oldSession.empty()) {
        _launchUrl->LoadDeepLink();
        _log->LogInfo("Re-Initialized SDK. Previous session data was discarded.");
    }
    _customHeaders = _launchUrl->KelvParameters;
    if (!oldSession.empty()) SetCustomHeaderParam(OldSessionHeader, oldSession);

    if (!BeginSession()) return;
    if (!HasOptedOut()) return StartSdk();
    _log->LogInfo(
        "Event Tracking was disabled via SetOptOut(true). No events will be sent until SetOptOut(false) is "
        "called.");
    if (!_prefs->GetBool(StoppedSentKey)) SendOptOut(OptOutNotice());
}

bool KelvSDK::BeginSession() {
    if (AppToken.empty() || _hashKey.empty() || AnalyticsURL.empty()) {
        _log->LogError(
            "KelvConfig parameter is missing. Please check if the AppToken, HashKey and ServerURL are "
            "configured properly");
        return false;
    }
    _device->Extract();
    Platform = _device->Platform;
    LocalSessionId = NewGuid();
    ServerSessionId = _lastScreenViewed = "";
    CustomGameVersion = _prefs->GetText("game_ver");
    PlayerId = _prefs->GetText("player_id");
    DeviceId = _device->DeviceId;
    _timeTracker = {};
    _api->SetAuthorizer(std::make_unique<HMACAuthorizer>(_hashKey));
    return true;
}

void KelvSDK::StartSdk() {
    SdkStarted = true;
    RecordEvent("sdkStarted", LaunchBody(*_device, *_launchUrl));
    _routines->Start(this, ReportDevice());
    if (_settings->BEACON_ENABLED) _beacon = _routines->Start(this, SessionBeacon());
    _routines->Start(this, FollowSettings());
}

void KelvSDK::StopSdk() {
    if (!SdkStarted) return;
    SdkStarted = SdkLaunched = false;
    _timeTracker.Clear();
    _customHeaders.Clear();
    StopRoutines();
}

void KelvSDK::StopRoutines() {
    _routines->StopAll(this);
    _remoteConfig->Clear();
    _events->ForgetWaiting();
}

void KelvSDK::Launch(const EventBody& extraParams) {
    RecordEvent("appLaunched", LaunchBody(*_device, *_launchUrl, extraParams));
    SdkLaunched = true;
}

Routine KelvSDK::ReportDevice() {
    if (_hasIdentityConsent) {
        co_await _device->GetPlatformDeviceIdentifier();
    }
    RecordEvent("deviceInfo", {{"id_type", NameOf(_device->IdType)}, {"id_value", _device->IdValue}});
}

Routine KelvSDK::SessionBeacon() {
    co_await Until([this] { return SdkLaunched; });
    const auto period = static_cast<float>(std::max(1, _settings->BEACON_FREQ));
    while (SdkStarted) {
        _routines->Start(this, _events->Send(EventHeader(*this, *_clock, "beacon", {}), false));
        co_await RealSeconds(period);
    }
}

Routine KelvSDK::FollowSettings() {
    co_await _settings->GetServerSettings(AppToken, Platform);
    if (!_settings->ANALYTICS_URL.empty()) AnalyticsURL = _settings->ANALYTICS_URL;
    if (!_settings->BEACON_ENABLED) _routines->Stop(_beacon);
    if (!_settings->SDK_ENABLED) StopSdk();
}

// ---- Events

void KelvSDK::RecordEvent(const std::string& name, const EventBody& body) {
    if (SdkStarted) _routines->Start(this, _events->Send(EventHeader(*this, *_clock, name, body), true));
}

void KelvSDK::RecordError(const std::string& code, const std::string& description) {
    RecordEvent("errorCreated", {{"code", code}, {"description", description}});
}

void KelvSDK::ScreenViewed(const std::string& screen) {
    if (!SdkStarted) return;
    DateTime now = _clock->UtcNow();
    auto before = _timeTracker.EndCheckpoint(ScreenCheckpoint);
    _timeTracker.NewCheckpoint(ScreenCheckpoint, true, now);
    RecordEvent(
        "screenViewed", {{"screen", screen}, {"screen_before", _lastScreenViewed},
                            {"screen_before_milliseconds", before ? before->GetElapsedMilliseconds(now) : 0.0}});
    _lastScreenViewed = screen;
}

void KelvSDK::StartCheckpoint(const std::string& name, bool pauseOnBackgrounded) {
    if (!SdkStarted) return;
    if (_timeTracker.Contains(name))
        return _log->LogWarning("Checkpoint with name \"" + name +
                                "\" is already running. Use a different name or end checkpoint before starting it "
                                "again.");
    auto checkpoint = _timeTracker.NewCheckpoint(name, pauseOnBackgrounded, _clock->UtcNow());
    RecordEvent("checkpointStarted", {{"name", name}, {"id", checkpoint.Id}});
}

void KelvSDK::EndCheckpoint(const std::string& name) {
    if (!SdkStarted) return;
    auto checkpoint = _timeTracker.EndCheckpoint(name);
    if (!checkpoint)
        return _log->LogWarning("Checkpoint with name \"" + name +
                                "\" was never started. This is probably a bug. Make sure to start the checkpoints "
                                "before ending them.");
    RecordEvent("checkpointEnded",
        {{"name", name}, {"total_milliseconds", checkpoint->GetElapsedMilliseconds(_clock->UtcNow())},
            {"id", checkpoint->Id}});
}

// ---- The background

void KelvSDK::OnPause(bool isPaused) {
    if (!SdkStarted) return;
    if (!isPaused) CheckSessionExpiration();
    RecordFocusChange(isPaused);
}

void KelvSDK::CheckSessionExpiration() {
    double away = _timeTracker.GetBackgroundedTime(_clock->UtcNow()).TotalSeconds();
    if (_settings->SESSION_LIFETIME_SEC <= 0 || away < _settings->SESSION_LIFETIME_SEC) return;
    SetCustomHeaderParam(OldSessionHeader, LocalSessionId);
    LocalSessionId = NewGuid();
    RecordEvent("appResumed", {{"total_seconds", away}});
}

void KelvSDK::RecordFocusChange(bool isBackgrounded) {
    if (isBackgrounded && _timeTracker.Contains(BackgroundCheckpoint)) return;  // a minimised window is being closed
    DateTime now = _clock->UtcNow();
    if (isBackgrounded)
        RecordEvent("appBackground", {{"id", _timeTracker.NewCheckpoint(BackgroundCheckpoint, false, now).Id}});
    else if (auto away = _timeTracker.EndCheckpoint(BackgroundCheckpoint))
        RecordEvent("appForeground", {{"id", away->Id}, {"total_seconds", away->GetElapsedSeconds(now)}});
    _timeTracker.SetBackgroundStatus(isBackgrounded, now);
}

// ---- What events say of the player

std::string KelvSDK::GameVersion() const {
    return CustomGameVersion.empty() ? _version->ClientVersionFull() : CustomGameVersion;
}

void KelvSDK::SetGameVersion(const std::string& version) {
    if (SdkStarted && version != GameVersion())
        _log->LogWarning(
            "SetGameVersion was called after Init. This should be set before KelvSDK.Init() to keep all "
            "events consistent");
    else
        _log->LogInfo("Set Game Version to: " + version);
    CustomGameVersion = version;
    _prefs->SetText("game_ver", version);
    _prefs->Flush();
}

void KelvSDK::SetPlayerId(const std::string& playerId) {
    if (SdkLaunched && playerId != PlayerId)
        _log->LogWarning(
            "SetPlayerID was called after SDK Launch. This should be set before to avoid incomplete "
            "events");
    else
        _log->LogInfo("Set Player ID to: " + playerId);
    PlayerId = playerId;
    _prefs->SetText("player_id", playerId);
    _prefs->Flush();
}

void KelvSDK::SetServerSessionId(const std::string& sessionId) {
    if (SdkLaunched)
        _log->LogWarning(
            "SetServerSessionId was called after Launch. This should be set before KelvSDK.Launch() to "
            "avoid incomplete events");
    else
        _log->LogInfo("Set Server Session Id to: " + sessionId);
    ServerSessionId = sessionId;
}

void KelvSDK::SetPlayerLevel(int32_t level) {
    _log->LogInfo(Format("Set PlayerLevel to: {}", level));
    _customHeaders.AddParam("level_before", level);
}

void KelvSDK::SetPlayerXp(int64_t xp) {
    _log->LogInfo(Format("Set Player XP to: {}", xp));
    _customHeaders.AddParam("xp_before", xp);
}

void KelvSDK::SetKelvCid(const std::string& campaignId) {
    _log->LogInfo("Set Kelv Campaign ID  to: " + campaignId);
    _customHeaders.AddParam("kelv_cid", campaignId);
}

void KelvSDK::SetCustomHeaderParam(const std::string& name, const EventValue& value) {
    _customHeaders.AddParam(name, value);
    _log->LogInfo("Set Custom Header for all events ->  \"" + name + "\" : " + value.Json);
}

void KelvSDK::GetRemoteConfig(const std::string& playerId, Callback<const GetRemoteConfigResponse&> onSuccess,
    Callback<const std::string&> onFailure) {
    if (ApiURL.empty()) {
        _log->LogError(
            "GetRemoteConfig is not properly set up. Make sure that you set the API URL in KelvConfig when "
            "initializing the sdk.");
        return onFailure("API URL was not properly set up.");
    }
    if (playerId.empty()) _log->LogWarning("GetRemoteConfig playerId parameter cant' be null or empty.");
    if (!SdkStarted)
        _log->LogError(
            "GetRemoteConfig was called before the sdk initialized. This must be called after "
            "KelvSDK.Init()");
    _routines->Start(this, _remoteConfig->GetRemoteConfig(playerId, std::move(onSuccess), std::move(onFailure)));
}

// ---- The player's will

void KelvSDK::SetOptOut(bool isOptedOut) {
    if (isOptedOut == HasOptedOut()) return;
    _prefs->SetBool(StoppedKey, isOptedOut);
    _prefs->SetBool(StoppedSentKey, false);
    _prefs->Flush();
    if (!isOptedOut) {
        _routines->Stop(_optOut);
        _events->ForgetWaiting();
        _log->LogInfo("Opt In - SDK Event Tracking will resume in next player session.");
    } else if (SdkStarted) {
        EventHeader notice = OptOutNotice();  // with all that is known of the player, which the end forgets
        StopSdk();
        SendOptOut(std::move(notice));
    }
}

EventHeader KelvSDK::OptOutNotice() const {
    return {*this, *_clock, "trackingStopped", LaunchBody(*_device, *_launchUrl)};
}

void KelvSDK::SendOptOut(EventHeader notice) {
    _optOut = _routines->Start(this, _events->Send(std::move(notice), true, On([this](const APIResponse& response) {
        if (response.Code != 200)
            return _log->LogWarning("The trackingStopped event was not sent. The next start will try again.");
        _prefs->SetBool(StoppedSentKey, true);
        _prefs->Flush();
        _log->LogInfo("Opt Out - SDK Event Tracking has stopped.");
    })));
}

bool KelvSDK::HasOptedOut() const { return _prefs->GetBool(StoppedKey); }

const std::string& KelvSDK::GetKelvDeviceId() const {
    if (!SdkStarted)
        _log->LogWarning("GetKelvDeviceId failed. You have to start de SDK Before accessing the identifier");
    return DeviceId;
}

void KelvSDK::ClearSdkData() {
    _prefs->DeleteAll();
    _log->LogInfo("Deleted Local Kelv SDK Data. ");
}

}  // namespace Kelv

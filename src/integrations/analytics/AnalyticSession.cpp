#include "integrations/analytics/AnalyticSession.h"

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "integrations/DebugManager.h"
#include "integrations/GeneralUtility.h"
#include "integrations/analytics/AnalyticConfig.h"

#include <algorithm>

namespace QXT {

namespace {

constexpr int64_t LongestBreak = 1'799'999;
constexpr int64_t LongestFrame = 60'000;  // longer ones were no frames: the device slept, or its clock was set
constexpr int RETENTION_DAY[] = {0, 1, 3, 7, 14, 30, 45, 60, 90};
constexpr int SESSION_COUNT[] = {1, 2, 3, 4, 5, 7, 10, 15, 20, 25, 30, 60, 90, 120, 180, 360};

}  // namespace

// ---- What is kept

void AnalyticProgress::Init(std::shared_ptr<const AnalyticConfig> config) {
    _config = std::move(config);
    Load();
}

int64_t AnalyticProgress::Now() const { return ConvertToUnixTimeStamp(_clock->UtcNow()); }

bool AnalyticProgress::CheckFirstPlay() {
    if (!Values._installVersion.empty()) return false;
    Values._installVersion = Values._currentversion = _app->version.buildVersion;
    Values._installTimestamp = Now();
    return true;
}

bool AnalyticProgress::CheckUpdateVersion() {
    return std::exchange(Values._currentversion, _app->version.buildVersion) != _app->version.buildVersion;
}

bool AnalyticProgress::IsSessionOnNewDay() const {
    return Values._lastPlayTime < Values._installTimestamp || DayOf(Values._lastPlayTime) != DaySinceInstall();
}

void AnalyticProgress::StartSession() {
    Values._currentSessionDuration = 0;
    Values._lastPlayTime = Now();
    ++Values._sessionCount;
    Save();
    UpdateUserProperties();
}

void AnalyticProgress::AddSessionDuration(int64_t milliseconds) {
    Values._totalSessionDuration += milliseconds;
    Values._currentSessionDuration += milliseconds;
}

void AnalyticProgress::UpdateUserProperties() {
    if (!_config->sendSkarvelDefaultEvent) return;
    UserProperties properties{{"qxt.deviceID", _device->Id()}};
    if (_analytic->IsDefaultEvent()) properties.Add("qxt.installVersion", InstallVersion());
    properties.Add("qxt.daySinceInstall", DaySinceInstall());
    properties.Add("qxt.sessionCount", SessionCount());
    properties.Add("qxt.totalSessionDuration", TotalSessionDuration());
    _analytic->TrackUserProperties(properties);
}

void AnalyticProgress::PopulatePayload(EventPayload& payload) {
    if (!_config->SendsDefaultEvents(AnalyticEventFormat::Default)) return;
    payload.Add("daySinceInstall", DaySinceInstall());
    payload.Add("sessionCount", SessionCount());
    payload.Add("totalSessionDuration", TotalSessionDuration());
    payload.Add("currentSessionDuration", CurrentSessionDuration());
    payload.Add("currentVersion", Values._currentversion);
}

// ---- Sessions

Ref<IPayloadProvider> AnalyticSession::Begin(std::shared_ptr<const AnalyticConfig> config, bool isProduction) {
    _config = config;
    _progress.Init(std::move(config));
    _isFirstSession = _progress.CheckFirstPlay();  // now, since the scenes of this frame are events already
    _state = State::Due;
    _lifecycle->Paused.Add(On([this](bool isPaused) { isPaused ? PauseSession() : ResumeSession(); }));
    InitDebug(isProduction);
    return &_progress;
}

void AnalyticSession::Track(const std::string& event) {
    if (_config->SendsDefaultEvents(AnalyticEventFormat::Default)) _analytic->TrackEvent(event);
}

void AnalyticSession::Tick() {
    if (_state == State::Due) InitSession();
    if (_state == State::Counting) UpdateSession();
}

void AnalyticSession::InitSession() {
    if (_isFirstSession)
        Track("qxt.session.firstPlay");
    else if (_progress.CheckUpdateVersion())
        Track("qxt.session.updateVersion");
    Track("qxt.session.startApp");
    StartSession();
}

void AnalyticSession::StartSession() {
    bool isNewDay = _progress.IsSessionOnNewDay();
    _progress.StartSession();
    int count = _progress.SessionCount(), day = _progress.DaySinceInstall();
    if (std::ranges::count(SESSION_COUNT, count)) Track("qxt.session.count." + std::to_string(count));
    if (_config->SendsDefaultEvents(AnalyticEventFormat::BigQuery)) {
        _analytic->TrackEvent("qxt.session");
        _analytic->TrackUserProperties({{"qxt.daySinceInstall", day},
            {"qxt.totalSessionDuration", _progress.TotalSessionDuration()}, {"qxt.sessionCount", count}});
    }
    if (isNewDay && std::ranges::count(RETENTION_DAY, day)) Track("qxt.retention.day." + std::to_string(day));
    _lastSessionTimestamp = _progress.Now();
    _state = State::Counting;
}

void AnalyticSession::UpdateSession() {
    int64_t now = _progress.Now(), passed = now - std::exchange(_lastSessionTimestamp, now);
    if (passed > LongestBreak) return StartSession();
    if (passed > 0 && passed <= LongestFrame) _progress.AddSessionDuration(passed);
}

// Also when the window is closed, which may have been out of sight before.
void AnalyticSession::PauseSession() {
    if (_state != State::Counting) return;
    UpdateSession();
    _state = State::Paused;
    _progress.Save();
    Track(_isFirstSession ? "qxt.session.firstDuration" : "qxt.session.duration");
}

void AnalyticSession::ResumeSession() {
    if (_state != State::Paused) return;
    int64_t now = _progress.Now();
    if (now - _lastSessionTimestamp > LongestBreak) return StartSession();
    _lastSessionTimestamp = now;
    _state = State::Counting;
}

// ---- For developers

void AnalyticSession::InitDebug(bool isProduction) {
    const std::string tab = "QXT/Package/Analytic/";
    auto watched = [this, isProduction]() -> const AnalyticGeneralConfig& {
        return _config->GetVendorConfig(_watched).GetConfig(isProduction);
    };
    _debug->AddDropdown(
        "Vendor Name", tab + "Config", [this] { return _watched; }, [this](Vendor vendor) { _watched = vendor; },
        EnumInfoOf(Vendor()));
    _debug->AddInspector("Enable Initialize", tab + "Config", [watched] { return watched().enableInitialize; });
    _debug->AddInspector("Enable Send Event", tab + "Config", [watched] { return watched().enableSendEvent; });
    AnalyticProgress* progress = &_progress;
    _debug->AddInspector("Install Version", tab + "Progress", [progress] { return progress->InstallVersion(); });
    _debug->AddInspector("Day Since Install", tab + "Progress", [progress] { return progress->DaySinceInstall(); });
    _debug->AddInspector("Session Count", tab + "Progress", [progress] { return progress->SessionCount(); });
    _debug->AddInspector(
        "Current Session", tab + "Progress", [progress] { return progress->CurrentSessionDuration(); });
    _debug->AddInspector("Total Session", tab + "Progress", [progress] { return progress->TotalSessionDuration(); });
}

}  // namespace QXT

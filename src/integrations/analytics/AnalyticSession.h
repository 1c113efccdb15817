#pragma once

#include "integrations/Framework.h"
#include "integrations/analytics/AnalyticManager.h"

namespace Engine {
class Clock;
class Device;
class Lifecycle;
}  // namespace Engine

namespace QXT {

class DebugManager;

// What is kept of this installation. Times are in milliseconds.
struct AnalyticRecord {
    static constexpr std::string_view KEYWORD = "_AnalyticProgress_";
    std::string _installVersion, _currentversion;
    int64_t _installTimestamp = 0;
    int32_t _sessionCount = 0;
    int64_t _totalSessionDuration = 0, _currentSessionDuration = 0, _lastPlayTime = 0;
    RECORD(AnalyticRecord, _installVersion, _currentversion, _installTimestamp, _sessionCount, _totalSessionDuration,
        _currentSessionDuration, _lastPlayTime)
};

// How long and how often the game was played here, which every event tells.
class AnalyticProgress : public Progress<AnalyticRecord>, public IPayloadProvider {
public:
    static constexpr int64_t DAY = 86'400'000;

    void Init(std::shared_ptr<const AnalyticConfig> config);

    bool CheckFirstPlay();      // notes this build and the time, if so
    bool CheckUpdateVersion();  // likewise
    void StartSession();
    void AddSessionDuration(int64_t milliseconds);
    void PopulatePayload(EventPayload& payload) override;

    const std::string& InstallVersion() const { return Values._installVersion; }
    int32_t SessionCount() const { return Values._sessionCount; }
    int64_t TotalSessionDuration() const { return Values._totalSessionDuration / 1000; }  // seconds
    int64_t CurrentSessionDuration() const { return Values._currentSessionDuration / 1000; }
    int32_t DaySinceInstall() const { return DayOf(Now()); }  // whole days of 24 hours
    bool IsSessionOnNewDay() const;                           // there was none on this one
    int64_t Now() const;

private:
    int32_t DayOf(int64_t time) const { return static_cast<int32_t>((time - Values._installTimestamp) / DAY); }
    void UpdateUserProperties();

    Inject<AnalyticManager> _analytic;
    Inject<Clock> _clock;
    Inject<Device> _device;
    Inject<const AppConfig> _app;
    std::shared_ptr<const AnalyticConfig> _config;
};

// Cuts the time in the foreground into sessions: half an hour away begins a new one. Tells all vendors of the first
// play, of starts, of updates, and of players who come back after so many days and sessions.
class AnalyticSession : public Service, public ITickable {
public:
    // The first session begins with the next frame. Gives what is to be added to every event.
    Ref<IPayloadProvider> Begin(std::shared_ptr<const AnalyticConfig> config, bool isProduction);
    void Tick() override;

private:
    enum class State { Off, Due, Counting, Paused };

    void InitDebug(bool isProduction);
    void InitSession();
    void StartSession();
    void UpdateSession();
    void PauseSession();
    void ResumeSession();
    void Track(const std::string& event);  // if such events are wanted

    Inject<AnalyticManager> _analytic;
    Inject<Lifecycle> _lifecycle;
    Inject<DebugManager> _debug;
    std::shared_ptr<const AnalyticConfig> _config;
    AnalyticProgress _progress;
    State _state = State::Off;
    Vendor _watched = Vendor::Adjust;   // by developers
    int64_t _lastSessionTimestamp = 0;  // until when time was counted
    bool _isFirstSession = false;       // of the installation
};

}  // namespace QXT

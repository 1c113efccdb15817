#pragma once

#include "foundation/AnalyticSignals.h"

namespace Engine {
class Clock;
class Lifecycle;
class Settings;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;

// Counts the starts of the application and the minutes played, and tells analytics how long a step of the first session
// took.
class ApplicationUsageTimeManager : public Service, public IInitializable {
public:
    void Initialize() override;
    int SavedPlayTimeCount() const;
    int SavedPlayTimeDuration() const;  // in minutes

private:
    void OnTrack(const TrackAnalyticSignal& event);
    void SaveDuration();

    Inject<SignalManager> _signalManager;
    Inject<Settings> _settings;
    Inject<Clock> _clock;
    Inject<Lifecycle> _lifecycle;
    Inject<AnalyticDataManager> _analytics;
    // In seconds of the clock: when the application and the present steps began.
    double _applicationStart = 0, _subStepStart = 0, _mainStepStart = 0;
};

}  // namespace ZVK

#include "integrations/analytics/ApplicationUsageTimeManager.h"

#include "engine/Clock.h"
#include "engine/Lifecycle.h"
#include "engine/Settings.h"
#include "integrations/analytics/AnalyticDataManager.h"

#include <cmath>

namespace ZVK {

namespace {

constexpr std::string_view PlayTimeCount = "playtime_count", PlayTimeDuration = "playtime_duration";

}  // namespace

int ApplicationUsageTimeManager::SavedPlayTimeCount() const { return _settings->GetInt(PlayTimeCount); }
int ApplicationUsageTimeManager::SavedPlayTimeDuration() const { return _settings->GetInt(PlayTimeDuration); }

void ApplicationUsageTimeManager::Initialize() {
    int count = SavedPlayTimeCount() + 1;
    _settings->SetInt(PlayTimeCount, count);
    _analytics->SendUserPropertiesPlayTimeCount(count);
    _applicationStart = _subStepStart = _mainStepStart = _clock->Seconds();
    _signalManager->Subscribe<TrackAnalyticSignal>(this, &ApplicationUsageTimeManager::OnTrack);
    _lifecycle->Quitting.Add(On(&ApplicationUsageTimeManager::SaveDuration));
}

void ApplicationUsageTimeManager::OnTrack(const TrackAnalyticSignal& event) {
    TrackAnalyticSignal timed(event.PayloadID, event.Payload);
    bool isSubStep = event.PayloadID == "ftue_sub";
    if (event.WithoutDuration) {
        double now = _clock->Seconds(), seconds = 0;
        if (isSubStep) seconds = now - std::exchange(_subStepStart, now);
        if (event.PayloadID == "ftue_main") seconds = now - std::exchange(_mainStepStart, now);
        timed.Payload.Add("duration", static_cast<int>(std::ceil(seconds)));
    }
    _analytics->TrackAnalytic(timed);
    if (isSubStep) _analytics->TrackKelvAnalytic(timed.PayloadID, timed.Payload);
}

void ApplicationUsageTimeManager::SaveDuration() {
    int minutes = SavedPlayTimeDuration() + static_cast<int>((_clock->Seconds() - _applicationStart) / 60);
    _settings->SetInt(PlayTimeDuration, minutes);
    _analytics->SendUserPropertiesDuration(minutes);
}

}  // namespace ZVK

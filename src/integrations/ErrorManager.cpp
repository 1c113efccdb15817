/*
 * Forwards errors to the crash reporting of the app services and adds one report of its own for
 * low memory. Init notes the time, starts the implementor and subscribes to the memory event,
 * whose handler sends its message by the same SendException that other services use.
 */
#include "integrations/ErrorManager.h"

#include "engine/Clock.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "integrations/FirebaseIntegrator.h"
#include "integrations/GeneralUtility.h"

namespace QXT {

void FirebaseErrorImplementor::Init() { _integrator->Init(); }

void FirebaseErrorImplementor::Tell(const char* call, const std::string& text, const EventPayload& values) {
    if (_sdk && _integrator->IsReady()) _sdk->Call(Vendor::Firebase, call, text, values);
}

void ErrorManager::Init() {
    if (std::exchange(_isInitialized, true)) return;
    // Play duration counts from here, not from the start of the application.
    _start = _clock->Seconds();
    _implementor.Init();
    _lifecycle->LowMemory.Add(On(&ErrorManager::OnLowMemoryEvent));
}

void ErrorManager::OnLowMemoryEvent() {
    // Later warnings in the same run are ignored, so a device that keeps warning sends one report.
    if (std::exchange(_hasTrackedLowMemory, true)) return;
    auto played = TimeSpan::FromSeconds(_clock->Seconds() - _start);
    std::string message = Format("Low Memory Detected for {}MB Devices. Play duration {:02}:{:02}:{:02}",
        GetSystemMemorySize(), played.Hours(), played.Minutes(), played.Seconds());
    Log::Error("{}", message);
    SendException(message);
}

}  // namespace QXT

#pragma once

#include "foundation/AnalyticSignals.h"
#include "integrations/analytics/VendorSdk.h"

namespace Engine {
class Clock;
class Lifecycle;
}  // namespace Engine

namespace QXT {

class FirebaseIntegrator;

// Crash reporting by the app services. Until they are ready, nothing is kept.
class FirebaseErrorImplementor : public Service {
public:
    void Init();
    void SetUserId(const std::string& identifier) { Tell("crashUser", identifier); }
    void SetCustomKey(const std::string& key, const std::string& value) { Tell("crashKey", key, {{"value", value}}); }
    void EnableCrashlytic(bool isEnabled) { Tell("crashReports", isEnabled ? "on" : "off"); }  // from the next start on
    void SendLog(const std::string& message) { Tell("crashLog", message); }
    void SendException(const std::string& message) { Tell("exception", message); }

private:
    void Tell(const char* call, const std::string& text, const EventPayload& values = {});

    Inject<FirebaseIntegrator> _integrator;
    Inject<IVendorSdk, Maybe> _sdk;
};

// Reports what went wrong without ending the game, and the first time that the device runs out of memory.
class ErrorManager : public Service, public IInitializable, public ZVK::IErrorManager {
public:
    void Initialize() override { Init(); }
    void Init();
    bool IsInitialized() const { return _isInitialized; }
    void SendException(const std::string& message) override { _implementor.SendException(message); }

private:
    void OnLowMemoryEvent();

    Inject<Lifecycle> _lifecycle;
    Inject<Clock> _clock;
    FirebaseErrorImplementor _implementor;
    double _start = 0;  // in seconds of the clock
    bool _isInitialized = false, _hasTrackedLowMemory = false;
};

}  // namespace QXT

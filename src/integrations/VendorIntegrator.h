#pragma once

#include "engine/Log.h"
#include "engine/Routine.h"
#include "integrations/AppConfig.h"
#include "integrations/Framework.h"
#include "integrations/analytics/VendorSdk.h"

namespace QXT {

class DebugManager;

// The link to a vendor's library that may take its time to start. What it should be told meanwhile waits.
class VendorIntegrator : public BaseIntegrator {
public:
    bool IsReady() const { return IsInitialized() && (!_sdk || _sdk->IsReady(_vendor)); }

    void CallWhenReady(Callback<> action) {
        if (_waiting.empty() && IsReady()) return action();
        Init();
        _waiting.push_back(std::move(action));
        if (_waiting.size() == 1) _routines->Start(this, WaitUntilReady());
    }

protected:
    explicit VendorIntegrator(Vendor vendor) : _vendor(vendor) {}

    Inject<IVendorSdk, Maybe> _sdk;
    Inject<RoutineRunner> _routines;
    Inject<Content> _content;
    Inject<DebugManager> _debug;
    Inject<const AppConfig> _app;

private:
    Routine WaitUntilReady() {
        co_await Until([this] { return IsReady(); });
        co_await NextFrame();
        for (const auto& action : std::exchange(_waiting, {})) Run(action);
    }
    void Run(const Callback<>& action) const {  // one that fails stops none of the others
        try {
            action();
        } catch (const std::exception& problem) {
            Log::Error("A call of {} failed: {}", NameOf(_vendor), problem.what());
        }
    }

    Vendor _vendor;
    std::vector<Callback<>> _waiting;
};

}  // namespace QXT

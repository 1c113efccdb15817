/*
 * Starts three vendor integrators. Each loads its configuration, picks the Android part for the
 * app's environment, tells the vendor's library to begin where there is something to tell, and
 * adds rows to the developers' panel. The rows read through the integrator, so it must live as
 * long as they are shown.
 */
#include "engine/Log.h"
#include "integrations/AppsflyerIntegrator.h"
#include "integrations/DebugManager.h"
#include "integrations/FacebookIntegrator.h"
#include "integrations/FirebaseIntegrator.h"

namespace QXT {

void FacebookIntegrator::InitSDK() {
    // Must be set before CallWhenReady, which may run the action at once, and that reads the app
    // name.
    _config = LoadConfig<FacebookConfig>(*_content, "Facebook")->android.Get(_app->ENVIRONMENT);
    CallWhenReady(On([this] {
        // Without a library the integrator counts as ready once it is initialized, so the action
        // still runs but does nothing.
        if (_sdk) _sdk->Call(Vendor::Facebook, "activate", _config.appName, {});
    }));
    const char* tab = "QXT/Thirdparty/Facebook";
    _debug->AddInspector("App Name", tab, [this] { return _config.appName; });
    _debug->AddInspector("App ID", tab, [this] { return _config.appId; });
    _debug->AddInspector("Is Initialized", tab, [this] { return IsInitialized(); });
    _debug->AddInspector("Is Ready", tab, [this] { return IsReady(); });
}

void FirebaseIntegrator::InitSDK() {
    _config = LoadConfig<FirebaseConfig>(*_content, "Firebase")->android.Get(_app->ENVIRONMENT);
    const char* tab = "QXT/Thirdparty/Firebase";
    _debug->AddInspector("Project Name", tab, [this] { return _config.projectName; });
    _debug->AddInspector("Project ID", tab, [this] { return _config.projectID; });
    _debug->AddInspector("Is Initialized", tab, [this] { return IsInitialized(); });
    _debug->AddInspector("Is Ready", tab, [this] { return IsReady(); });
    _debug->AddInspector("Instance ID", tab, [this] { return FirebaseInstanceID(); });
}

void AppsflyerIntegrator::InitSDK() {
    _config = LoadConfig<AppsflyerConfig>(*_content, "Appsflyer")->android.Get(_app->ENVIRONMENT);
    // Returns before the start call and the panel row, so a service that is off has neither.
    if (!IsOn()) return Log::Warning("The attribution service stays off: Appsflyer/AppsflyerConfig has no key");
    // Unlike Facebook's activation, this call doesn't wait for IsReady.
    if (_sdk) _sdk->Call(Vendor::Appsflyer, "start", _app->packageName, {{"devKey", _config.devKey}});
    _debug->AddInspector("App Name", "QXT/Thirdparty/Appsflyer", [this] { return _config.appName; });
}

}  // namespace QXT

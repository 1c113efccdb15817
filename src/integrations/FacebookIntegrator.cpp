/*
 * Loads the app's names for the current environment, activates the vendor's library once it is
 * ready, and shows both on a debug tab.
 */
#include "integrations/FacebookIntegrator.h"

#include "integrations/DebugManager.h"

namespace QXT {

void FacebookIntegrator::InitSDK() {
    _config = LoadConfig<FacebookConfig>(*_content, "Facebook")->android.Get(_app->ENVIRONMENT);
    // The configuration is loaded before this, since the callback reads appName. The library is
    // optional, hence the check.
    CallWhenReady(On([this] {
        if (_sdk) _sdk->Call(Vendor::Facebook, "activate", _config.appName, {});
    }));
    const char* tab = "QXT/Thirdparty/Facebook";
    _debug->AddInspector("App Name", tab, [this] { return _config.appName; });
    _debug->AddInspector("App ID", tab, [this] { return _config.appId; });
    _debug->AddInspector("Is Initialized", tab, [this] { return IsInitialized(); });
    _debug->AddInspector("Is Ready", tab, [this] { return IsReady(); });
}

}  // namespace QXT

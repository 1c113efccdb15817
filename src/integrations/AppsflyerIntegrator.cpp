#include "integrations/AppsflyerIntegrator.h"

#include "integrations/DebugManager.h"

namespace QXT {

void AppsflyerIntegrator::InitSDK() {
    _config = LoadConfig<AppsflyerConfig>(*_content, "Appsflyer")->android.Get(_app->ENVIRONMENT);
    if (!IsOn()) return Log::Warning("The attribution service stays off: Appsflyer/AppsflyerConfig has no key");
    if (_sdk) _sdk->Call(Vendor::Appsflyer, "start", _app->packageName, {{"devKey", _config.devKey}});
    _debug->AddInspector("App Name", "QXT/Thirdparty/Appsflyer", [this] { return _config.appName; });
}

}  // namespace QXT

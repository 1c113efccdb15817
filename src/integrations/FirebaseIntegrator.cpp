/*
 * Loads the project's names for the current environment and registers debug rows that follow the
 * integrator's progress.
 */
#include "integrations/FirebaseIntegrator.h"

#include "integrations/DebugManager.h"

namespace QXT {

void FirebaseIntegrator::InitSDK() {
    _config = LoadConfig<FirebaseConfig>(*_content, "Firebase")->android.Get(_app->ENVIRONMENT);
    const char* tab = "QXT/Thirdparty/Firebase";
    _debug->AddInspector("Project Name", tab, [this] { return _config.projectName; });
    _debug->AddInspector("Project ID", tab, [this] { return _config.projectID; });
    _debug->AddInspector("Is Initialized", tab, [this] { return IsInitialized(); });
    _debug->AddInspector("Is Ready", tab, [this] { return IsReady(); });
    // Stays empty until the library is there and ready, so an empty row early in a run is normal.
    _debug->AddInspector("Instance ID", tab, [this] { return FirebaseInstanceID(); });
}

}  // namespace QXT

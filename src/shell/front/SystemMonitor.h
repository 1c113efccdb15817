#pragma once

#include "foundation/SignalManager.h"

namespace ZVK {

struct SystemRequestManager;
class LocalSettingsUtility;
class VersionManager;

// The first thing that the client does: it asks the server whether they understand each other.
class SystemMonitor : public Service, public IInitializable {
public:
    void Initialize() override;
    void ConnectGameserver();

private:
    Inject<SystemRequestManager> _requestManager;
    Inject<SignalManager> _signalManager;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<VersionManager> _version;
};

}  // namespace ZVK

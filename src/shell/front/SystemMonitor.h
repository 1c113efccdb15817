#pragma once

#include "engine/Record.h"
#include "foundation/SignalManager.h"

namespace ZVK {

struct ClientIdentity;
struct SystemRequestManager;
class LocalSettingsUtility;

// What this client is. Its file is written by the build of each release.
struct VersionSettings {
    std::string clientVersionMajor, clientVersionMedium, clientVersionMinor, clientCompileTime;
    int32_t clientVersionNumber = 1;
    std::string clientSalt;  // mixed into the number that the server checks
    RECORD(VersionSettings, clientVersionMajor, clientVersionMedium, clientVersionMinor, clientCompileTime,
           clientVersionNumber, clientSalt)

    std::string ClientVersionFull() const;
    std::string SaltedClientVersion() const;
};

// The first thing that the client does: it asks the server whether they understand each other.
class SystemMonitor : public Service, public IInitializable {
public:
    void Initialize() override;

private:
    Inject<SystemRequestManager> _requestManager;
    Inject<SignalManager> _signalManager;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<const VersionSettings> _version;
    Inject<ClientIdentity> _identity;
};

}  // namespace ZVK

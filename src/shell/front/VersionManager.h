#pragma once

#include "engine/Container.h"
#include "records/VersionSettings.h"

namespace ZVK {

using namespace Engine;

struct ClientIdentity;

// The client's version and the server's. It tells the request layer what to send of them.
class VersionManager : public Service {
public:
    VersionManager();

    std::string ClientVersion() const { return _settings->ClientVersionFull(); }
    int ClientVersionNumber() const { return _settings->clientVersionNumber; }
    std::string SaltedClientVersion() const;

    const std::string& ServerVersion() const { return _serverVersion; }  // empty until the health check tells
    int ServerVersionNumber() const;
    void SetServerVersion(std::string version, int number);

private:
    Inject<const VersionSettings> _settings;
    Inject<ClientIdentity> _identity;
    std::string _serverVersion;
};

}  // namespace ZVK

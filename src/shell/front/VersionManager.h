#pragma once

#include "engine/Container.h"
#include "engine/Record.h"

namespace ZVK {

using namespace Engine;

struct ClientIdentity;

// What this client is. Its file is written by the build of each release.
struct VersionSettings {
    std::string clientVersionMajor, clientVersionMedium, clientVersionMinor, clientCompileTime;
    int32_t clientVersionNumber = 1;
    std::string clientSalt;  // mixed into the number that the server checks
    RECORD(VersionSettings, clientVersionMajor, clientVersionMedium, clientVersionMinor, clientCompileTime,
        clientVersionNumber, clientSalt)

    std::string ClientVersionFull() const;
};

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

#pragma once

#include "engine/Record.h"

namespace ZVK {

// What this client is, from "presets/version". Every release changes it.
struct VersionSettings {
    std::string clientVersionMajor = "0", clientVersionMedium = "0", clientVersionMinor = "1", clientCompileTime = "0";
    int32_t clientVersionNumber = 0;
    std::string clientSalt;  // mixed into the number that the server checks
    RECORD(VersionSettings, clientVersionMajor, clientVersionMedium, clientVersionMinor, clientCompileTime,
        clientVersionNumber, clientSalt)

    std::string ClientVersionFull() const {
        return clientVersionMajor + "." + clientVersionMedium + "." + clientVersionMinor + "." + clientCompileTime;
    }
};

}  // namespace ZVK

#pragma once

#include "integrations/AppConfig.h"

namespace QXT {

enum class KelvEnvironment { Development, Production };
ENUM_NAMES(KelvEnvironment, Development, Production)

enum class KelvValueType { None, Int, Long, Float, Double, Boolean, String };
ENUM_NAMES(KelvValueType, None, Int, Long, Float, Double, Boolean, String)

struct KelvKeyValue {
    std::string key;
    KelvValueType type = KelvValueType::None;
    std::string value;
    RECORD(KelvKeyValue, key, type, value)
};
struct KelvCustomConfig {
    std::vector<KelvKeyValue> customLaunchParam;
    RECORD(KelvCustomConfig, customLaunchParam)
};

// As whom the game speaks to its analytics service, apart for each environment. From "Kelv/KelvConfig".
struct KelvAppConfig {
    std::string appToken, hashKey;
    std::string serverUrl;  // when empty, the game server's own collector
    KelvEnvironment environment = KelvEnvironment::Production;
    KelvCustomConfig customConfig;
    RECORD(KelvAppConfig, appToken, hashKey, serverUrl, environment, customConfig)
};
struct KelvConfig {
    bool hasIdentityConsent = false, showInfoLogs = false;
    EnvironmentConfig<KelvAppConfig> android;
    RECORD(KelvConfig, hasIdentityConsent, showInfoLogs, android)
};

}  // namespace QXT

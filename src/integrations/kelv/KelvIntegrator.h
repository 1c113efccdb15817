#pragma once

#include "integrations/AppConfig.h"
#include "integrations/Framework.h"
#include "integrations/kelv/EventBody.h"

#include <optional>

namespace Kelv {
class KelvSDK;
}
namespace ZVK {
struct ServerUrlPreset;
}

namespace QXT {

class DebugManager;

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
    struct EnvironmentConfig {
        KelvAppConfig sandbox, production;
        RECORD(EnvironmentConfig, sandbox, production)
    };
    bool hasIdentityConsent = false, showInfoLogs = false;
    EnvironmentConfig android;
    RECORD(KelvConfig, hasIdentityConsent, showInfoLogs, android)

    const KelvAppConfig& Get(Environment environment) const {
        return environment == Environment::Production ? android.production : android.sandbox;
    }
};

// Starts the client of the game's analytics service: `Init`, then `Launch` once the player is known.
class KelvIntegrator : public BaseIntegrator {
public:
    // Without a body, with the parameters of the configuration.
    void Launch(std::optional<Kelv::EventBody> launchBody = {});

protected:
    void InitSDK() override;

private:
    void InitDebug();

    Inject<Content> _content;
    Inject<Kelv::KelvSDK> _sdk;
    Inject<const ZVK::ServerUrlPreset> _urls;
    Inject<DebugManager> _debug;
    KelvAppConfig _config;
};

}  // namespace QXT

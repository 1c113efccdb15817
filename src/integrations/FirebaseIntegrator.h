#pragma once

#include "integrations/AppConfig.h"
#include "integrations/Framework.h"

namespace QXT {

// By which name the app services know the game, apart for each environment. From "Firebase/FirebaseConfig".
struct FirebaseAppConfig {
    std::string projectName, projectID;
    RECORD(FirebaseAppConfig, projectName, projectID)
};
struct FirebaseConfig {
    struct EnvironmentConfig {
        FirebaseAppConfig sandbox, production;
        RECORD(EnvironmentConfig, sandbox, production)
        const FirebaseAppConfig& Get(Environment environment) const {
            return environment == Environment::Production ? production : sandbox;
        }
    };
    EnvironmentConfig android;
    RECORD(FirebaseConfig, android)
};

// The app services: remote configuration, and others when there are some. Whoever needs one of them calls `Init`, and
// waits until they are ready.
class FirebaseIntegrator : public BaseIntegrator {
public:
    bool IsReady() const { return IsInitialized(); }  // they need no library of their own
    const FirebaseAppConfig& Config() const { return _config; }

protected:
    void InitSDK() override {
        auto environment = AppConfig::Load(*_content).ENVIRONMENT;
        _config = LoadConfig<FirebaseConfig>(*_content, "Firebase")->android.Get(environment);
    }

private:
    Inject<Content> _content;
    FirebaseAppConfig _config;
};

}  // namespace QXT

#pragma once

#include "integrations/VendorIntegrator.h"

namespace QXT {

// As whom the game speaks to the attribution service, apart for each environment. From "Appsflyer/AppsflyerConfig".
struct AppsflyerAppConfig {
    std::string appName, devKey, appId;
    RECORD(AppsflyerAppConfig, appName, devKey, appId)
};
struct AppsflyerConfig {
    EnvironmentConfig<AppsflyerAppConfig> android;
    RECORD(AppsflyerConfig, android)
};

// The attribution service, which knows where players come from. Without a key it stays off.
class AppsflyerIntegrator : public VendorIntegrator {
public:
    AppsflyerIntegrator() : VendorIntegrator(Vendor::Appsflyer) {}
    bool IsOn() const { return !_config.devKey.empty(); }

protected:
    void InitSDK() override;

private:
    AppsflyerAppConfig _config;
};

}  // namespace QXT

#pragma once

#include "integrations/VendorIntegrator.h"

namespace QXT {

// By which name the social network knows the game, apart for each environment. From "Facebook/FacebookConfig".
struct FacebookAppConfig {
    std::string appName, appId, clientToken;
    RECORD(FacebookAppConfig, appName, appId, clientToken)
};
struct FacebookConfig {
    EnvironmentConfig<FacebookAppConfig> android;
    RECORD(FacebookConfig, android)
};

// The social network: accounts there, and what its advertisers are told.
class FacebookIntegrator : public VendorIntegrator {
public:
    FacebookIntegrator() : VendorIntegrator(Vendor::Facebook) {}

protected:
    void InitSDK() override;

private:
    FacebookAppConfig _config;
};

}  // namespace QXT

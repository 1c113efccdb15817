#pragma once

#include "integrations/VendorIntegrator.h"

namespace QXT {

// By which name the app services know the game, apart for each environment. From "Firebase/FirebaseConfig".
struct FirebaseAppConfig {
    std::string projectName, projectID;
    RECORD(FirebaseAppConfig, projectName, projectID)
};
struct FirebaseConfig {
    EnvironmentConfig<FirebaseAppConfig> android;
    RECORD(FirebaseConfig, android)
};

// The app services: remote configuration, events and crash reports. Whoever needs one of them calls `Init`, and waits
// until they are ready.
class FirebaseIntegrator : public VendorIntegrator {
public:
    FirebaseIntegrator() : VendorIntegrator(Vendor::Firebase) {}
    const FirebaseAppConfig& Config() const { return _config; }
    std::string FirebaseInstanceID() const { return _sdk && IsReady() ? _sdk->InstanceId() : ""; }
    std::string Token() const { return _sdk && IsReady() ? _sdk->PushToken() : ""; }

protected:
    void InitSDK() override;

private:
    FirebaseAppConfig _config;
};

}  // namespace QXT

#pragma once

#include "integrations/AppConfig.h"
#include "integrations/DebugManager.h"
#include "integrations/Framework.h"
#include "integrations/advertisement/AdNetwork.h"

namespace QXT::Advertisement {

// By which ids the network knows the game and the places for its adverts, apart for each environment. From
// "Admob/AdmobConfig".
struct AdmobAppConfig {
    std::string appName, appID, bannerID, interstitialID, videoRewardedID;
    bool delayAppMeasurement = false;
    RECORD(AdmobAppConfig, appName, appID, bannerID, interstitialID, videoRewardedID, delayAppMeasurement)

    std::string GetAdPlacementID(AdType type) const {
        return type == AdType::Banner          ? bannerID
               : type == AdType::Interstitial  ? interstitialID
               : type == AdType::VideoRewarded ? videoRewardedID
                                               : "";
    }
};
struct AdmobConfig {
    EnvironmentConfig<AdmobAppConfig> android;
    RECORD(AdmobConfig, android)
};

// Starts the network's library.
class AdmobIntegrator : public BaseIntegrator {
public:
    const AdmobAppConfig& Config() const { return _config; }

protected:
    void InitSDK() override {
        _config = LoadConfig<AdmobConfig>(*_content, "Admob")->android.Get(_app->ENVIRONMENT);
        _network->Initialize(_config.appID);
        constexpr char tab[] = "QXT/Thirdparty/Admob";
        _debug->AddInspector("App Name", tab, [this] { return _config.appName; });
        _debug->AddInspector("App ID", tab, [this] { return _config.appID; });
        _debug->AddInspector("Banner ID", tab, [this] { return _config.bannerID; });
        _debug->AddInspector("Interstitial ID", tab, [this] { return _config.interstitialID; });
        _debug->AddInspector("Video Rewarded ID", tab, [this] { return _config.videoRewardedID; });
    }

private:
    Inject<Content> _content;
    Inject<const AppConfig> _app;
    Inject<IAdNetwork> _network;
    Inject<DebugManager> _debug;
    AdmobAppConfig _config;
};

}  // namespace QXT::Advertisement

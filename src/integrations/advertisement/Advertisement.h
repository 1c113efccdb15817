#pragma once

#include "engine/Event.h"
#include "engine/Record.h"

#include <memory>

// Adverts, and what happens to one.

namespace QXT::Advertisement {

using namespace Engine;

enum class AdType { Banner, Interstitial, VideoRewarded };
ENUM_NAMES(AdType, Banner, Interstitial, VideoRewarded)
inline constexpr AdType AllAdTypes[] = {AdType::Banner, AdType::Interstitial, AdType::VideoRewarded};

enum class AdBannerPosition { Bottom, Center, Top };
ENUM_NAMES(AdBannerPosition, Bottom, Center, Top)

struct AdBannerSize {
    int32_t Width = 0, Height = 0;  // in pixels
    bool IsSetDefault() const { return Width == 0 && Height == 0; }
};

// The life of an advert. The network tells all but the last three, which follow from them.
enum class AdProcess { Requested, Loaded, FailedToLoad, Shown, Clicked, Rewarded, Closed, Finish, Success, Failure };
ENUM_NAMES(AdProcess, Requested, Loaded, FailedToLoad, Shown, Clicked, Rewarded, Closed, Finish, Success, Failure)

using OnAdSuccess = Callback<bool>;  // whether it was clicked
using OnAdFailed = Callback<>;
using OnAdAvailable = Callback<AdType, bool>;

enum class Vendor { Admob, IronSource };
ENUM_NAMES(Vendor, Admob, IronSource)

enum class SimulationMode { AlwaysSuccess, AlwaysClicked, AlwaysFail, NoInternet };
ENUM_NAMES(SimulationMode, AlwaysSuccess, AlwaysClicked, AlwaysFail, NoInternet)

struct EnableConfig {
    bool enableBanner = true, enableInterstitial = true, enableVideoRewarded = true;
    bool enableAutoRequestAd = true;    // as soon as there is a network
    bool enableAutoReloadAd = true;     // after one was shown, or couldn't be loaded
    float reloadIntervalOnFailed = 30;  // in real seconds
    bool useDefaultBannerSize = true;   // that of the network
    RECORD(EnableConfig, enableBanner, enableInterstitial, enableVideoRewarded, enableAutoRequestAd, enableAutoReloadAd,
        reloadIntervalOnFailed, useDefaultBannerSize)

    bool IsEnable(AdType type) const {
        return type == AdType::Banner         ? enableBanner
               : type == AdType::Interstitial ? enableInterstitial
                                              : type == AdType::VideoRewarded && enableVideoRewarded;
    }
};

struct SimulationConfig {
    bool enableSimulation = false;
    SimulationMode simulationMode = SimulationMode::AlwaysSuccess;
    RECORD(SimulationConfig, enableSimulation, simulationMode)
};

// From "Advertisement/AdvertisementConfig". The service changes its copy while it runs.
struct AdvertisementConfig {
    bool enableDefaultAnalyticEvent = false;
    EnableConfig general;
    SimulationConfig simulation;
    Vendor vendorUsed = Vendor::Admob;
    RECORD(AdvertisementConfig, enableDefaultAnalyticEvent, general, simulation, vendorUsed)
};
using ConfigPtr = std::shared_ptr<AdvertisementConfig>;

}  // namespace QXT::Advertisement

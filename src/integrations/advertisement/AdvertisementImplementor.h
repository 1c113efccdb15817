#pragma once

#include "engine/Routine.h"
#include "integrations/advertisement/AdNetwork.h"

namespace ZVK {
class LocalSettingsUtility;
}
namespace QXT {
class GeneralCoroutine;
class ConnectivityManager;
}  // namespace QXT

namespace QXT::Advertisement {

class AdmobIntegrator;
class AdvertisementProgress;
class AdvertisementTracker;

// A way to show adverts. What happens to each comes through `ProcessAdEvent`; here is decided which are loaded when,
// and how one that was shown has ended. Each is answered exactly once; one that can't begin has failed.
class AdvertisementImplementor : public Service {
public:
    void Init(ConfigPtr config);
    void SetAdAvailabilityCallback(OnAdAvailable callback) { _onAdsAvailable = std::move(callback); }
    void SetUpBanner(int32_t width, int32_t height);

    void ShowBannerAd(AdBannerPosition position);
    void HideBannerAd() { HideAd(AdType::Banner); }
    void ShowInterstitialAd(OnAdSuccess onFinished, OnAdFailed onFailure) {
        Show(AdType::Interstitial, std::move(onFinished), std::move(onFailure));
    }
    void ShowRewardedVideoAd(OnAdSuccess onFinished, OnAdFailed onFailure) {
        Show(AdType::VideoRewarded, std::move(onFinished), std::move(onFailure));
    }
    virtual void RequestAd(AdType type) = 0;
    virtual bool IsAdAvailable(AdType type) const = 0;

protected:
    virtual void InitSDK() {}
    virtual bool ShowAd(AdType type) = 0;  // false when it can't; otherwise `Closed` comes in the end
    virtual void HideAd(AdType) {}
    virtual void SetAdAvailability(AdType type, bool isAvailable) { _onAdsAvailable(type, isAvailable); }
    virtual void ProcessAdEvent(AdType type, AdProcess process);
    virtual void TrackAdProcess(AdType type, AdProcess process);
    void DelayCall(float seconds, Callback<> action);  // real ones; 0 means the next frame

    ConfigPtr _config;
    AdBannerPosition _bannerPosition = AdBannerPosition::Bottom;
    AdBannerSize _bannerSize;

private:
    // An advert on the screen.
    struct Showing {
        OnAdSuccess OnFinished;
        OnAdFailed OnFailure;
        bool IsOpen = false, IsClicked = false, IsSuccess = false;
    };
    void Show(AdType type, OnAdSuccess onFinished, OnAdFailed onFailure);
    void Finish(AdType type);
    void Count(AdType type);
    void AutoRequestAd(AdType type);
    void AutoReloadAd(AdType type, bool useDelay);

    OnAdAvailable _onAdsAvailable;
    Showing _showings[std::size(AllAdTypes)];
    bool _isReloadPlanned[std::size(AllAdTypes)] = {};
    Inject<AdvertisementTracker> _tracker;
    Inject<AdvertisementProgress> _progress;
    Inject<ConnectivityManager> _connectivity;
    Inject<GeneralCoroutine> _waits;
};

// Over the advertising network. Its events may come from anywhere, and count in the next frame.
class AdmobAdImplementor : public AdvertisementImplementor {
public:
    void RequestAd(AdType type) override;
    bool IsAdAvailable(AdType type) const override { return _network->IsLoaded(type); }

protected:
    void InitSDK() override;
    bool ShowAd(AdType type) override;
    void HideAd(AdType type) override;
    void ProcessAdEvent(AdType type, AdProcess process) override;

private:
    Inject<AdmobIntegrator> _integrator;
    Inject<IAdNetwork> _network;
    Inject<ZVK::LocalSettingsUtility> _localSettings;
};

// Pretends to show adverts, which end as the configuration says.
class FakeAdImplementor : public AdvertisementImplementor {
public:
    void RequestAd(AdType type) override;
    bool IsAdAvailable(AdType type) const override { return _adAvailability[static_cast<size_t>(type)]; }

protected:
    bool ShowAd(AdType type) override;
    void SetAdAvailability(AdType type, bool isAvailable) override;
    void TrackAdProcess(AdType, AdProcess) override {}

private:
    bool _adAvailability[std::size(AllAdTypes)] = {};
};

}  // namespace QXT::Advertisement

#pragma once

#include "integrations/Framework.h"
#include "integrations/advertisement/AdvertisementImplementor.h"

namespace QXT {
class DebugManager;
}

namespace QXT::Advertisement {

// Shows adverts: those of the network, or pretended ones for trying things out. Both load theirs all the time, so that
// one can take over from the other.
class AdvertisementManager : public Service {
public:
    Event<AdType, bool> OnAdAvailabilityChanged;

    // Once in a run. Without a size, banners have the network's own.
    void Init(int32_t bannerWidth = 0, int32_t bannerHeight = 0);
    bool IsInitialized() const { return _implementor != nullptr; }

    void ShowBannerAds(AdBannerPosition position);
    // Just one of the callbacks comes, and once: the second at once when there is nothing to show.
    void ShowInterstitialAds(OnAdSuccess onSuccess = {}, OnAdFailed onFailure = {});
    void ShowRewardedVideoAds(OnAdSuccess onSuccess = {}, OnAdFailed onFailure = {});
    void HideBanner();
    bool IsAdAvailable(AdType type) const { return _implementor && _implementor->IsAdAvailable(type); }
    void RequestAd(AdType type);  // unless there is one

    bool IsAdRemoved() const;
    void RemoveAd(bool isRemoved);
    void EnableSimulationMode(bool isEnabled);

private:
    std::unique_ptr<AdvertisementImplementor> GetVendorImplementor(Vendor vendor) const;
    bool CanShow(AdType type) const;
    void SetAdAvailable(AdType type, bool isAvailable) { OnAdAvailabilityChanged(type, isAvailable); }
    void AddDebugRows();

    Container* _container = Container::Current();
    ConfigPtr _config;
    std::unique_ptr<AdvertisementImplementor> _simulated, _vendor;
    AdvertisementImplementor* _implementor = nullptr;  // one of these two
    Inject<Content> _content;
    Inject<ConnectivityManager> _connectivity;
    Inject<AdvertisementProgress> _progress;
    Inject<AdvertisementTracker> _tracker;
    Inject<DebugManager> _debug;
};

}  // namespace QXT::Advertisement

#pragma once

#include "integrations/Framework.h"
#include "integrations/advertisement/Advertisement.h"

namespace QXT {
class AnalyticManager;
}

namespace QXT::Advertisement {

struct AdvertisementCounts {
    static constexpr std::string_view KEYWORD = "_AdProgress_";
    int32_t _videoAdWatched = 0, _interstitialAdShown = 0, _bannerAdShown = 0;
    bool isAdRemoved = false;
    RECORD(AdvertisementCounts, _videoAdWatched, _interstitialAdShown, _bannerAdShown, isAdRemoved)
};

// How many adverts this installation has seen, and whether the player has bought their removal. That takes away banners
// and interstitials; rewarded videos are his own choice.
class AdvertisementProgress : public Service {
public:
    void Init(ConfigPtr config);
    int32_t VideoAdWatched() const { return _kept.Values._videoAdWatched; }
    int32_t InterstitialAdShown() const { return _kept.Values._interstitialAdShown; }
    int32_t BannerAdShown() const { return _kept.Values._bannerAdShown; }
    bool IsAdRemoved() const { return _kept.Values.isAdRemoved; }
    bool ShouldInitializeAd(AdType type) const { return type == AdType::VideoRewarded || !IsAdRemoved(); }

    void AddCount(AdType type);
    void RemoveAd(bool isRemoved);

private:
    void Save();
    void UpdateUserProperties();

    ConfigPtr _config;
    Progress<AdvertisementCounts> _kept;
    Inject<AnalyticManager> _analytic;
};

// Makes events of what happens to adverts, if the configuration wants them.
class AdvertisementTracker : public Service {
public:
    void Init(ConfigPtr config) { _config = std::move(config); }
    void TrackAdProcess(AdType type, AdProcess process);
    void TrackAdCount(AdType type);
    void TrackRemoveAd();

private:
    void TrackCounts(const std::string& event);

    ConfigPtr _config;
    Inject<AdvertisementProgress> _progress;
    Inject<AnalyticManager> _analytic;
};

}  // namespace QXT::Advertisement

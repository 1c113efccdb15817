#include "integrations/advertisement/AdvertisementProgress.h"

#include "integrations/analytics/AnalyticManager.h"

namespace QXT::Advertisement {

// ---- What is kept

void AdvertisementProgress::Init(ConfigPtr config) {
    _config = std::move(config);
    _kept.Load();
    UpdateUserProperties();
}

void AdvertisementProgress::AddCount(AdType type) {
    ++(type == AdType::Banner          ? _kept.Values._bannerAdShown
        : type == AdType::Interstitial ? _kept.Values._interstitialAdShown
                                       : _kept.Values._videoAdWatched);
    Save();
}

void AdvertisementProgress::RemoveAd(bool isRemoved) {
    _kept.Values.isAdRemoved = isRemoved;
    Save();
}

void AdvertisementProgress::Save() {
    _kept.Save();
    UpdateUserProperties();
}

void AdvertisementProgress::UpdateUserProperties() {
    if (!_config->enableDefaultAnalyticEvent) return;
    _analytic->TrackUserProperties(
        {{"qxt.bannerAdShown", BannerAdShown()}, {"qxt.interstitialAdShown", InterstitialAdShown()},
            {"qxt.videoAdWatched", VideoAdWatched()}, {"qxt.adRemoved", int32_t{IsAdRemoved()}}});
}

// ---- Events

static std::string CreateEventName(AdType type, std::string_view name) {
    return "qxt.ads." + std::string(NameOf(type)) + "." + std::string(name);
}

void AdvertisementTracker::TrackAdProcess(AdType type, AdProcess process) {
    bool isInner = process == AdProcess::Rewarded || process == AdProcess::Closed || process == AdProcess::Finish;
    if (isInner || !_config->enableDefaultAnalyticEvent) return;
    if (_analytic->IsDefaultEvent()) return _analytic->TrackEvent(CreateEventName(type, NameOf(process)));
    if (process == AdProcess::Shown) _analytic->TrackEvent(CreateEventName(type, "shown"));
    _analytic->TrackEvent(CreateEventName(type, "process"), {{"adProcess", static_cast<int32_t>(process)}});
}

void AdvertisementTracker::TrackAdCount(AdType type) { TrackCounts(CreateEventName(type, "count")); }

void AdvertisementTracker::TrackRemoveAd() { TrackCounts("qxt.ads.removeAd"); }

void AdvertisementTracker::TrackCounts(const std::string& event) {
    if (!_config->enableDefaultAnalyticEvent || !_analytic->IsDefaultEvent()) return;
    _analytic->TrackEvent(event,
        {{"videoAdWatched", _progress->VideoAdWatched()}, {"interstitialAdWatched", _progress->InterstitialAdShown()},
            {"bannerAdShown", _progress->BannerAdShown()}});
}

}  // namespace QXT::Advertisement

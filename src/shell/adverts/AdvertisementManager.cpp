#include "shell/adverts/AdvertisementManager.h"

#include "integrations/advertisement/AdvertisementManager.h"

namespace ZVK::Advertisement {

using QXT::Advertisement::AdType;

void AdvertisementManager::Initialize() {
    _adverts->Init();
    _signalManager->Subscribe<ShowRewardedVideoAdsSignal>(
        this,
        [this](
            const ShowRewardedVideoAdsSignal& signal) { ShowRewardedVideoAds(signal.OnAdSucces, signal.OnAddFailed); },
        Retroactive);
    _signalManager->Subscribe<RequestRewardedVideoAdsSignal>(
        this, [this] { _adverts->RequestAd(AdType::VideoRewarded); }, Retroactive);
}

bool AdvertisementManager::IsInitialized() const { return _adverts->IsInitialized(); }

bool AdvertisementManager::IsRewardedVideoAdsAvailable() const {
    return _adverts->IsAdAvailable(AdType::VideoRewarded);
}

void AdvertisementManager::ShowRewardedVideoAds(Callback<bool> onAdSucces, Callback<> onAddFailed) {
    _adverts->ShowRewardedVideoAds(std::move(onAdSucces), std::move(onAddFailed));
}

}  // namespace ZVK::Advertisement

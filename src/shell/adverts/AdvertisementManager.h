#pragma once

#include "foundation/AdvertisementSignals.h"
#include "foundation/GameState.h"

namespace QXT::Advertisement {
class AdvertisementManager;
}

namespace ZVK::Advertisement {

// The adverts that the game shows: rewarded videos, and only when the player has asked for one.
class AdvertisementManager : public Service, public IInitializable, public IAdvertisementState, public IRewardedVideos {
public:
    void Initialize() override;
    bool IsInitialized() const;
    bool IsRewardedVideoAdsAvailable() const override;
    void ShowRewardedVideoAds(Callback<bool> onAdSucces, Callback<> onAddFailed) override;

private:
    Inject<SignalManager> _signalManager;
    Inject<QXT::Advertisement::AdvertisementManager> _adverts;
};

}  // namespace ZVK::Advertisement

#pragma once

#include "engine/Routine.h"
#include "foundation/SignalManager.h"
#include "integrations/advertisement/AdNetwork.h"

namespace QXT {
class ConnectivityManager;
}

namespace QXT::Advertisement {

// Asks whoever draws it for the card that is there in place of a video.
struct ShowTrialVideoSignal : ZVK::ISignal {
    explicit ShowTrialVideoSignal(Callback<AdProcess> tell) : Tell(std::move(tell)) {}
    Callback<AdProcess> Tell;  // what happens to it, and `Closed` in the end
};

// Stands in for an advertising network. It has rewarded videos only, and what is shown for one says what it is. A
// release binds the network's library in its place.
class TrialAdNetwork : public Service, public IAdNetwork {
public:
    void Initialize(const std::string&) override {}
    void Load(AdType type, const AdRequest& request) override;
    bool IsLoaded(AdType type) const override { return type == AdType::VideoRewarded && _isLoaded; }
    void Show(AdType type, AdBannerPosition position) override;
    void HideBanner() override {}

private:
    Routine Answer(AdType type);

    Inject<ZVK::SignalManager> _signalManager;
    Inject<ConnectivityManager> _connectivity;
    Inject<RoutineRunner> _routines;
    RoutineId _loading[std::size(AllAdTypes)];
    bool _isLoaded = false;
};

}  // namespace QXT::Advertisement

#pragma once

#include "integrations/advertisement/Advertisement.h"

#include <string>

namespace QXT::Advertisement {

struct AdRequest {
    std::string PlacementId;
    bool HasConsent = false;  // whether the player has accepted the terms
    AdBannerSize BannerSize;  // 0 by 0 for the network's own
};

// The library of an advertising network. It keeps one advert of each type.
struct IAdNetwork {
    virtual ~IAdNetwork() = default;
    virtual void Initialize(const std::string& appId) = 0;
    virtual void Load(AdType type, const AdRequest& request) = 0;  // ends with `Loaded` or `FailedToLoad`
    virtual bool IsLoaded(AdType type) const = 0;
    virtual void Show(AdType type, AdBannerPosition position) = 0;  // what is loaded. `Closed` comes last
    virtual void HideBanner() = 0;                                  // which stays loaded

    Event<AdType, AdProcess, const std::string&> OnEvent;  // the text says what went wrong
};

}  // namespace QXT::Advertisement

#pragma once

#include "foundation/SignalManager.h"

// Rewarded videos, for whoever doesn't want to know who shows them.

namespace ZVK {

struct ShowRewardedVideoAdsSignal : ISignal {
    explicit ShowRewardedVideoAdsSignal(Callback<bool> onAdSucces, Callback<> onAddFailed = {})
        : OnAdSucces(std::move(onAdSucces)), OnAddFailed(std::move(onAddFailed)) {}
    Callback<bool> OnAdSucces;  // whether it was clicked
    Callback<> OnAddFailed;
};
// One is probably wanted soon, and should be loaded until then.
struct RequestRewardedVideoAdsSignal : ISignal {};

}  // namespace ZVK

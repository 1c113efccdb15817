#pragma once

#include "foundation/AnalyticSignals.h"

namespace ZVK {

// `EarnedFrom` is "mail", "chronicle" and the like.
struct SkinEarnedSignal : AnalyticSignal {
    SkinEarnedSignal(std::string skinId, int amount, std::string earnedFrom)
        : SkinId(std::move(skinId)), Amount(amount), EarnedFrom(std::move(earnedFrom)) {}
    TrackAnalyticSignal ToEvent() const override {
        return TrackAnalyticSignal(
            "Skin_Earned", {{"skin_id", SkinId}, {"amount", Amount}, {"earned_from", EarnedFrom}});
    }
    std::string SkinId;
    int Amount;
    std::string EarnedFrom;
};

}  // namespace ZVK

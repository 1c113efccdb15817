#pragma once

#include "heroes/HeroFeatures.h"
#include "records/Rewards.h"

// What `HeroRentalDataManager` tells, each time after its records have changed.

namespace ZVK {

struct HeroLendSetUpdateSignal : HeroLendingUpdatedSignal {};   // because he has lent some
struct ClaimRewardsCompleteSignal : HeroLendingUpdatedSignal {  // because they are home
    explicit ClaimRewardsCompleteSignal(std::vector<std::shared_ptr<Shared::RewardItem>> rewards)
        : Rewards(std::move(rewards)) {}
    std::vector<std::shared_ptr<Shared::RewardItem>> Rewards;
};

struct HeroBorrowableUpdatedSignal : ISignal {};  // the borrowed heroes, and those that friends lend
// A friend was asked for a hero. When he couldn't lend it, nothing has changed.
struct BorrowHeroCompleteSignal : HeroBorrowableUpdatedSignal {
    explicit BorrowHeroCompleteSignal(bool success, bool isGone = false) : Success(success), IsGone(isGone) {}
    bool Success;
    bool IsGone;  // somebody else has him
};

}  // namespace ZVK

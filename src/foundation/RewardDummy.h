#pragma once

#include "engine/Component.h"
#include "records/Rewards.h"

#include <array>

namespace ZVK {

using namespace Engine;

// Rewards by chance, for those who try out screens that list some.
class RewardDummy : public Component {
    COMPONENT(RewardDummy, Component)
public:
    struct RewardDummyData {
        Shared::CurrencyType CurrencyType;
        int Amount;
    };
    std::vector<RewardDummyData> GetDummyReward() const;  // one to three

private:
    std::array<int, 10> _rewardAmountTemplate{10, 20, 50, 100, 200, 500, 1000, 2000, 5000, 10000};
};

}  // namespace ZVK

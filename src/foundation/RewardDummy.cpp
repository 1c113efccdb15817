#include "foundation/RewardDummy.h"

#include "engine/Random.h"

namespace ZVK {

DEFINE_COMPONENT(RewardDummy, FIELDS(), EVENTS())

std::vector<RewardDummy::RewardDummyData> RewardDummy::GetDummyReward() const {
    using enum Shared::CurrencyType;
    constexpr Shared::CurrencyType currencies[] = {Gold, Soul, Premium};
    auto chance = [](size_t count) {
        return std::min(static_cast<size_t>(RandomBetween(0, static_cast<float>(count))), count - 1);
    };
    std::vector<RewardDummyData> rewards(1 + chance(3));
    for (auto& reward : rewards)
        reward = {
            currencies[chance(std::size(currencies))], _rewardAmountTemplate[chance(_rewardAmountTemplate.size() - 1)]};
    return rewards;
}

}  // namespace ZVK

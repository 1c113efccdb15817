#include "foundation/RewardSum.h"

#include "records/Rewards.h"

#include <algorithm>

namespace ZVK {

using Shared::CurrencyRewardItem;

void AddUp(std::vector<std::shared_ptr<Shared::RewardItem>>& sum,
    const std::vector<std::shared_ptr<Shared::RewardItem>>& more) {
    for (const auto& reward : more) {
        auto currency = dynamic_cast<const CurrencyRewardItem*>(reward.get());
        auto same = std::ranges::find_if(sum, [&](const auto& one) {
            auto other = dynamic_cast<const CurrencyRewardItem*>(one.get());
            return currency && other && other->Type == currency->Type;
        });
        if (same != sum.end())
            (*same)->Amount += currency->Amount;
        else
            sum.push_back(currency ? std::make_shared<CurrencyRewardItem>(*currency) : reward);
    }
}

}  // namespace ZVK

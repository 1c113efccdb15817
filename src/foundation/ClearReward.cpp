#include "foundation/ClearReward.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

RewardDataModel ClearRewardOf(const SegmentDataModel& segment, const PlayerCampaign& campaign) {
    RewardDataModel reward = segment.ClearReward;
    bool isAgain = std::ranges::any_of(campaign.CompletedCampaign, [&](const CompletedCampaignContent& done) {
        return done.ChapterId == campaign.CurrentChapter && done.SegmentId == segment.SegmentId;
    });
    if (isAgain)
        std::erase_if(
            reward.Rewards, [](const auto& entry) { return !dynamic_cast<const CurrencyRewardItem*>(entry.get()); });
    return reward;
}

}  // namespace ZVK

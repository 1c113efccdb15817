#pragma once

#include "records/Campaign.h"

namespace ZVK {

// What the player gets for winning this segment, where he stands. The campaign's last one can be won again; then it
// brings gold and experience, and no more things.
Shared::RewardDataModel ClearRewardOf(const Shared::SegmentDataModel& segment, const Shared::PlayerCampaign& campaign);

}  // namespace ZVK

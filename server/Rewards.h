#pragma once

#include "data/records/Attachments.h"
#include "server/Call.h"

namespace Server {

// Gives a player what a bundle lists; negative amounts take. Levels gained are attached to the reply with their
// rewards.
void Give(Call& call, Shared::PlayerDataModel& player, const Shared::RewardDataModel& reward, BaseResponse& reply);

// Adds the bundle to what the reply tells of: several become one.
void Attach(BaseResponse& reply, const Shared::RewardDataModel& reward);

}  // namespace Server

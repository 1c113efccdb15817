#pragma once

#include "server/Call.h"

namespace Server {

// Whether this player can summon from it at the moment.
bool IsBannerOpen(const Call& call, const Shared::PlayerDataModel& player, const Shared::SummonDataModel& banner);

}  // namespace Server

#pragma once

#include "server/Call.h"

namespace Server {

// One of the player's heroes, or a refusal.
Shared::HeroRosterData& OwnedHero(Shared::PlayerDataModel& player, const std::string& rosterId);

}  // namespace Server

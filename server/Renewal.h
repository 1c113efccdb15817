#pragma once

#include "server/Call.h"

// What begins again with a player's first request of a game day.

namespace Server {

// Daily tasks, and weekly ones on Mondays. The others learn what the player had done before they were there.
void RenewQuests(Call& call, Shared::PlayerDataModel& player, Engine::DateTime lastDay);
void RenewErrands(Call& call, Shared::PlayerDataModel& player, Engine::DateTime lastDay);
// Deals that were bought in an earlier day, week or month may be bought anew.
void RenewStores(Call& call, Shared::PlayerDataModel& player);

}  // namespace Server

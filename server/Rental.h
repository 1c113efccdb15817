#pragma once

#include "server/Call.h"

namespace Server {

// The hero of a friend with whom the player can still win a battle; null when he has none by that id. One whose time
// ran out counts for another while: the battle may have begun before.
const Shared::PlayerBorrowedHeroItem* FindBorrowed(const Call& call, const std::string& rosterId);
// After a victory: the borrowed heroes among them go home, and the reply tells which.
void SendHome(Call& call, const std::vector<std::string>& formation, BaseResponse& reply);

}  // namespace Server

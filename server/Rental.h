#pragma once

#include "server/Call.h"

namespace Server {

// The hero of a friend with whom the player can still win a battle; null when he has none by that id. One whose time
// ran out counts for another while: the battle may have begun before.
const Shared::PlayerBorrowedHeroItem* FindBorrowed(const Call& call, const std::string& rosterId);
// For the quests about them: a battle in which the player had heroes of friends with him.
void CountGuests(
    const Call& call, Shared::PlayerDataModel& player, const std::vector<std::string>& formation, bool isWin);
// After a victory: the borrowed heroes among them go home, and the reply tells which.
void SendHome(Call& call, const std::vector<std::string>& formation, BaseResponse& reply);

}  // namespace Server

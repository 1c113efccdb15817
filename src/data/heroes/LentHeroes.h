#pragma once

#include "records/Friends.h"
#include "records/Teams.h"

#include <functional>

// Heroes that friends lend each other travel as a list of what is known of them; a roster entry is what everybody else
// works with.

namespace ZVK {

std::shared_ptr<TeamPreset::TempHeroRoster> ToRosterData(
    const std::string& rosterId, const std::vector<std::shared_ptr<Shared::LendHeroInfo>>& info);
std::vector<std::shared_ptr<Shared::LendHeroInfo>> ToLendInfo(const Shared::HeroRosterData& hero);

// Borrowed heroes may join these battles.
constexpr TeamPreset::TempHeroRosterBattle BorrowedHeroBattles{25};  // campaign, dungeon and chronicle

// A party after its guests have gone home. They have cost nobody his place: whoever stood there before comes back. If
// he has only moved, another does who was left out, to where he stood if that is free. Whom the player has replaced by
// another of his heroes stays out.
std::vector<std::string> WithoutGuests(std::vector<std::string> party, const std::vector<std::string>& before,
    const std::function<bool(const std::string& rosterId)>& isOwned);

// The name of a borrower or lender; empty when it isn't told.
std::string GetBorrowerName(const std::vector<std::shared_ptr<Shared::PlayerFriendInfo>>& info);

}  // namespace ZVK

#pragma once

#include "records/Friends.h"
#include "records/Teams.h"

// Heroes that friends lend each other travel as a list of what is known of them; a roster entry is what everybody else
// works with.

namespace ZVK {

std::shared_ptr<TeamPreset::TempHeroRoster> ToRosterData(
    const std::string& rosterId, const std::vector<std::shared_ptr<Shared::LendHeroInfo>>& info);
std::vector<std::shared_ptr<Shared::LendHeroInfo>> ToLendInfo(const Shared::HeroRosterData& hero);

// Borrowed heroes may join these battles.
constexpr TeamPreset::TempHeroRosterBattle BorrowedHeroBattles{25};  // campaign, dungeon and chronicle

// The name of a borrower or lender; empty when it isn't told.
std::string GetBorrowerName(const std::vector<std::shared_ptr<Shared::PlayerFriendInfo>>& info);

}  // namespace ZVK

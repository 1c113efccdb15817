#pragma once

#include "server/FightClubSeasons.h"

namespace Server {

// Somebody whom a player can challenge: an inhabitant, or a bot.
struct Rival {
    std::shared_ptr<Shared::MatchingOpponent> Card;
    ClubTeam Guard;  // that keeps the arena's rules
};
Rival IntroduceRival(const Call& call, const Shared::FightClubArenaDataModel& arena, const Inhabitant& one);
// Refuses when there is nobody by this id.
Rival MeetRival(const Call& call, const Shared::FightClubActiveSeasonDataModel& season, const std::string& id);

// That of the weakest bot who stands in that tier.
int32_t LeastPowerIn(const Call& call, const Shared::FightClubActiveSeasonDataModel& season, int32_t tier);

// Five of those whose points come nearest to the player's, some of them with fewer. None of `known` as long as there
// are others.
std::vector<std::shared_ptr<Shared::MatchingOpponent>> FindOpponents(const Call& call,
    const Shared::FightClubActiveSeasonDataModel& season, int32_t points, const std::vector<std::string>& known);
// An inhabitant whose points come near.
std::string FindAttacker(const Call& call, int32_t points);

// The player's heroes by their places, as they are now; those who are gone leave theirs free.
ClubTeam TeamOf(const Call& call, const Shared::PlayerDataModel& player, const std::vector<std::string>& rosterIds);

const Shared::FightClubTierDataModel* TierAt(const Call& call, int32_t points);

}  // namespace Server

#pragma once

#include "records/ArenaRules.h"
#include "server/Call.h"

namespace Server {

using SeasonRecord = std::shared_ptr<Shared::FightClubActiveSeasonDataModel>;

// Seasons of two weeks with a day between them, in the arenas in turn. The first begins with the server's first player
// who asks for it.
SeasonRecord FindSeason(Call& call, const std::string& id);
// The one that runs, if there is one, and the next.
std::vector<SeasonRecord> ComingSeasons(Call& call);

// Once the player's season is over, its rewards come by mail: with the next visit to the club, or to the inbox.
void PaySeason(Call& call);

// Whoever was made of some heroes takes the first free place of theirs on guard and in the party of the last duel, if
// the arena admits him there.
void TakePlaceInClub(Call& call, const Shared::PlayerDataModel& player, const std::vector<std::string>& gone,
    const Shared::HeroRosterData& made);

const Shared::FightClubArenaDataModel& ArenaOf(const Call& call, const std::string& arenaId);
bool Admits(const Shared::FightClubArenaDataModel& arena, const Shared::HeroDataModel& hero);
inline bool ForbidsDoubles(const Shared::FightClubArenaDataModel& arena) {
    return Shared::GetRestriction<Shared::NoDuplicatesArenaRestriction>(&arena) != nullptr;
}

// Heroes who bring more points in this season.
std::vector<std::string> HighlightsOf(const Call& call, const Shared::FightClubActiveSeasonDataModel& season);

// Heroes that anybody could have, and whom the arena admits. The same words always give the same order.
std::vector<const Shared::HeroDataModel*> Shuffled(
    const Call& call, const Shared::FightClubArenaDataModel& arena, const std::string& words);

}  // namespace Server

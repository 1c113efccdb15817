#include "server/FightClubSeasons.h"

#include "engine/Digest.h"
#include "foundation/DateTimeUtility.h"
#include "server/Heroes.h"
#include "server/PlayerStore.h"

#include <algorithm>
#include <charconv>

namespace Server {

using Engine::DateTime, Engine::TimeSpan;

namespace {

constexpr int SeasonDays = 14, BreakDays = 1;

DateTime FirstStart(Call& call) {
    if (auto kept = DateTime::Parse(call.Store.Definitions("first season"))) return *kept;
    DateTime start = ZVK::ToZVKResetTime(call.Now);
    call.Store.KeepDefinitions("first season", start.ToText());
    return start;
}

SeasonRecord MakeSeason(Call& call, int number) {
    auto season = std::make_shared<Shared::FightClubActiveSeasonDataModel>();
    season->Number = number;
    season->SeasonId = "season-" + std::to_string(number);
    season->LastSeasonId = number > 1 ? "season-" + std::to_string(number - 1) : "";
    season->ArenaId = call.Content.Arenas[static_cast<size_t>(number - 1) % call.Content.Arenas.size()]->ArenaId;
    season->Start = FirstStart(call) + TimeSpan::FromDays((number - 1) * (SeasonDays + BreakDays));
    season->End = season->Start + TimeSpan::FromDays(SeasonDays);
    season->LastUpdate = call.Now;
    season->Status = call.Now < season->Start ? Shared::SeasonStatus::Upcoming
                     : call.Now < season->End ? Shared::SeasonStatus::Ongoing
                                              : Shared::SeasonStatus::Finished;
    return season;
}

}  // namespace

SeasonRecord FindSeason(Call& call, const std::string& id) {
    constexpr std::string_view prefix = "season-";
    int number = 0;
    if (id.starts_with(prefix)) std::from_chars(id.data() + prefix.size(), id.data() + id.size(), number);
    if (number < 1 || number > 10'000) throw Refusal{11301, "There is no such season"};
    return MakeSeason(call, number);
}

std::vector<SeasonRecord> ComingSeasons(Call& call) {
    if (call.Content.Arenas.empty()) return {};
    int number = static_cast<int>((call.Now - FirstStart(call)).TotalDays()) / (SeasonDays + BreakDays) + 1;
    SeasonRecord last = MakeSeason(call, std::max(1, number)), next = MakeSeason(call, last->Number + 1);
    if (last->Status == Shared::SeasonStatus::Finished) return {next};
    return {last, next};
}

const Shared::FightClubArenaDataModel& ArenaOf(const Call& call, const std::string& arenaId) {
    for (const auto& arena : call.Content.Arenas)
        if (arena->ArenaId == arenaId) return *arena;
    throw Refusal{11302, "There is no such arena"};
}

bool Admits(const Shared::FightClubArenaDataModel& arena, const Shared::HeroDataModel& hero) {
    return !arena.Restriction || std::ranges::all_of(arena.Restriction->Unbundled(), [&](const auto* rule) {
        return Shared::Allows(*rule, hero.Class, hero.Faction, hero.Star);
    });
}

std::vector<const Shared::HeroDataModel*> Shuffled(
    const Call& call, const Shared::FightClubArenaDataModel& arena, const std::string& words) {
    std::vector<std::pair<std::string, const Shared::HeroDataModel*>> heroes;
    for (const auto& hero : call.Content.Heroes)
        if (CanBeDrawn(*hero) && Admits(arena, *hero))
            heroes.emplace_back(Engine::ToHex(Engine::Md5(words + hero->HeroId)), hero.get());
    std::ranges::sort(heroes);
    std::vector<const Shared::HeroDataModel*> order;
    for (const auto& [digest, hero] : heroes) order.push_back(hero);
    return order;
}

// Two that players have early, and two of any kind.
std::vector<std::string> HighlightsOf(const Call& call, const Shared::FightClubActiveSeasonDataModel& season) {
    auto heroes = Shuffled(call, ArenaOf(call, season.ArenaId), season.SeasonId);
    std::ranges::stable_partition(heroes, [](const auto* hero) { return hero->Star <= 4; });
    std::vector<std::string> ids;
    for (size_t i = 0; i < std::min<size_t>(2, heroes.size()); ++i) ids.push_back(heroes[i]->HeroId);
    for (size_t i = heroes.size(); i-- > 2 && ids.size() < 4;) ids.push_back(heroes[i]->HeroId);
    return ids;
}

}  // namespace Server

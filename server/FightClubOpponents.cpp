#include "server/FightClubOpponents.h"

#include "foundation/RecordRules.h"
#include "server/Judge.h"

#include <algorithm>
#include <limits>

namespace Server {

using Shared::HeroPossession;

namespace {

constexpr size_t TeamSize = 6, OpponentCount = 5, NeighbourCount = 9;

struct Neighbour {
    std::string Id;
    int32_t Points;
};

// Who has come far in the game stands high on the ladder.
int32_t ClubLevelOf(const Inhabitant& one) {
    auto level = ZVK::GetInfo<Shared::PlayerFriendLevelInfo>(one.Info);
    return level ? level->Level : 1;
}
int32_t ClubPointsOf(const Inhabitant& one) {
    int32_t level = ClubLevelOf(one);
    return level * level * level / 150;
}

// The bots of a tier stand at equal distances in it.
int32_t ClubPointsOf(const Call& call, const ClubBot& bot) {
    int32_t begin = 0, end = 0, place = 0, count = 0;
    for (const auto& tier : call.Content.Tiers) {
        if (tier->Tier == bot.Tier) begin = end = tier->Point;
        if (tier->Tier == bot.Tier + 1) end = tier->Point;
    }
    if (end == begin) end = begin + 400;
    for (const ClubBot& other : call.Content.ClubBots) {
        if (other.Tier != bot.Tier) continue;
        if (&other == &bot) place = count;
        ++count;
    }
    return begin + (end - begin) * (2 * place + 1) / (2 * count);
}

std::vector<Neighbour> Neighbours(const Call& call, int32_t points, bool hasBots) {
    std::vector<Neighbour> all;
    for (const auto& one : call.Content.Inhabitants) all.push_back({one->FriendCode, ClubPointsOf(*one)});
    if (hasBots)
        for (const ClubBot& bot : call.Content.ClubBots) all.push_back({bot.BotId, ClubPointsOf(call, bot)});
    std::ranges::stable_sort(all, {}, [points](const Neighbour& one) { return std::abs(one.Points - points); });
    return all;
}

// No hero goes beyond what his stars allow.
int32_t LevelWithin(const Call& call, const std::string& heroId, int32_t level) {
    const Shared::HeroDataModel* hero = call.Content.Hero(heroId);
    return hero ? std::min(level, ZVK::Battle::MaxLevel(hero->Star)) : level;
}

// Those of the favourites whom the arena admits stay in their places, and others of the game's heroes fill the rest.
// Whoever isn't far yet has no great heroes.
template <class Make>
void FillTeam(const Call& call, const Shared::FightClubArenaDataModel& arena, const std::string& words, int32_t level,
    ClubTeam& team, Make make) {
    team.Heroes.resize(TeamSize);
    std::vector<std::string> ids;
    for (auto& member : team.Heroes) {
        const Shared::HeroDataModel* hero = member ? call.Content.Hero(member->HeroId) : nullptr;
        bool isDouble = hero && ForbidsDoubles(arena) && std::ranges::count(ids, hero->HeroId);
        if (!hero || !Admits(arena, *hero) || isDouble)
            member = nullptr;
        else
            ids.push_back(hero->HeroId);
    }
    auto others = Shuffled(call, arena, words);
    int32_t mostStars = level < 30 ? 4 : level < 50 ? 5 : 6;
    if (std::ranges::any_of(others, [mostStars](const auto* hero) { return hero->Star <= mostStars; }))
        std::erase_if(others, [mostStars](const auto* hero) { return hero->Star > mostStars; });
    for (size_t place = 0; place < TeamSize; ++place) {
        if (team.Heroes[place]) continue;
        auto next =
            std::ranges::find_if(others, [&](const auto* hero) { return !std::ranges::count(ids, hero->HeroId); });
        if (next == others.end() && !ForbidsDoubles(arena) && !others.empty())
            next = others.begin() + static_cast<std::ptrdiff_t>(place % others.size());
        if (next == others.end()) {
            team.Heroes[place] = std::make_shared<HeroPossession>();
            continue;
        }
        ids.push_back((*next)->HeroId);
        team.Heroes[place] = make((*next)->HeroId, place);
    }
}

template <class Item, class Value>
void TellOf(Shared::MatchingOpponent& card, Value Item::* field, const Value& value) {
    ItemOf<Item>(card.Items).*field = value;
}

void CompleteCard(const Call& call, const Shared::FightClubArenaDataModel& arena, Rival& rival) {
    Shared::MatchingOpponent& card = *rival.Card;
    card.CombatPoint = card.Formation.CombatPoint = call.Battles.Rating(rival.Guard, Shared::IsIgnoreEquipment(&arena));
    TellOf(card, &Shared::PlayerCombatPoint::Point, card.CombatPoint);
    if (auto tier = TierAt(call, card.LadderPoint)) card.Tier = tier->Tier;
    for (const auto& hero : rival.Guard.Heroes) {
        auto item = std::make_shared<Shared::HeroPossesionItem>();
        item->Hero = std::make_shared<HeroPossession>();
        item->Hero->HeroId = hero->HeroId;
        item->Hero->Level = hero->Level;
        card.Formation.Items.push_back(item);
    }
}

Rival IntroduceRival(const Call& call, const Shared::FightClubArenaDataModel& arena, const ClubBot& bot) {
    Rival rival{std::make_shared<Shared::BotOpponent>(), {}};
    rival.Card->PlayerId = bot.BotId;
    rival.Card->LadderPoint = ClubPointsOf(call, bot);
    TellOf(*rival.Card, &Shared::PlayerNameItem::Name, bot.Name);
    TellOf(*rival.Card, &Shared::PlayerAvatarItem::Avatar, bot.Avatar);
    auto make = [&](const std::string& heroId, size_t) {
        auto hero = std::make_shared<Shared::HeroNPCWithRatio>();
        hero->HeroId = heroId;
        hero->Level = LevelWithin(call, heroId, bot.Level);
        hero->HealthModifier = hero->AttackModifier = hero->HealthRatio = 1;
        hero->EnergyRatio = 0.5f;
        return hero;
    };
    for (const std::string& heroId : bot.Heroes) rival.Guard.Heroes.push_back(make(heroId, 0));
    FillTeam(call, arena, bot.BotId, bot.Level, rival.Guard, make);
    CompleteCard(call, arena, rival);
    return rival;
}

}  // namespace

Rival IntroduceRival(const Call& call, const Shared::FightClubArenaDataModel& arena, const Inhabitant& one) {
    Rival rival{std::make_shared<Shared::PlayerOpponentReference>(), one.Guard};
    rival.Card->PlayerId = one.FriendCode;
    rival.Card->LadderPoint = ClubPointsOf(one);
    TellOf(*rival.Card, &Shared::PlayerNameItem::Name, one.Name);
    if (auto avatar = ZVK::GetInfo<Shared::PlayerFriendAvatar>(one.Info))
        TellOf(*rival.Card, &Shared::PlayerAvatarItem::Avatar, avatar->Avatar);
    if (auto frame = ZVK::GetInfo<Shared::PlayerFriendFrame>(one.Info))
        TellOf(*rival.Card, &Shared::PlayerFrameItem::Frame, frame->Frame);
    FillTeam(call, arena, one.FriendCode, ClubLevelOf(one), rival.Guard, [&](const std::string& heroId, size_t place) {
        auto hero = std::make_shared<Shared::HeroRosterData>();
        hero->HeroId = heroId;
        hero->Level = LevelWithin(call, heroId, ClubLevelOf(one));
        hero->Rank = ZVK::Battle::GetHighestRank(hero->Level);
        hero->RosterId = one.FriendCode + "-" + std::to_string(place);
        return hero;
    });
    CompleteCard(call, arena, rival);
    return rival;
}

const Shared::FightClubTierDataModel* TierAt(const Call& call, int32_t points) {
    const Shared::FightClubTierDataModel* found = nullptr;
    for (const auto& tier : call.Content.Tiers)
        if (!found || (tier->Point <= points && tier->Point >= found->Point)) found = tier.get();
    return found;
}

Rival MeetRival(const Call& call, const Shared::FightClubActiveSeasonDataModel& season, const std::string& id) {
    const auto& arena = ArenaOf(call, season.ArenaId);
    for (const auto& one : call.Content.Inhabitants)
        if (one->FriendCode == id) return IntroduceRival(call, arena, *one);
    for (const ClubBot& bot : call.Content.ClubBots)
        if (bot.BotId == id) return IntroduceRival(call, arena, bot);
    throw Refusal{11303, "There is no such opponent"};
}

int32_t LeastPowerIn(const Call& call, const Shared::FightClubActiveSeasonDataModel& season, int32_t tier) {
    int32_t least = std::numeric_limits<int32_t>::max();
    for (const ClubBot& bot : call.Content.ClubBots)
        if (bot.Tier == tier)
            least = std::min(least, IntroduceRival(call, ArenaOf(call, season.ArenaId), bot).Card->CombatPoint);
    return least;
}

std::vector<std::shared_ptr<Shared::MatchingOpponent>> FindOpponents(const Call& call,
    const Shared::FightClubActiveSeasonDataModel& season, int32_t points, const std::vector<std::string>& known) {
    std::vector<Neighbour> near = Neighbours(call, points, true);
    std::ranges::stable_partition(near, [&](const Neighbour& one) { return !std::ranges::count(known, one.Id); });
    near.resize(std::min(near.size(), NeighbourCount));
    std::vector<Neighbour> chosen;
    auto take = [&](auto isMeant, size_t count) {
        while (chosen.size() < count) {
            std::vector<Neighbour> possible;
            std::ranges::copy_if(near, std::back_inserter(possible), isMeant);
            if (possible.empty()) return;
            chosen.push_back(call.Draw(possible));
            std::erase_if(near, [&](const Neighbour& one) { return one.Id == chosen.back().Id; });
        }
    };
    take([points](const Neighbour& one) { return one.Points <= points; }, 2);
    take([](const Neighbour&) { return true; }, OpponentCount);
    std::ranges::sort(chosen, std::greater(), &Neighbour::Points);

    std::vector<std::shared_ptr<Shared::MatchingOpponent>> opponents;
    for (const Neighbour& one : chosen) {
        auto& card = opponents.emplace_back(MeetRival(call, season, one.Id).Card);
        ItemOf<Shared::LadderPointAdd>(card->Items).Point = std::clamp(20 + (one.Points - points) / 20, 12, 30);
    }
    return opponents;
}

std::string FindAttacker(const Call& call, int32_t points) {
    std::vector<Neighbour> near = Neighbours(call, points, false);
    near.resize(std::min<size_t>(near.size(), 4));
    return call.Draw(near).Id;
}

ClubTeam TeamOf(const Call& call, const Shared::PlayerDataModel& player, const std::vector<std::string>& rosterIds) {
    ClubTeam team;
    for (size_t slot = 0; slot < TeamSize; ++slot) {
        auto owned = slot < rosterIds.size() && !rosterIds[slot].empty()
                         ? std::ranges::find(player.Heroes.Heroes, rosterIds[slot], &Shared::HeroRosterData::RosterId)
                         : player.Heroes.Heroes.end();
        if (owned == player.Heroes.Heroes.end()) {
            team.Heroes.push_back(std::make_shared<HeroPossession>());
            continue;
        }
        team.Heroes.push_back(std::make_shared<Shared::HeroRosterData>(**owned));
        for (const auto& mudra : call.Notes().Mudras)
            if (mudra->HeroRosterId == rosterIds[slot]) team.Mudras.push_back(mudra);
    }
    return team;
}

}  // namespace Server

#include "records/ModeMessages.h"
#include "server/FightClubOpponents.h"
#include "server/Friends.h"
#include "server/Heroes.h"
#include "server/Judge.h"
#include "server/Rewards.h"

#include <algorithm>

// The older arena: a leaderboard of the inhabitants with the player among them. What he reports is taken as it is,
// since neither seed nor casts come with it.

namespace Server {

namespace {

using MemberView = std::shared_ptr<LeaderboardMemberViewModel>;

constexpr int32_t WinPoints = 20, LossPoints = 10;
constexpr size_t ArenaFightsKept = 50;
constexpr const char* ArenaBoard = "harbour";

Shared::PlayerLeaderboardMember& ArenaPlace(Call& call, const std::string& playerId) {
    Shared::PlayerDataModel& player = call.Player(playerId);
    auto& place = call.Notes().Club.Arena;
    if (!place) place = std::make_shared<Shared::PlayerLeaderboardMember>();
    place->PlayerId = place->LeaderboardMemberId = playerId;
    place->CombatPoint = call.Battles.Rating(TeamOf(call, player, player.Arena.DefenceTeam));
    return *place;
}

MemberView Describe(const Call& call, const Inhabitant& one) {
    Rival rival = IntroduceRival(call, Shared::FightClubArenaDataModel(), one);
    auto member = std::make_shared<LeaderboardMemberViewModel>();
    member->LeaderboardMemberId = one.FriendCode;
    member->Name = one.Name;
    member->CombatPoint = rival.Card->CombatPoint;
    member->LeaderboardPoint = rival.Card->LadderPoint;
    member->Heroes = rival.Guard.Heroes;
    return member;
}

std::vector<MemberView> AllMembers(const Call& call) {
    std::vector<MemberView> all;
    for (const auto& one : call.Content.Inhabitants) all.push_back(Describe(call, *one));
    std::ranges::stable_sort(all, std::greater(), &LeaderboardMemberViewModel::LeaderboardPoint);
    return all;
}

void GetLeaderboard(Call& call, const GetLeaderboardMessage& body, GetLeaderboardResponse& reply) {
    auto own = std::make_shared<Shared::PlayerLeaderboardMember>(ArenaPlace(call, body.PlayerId));
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    auto members = AllMembers(call);
    auto me = std::make_shared<LeaderboardMemberViewModel>();
    me->LeaderboardMemberId = own->LeaderboardMemberId;
    me->Name = player.PlayerInfo.Name;
    me->CombatPoint = own->CombatPoint;
    me->LeaderboardPoint = own->LeaderboardPoint;
    me->Heroes = TeamOf(call, player, player.Arena.DefenceTeam).Heroes;
    auto place = std::ranges::find_if(
        members, [&](const auto& other) { return other->LeaderboardPoint <= own->LeaderboardPoint; });
    reply.PlayerRank = static_cast<int32_t>(place - members.begin()) + 1;
    members.insert(place, me);
    reply.LeaderboardMemberCount = static_cast<int32_t>(members.size());
    reply.PlayerLeaderboardMemberData = own;
    for (int32_t rank = std::max(1, body.First); rank <= std::min(body.Last, reply.LeaderboardMemberCount); ++rank)
        reply.LeaderboardMembers.push_back(members[static_cast<size_t>(rank) - 1]);
}

void GetLeaderboardMembers(Call& call, const GetLeaderboardMemberMessage& body, GetLeaderboardMemberResponse& reply) {
    for (const auto& one : call.Content.Inhabitants)
        if (std::ranges::count(body.LeaderboardMemberIds, one->FriendCode))
            reply.Members.push_back(Describe(call, *one));
}

void GetArenaRewards(Call&, GetArenaRewardResponse& reply) {
    for (auto [first, last, gems] : {std::tuple(1, 1, 50), std::tuple(2, 10, 30), std::tuple(11, 50, 15)}) {
        Shared::ArenaRewardDataModel reward{.MinRank = first, .MaxRank = last};
        reward.Reward.Rewards = {std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Premium, gems)};
        reply.Rewards.push_back(reward);
    }
}

// Those who stand next to the player.
void GetArenaOpponents(Call& call, const GetOpponentMessage& body, GetOpponentResponse& reply) {
    int32_t points = ArenaPlace(call, body.PlayerId).LeaderboardPoint;
    reply.Members = AllMembers(call);
    std::ranges::stable_sort(
        reply.Members, {}, [points](const auto& member) { return std::abs(member->LeaderboardPoint - points); });
    reply.Members.resize(std::min<size_t>(reply.Members.size(), 5));
}

// The first guard opens the arena and brings its tokens.
void SetArenaTeam(Call& call, const SetTeamMessage& body, SetTeamResponse&) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (std::ranges::all_of(body.RosterIds, &std::string::empty)) throw Refusal{11307, "Nobody stands in this party"};
    if (body.RosterIds.size() > 6) throw Refusal{11307, "A party has six heroes at most"};
    for (const std::string& id : body.RosterIds)
        if (!id.empty() && std::ranges::count(body.RosterIds, OwnedHero(player, id).RosterId) > 1)
            throw Refusal{11307, "A hero can't stand in two places"};
    (body.IsOffense ? player.Arena.OffenceTeam : player.Arena.DefenceTeam) = body.RosterIds;
    if (std::exchange(player.Arena.IsAvailable, true)) return;
    player.Arena.LeaderboardId = ArenaBoard;
    PutIntoBag(player, "ART", 5);
}

void TakeArenaResult(Call& call, const ArenaBattleResultMessage& body, ArenaBattleResultResponse& reply) {
    Shared::PlayerLeaderboardMember& place = ArenaPlace(call, body.PlayerId);
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (!player.Arena.IsAvailable || !FindInhabitant(call, body.OpponentLeaderboardMemberId))
        throw Refusal{11303, "There is no such opponent"};
    PutIntoBag(player, "ART", -1);
    int32_t before = place.LeaderboardPoint;
    place.LeaderboardPoint = std::max(0, before + (body.IsWin ? WinPoints : -LossPoints));
    place.Records.push_back(
        {body.OpponentLeaderboardMemberId, true, body.IsWin, std::abs(place.LeaderboardPoint - before)});
    if (place.Records.size() > ArenaFightsKept) place.Records.erase(place.Records.begin());
    reply.CurrentLeaderboardPoint = place.LeaderboardPoint;
}

}  // namespace

void AddArena(Endpoints& endpoints) {
    endpoints.Add("GetLeaderboard", GetLeaderboard);
    endpoints.Add("GetLeaderboardMember", GetLeaderboardMembers);
    endpoints.Add("GetArenaReward", GetArenaRewards);
    endpoints.Add("GetArenaOpponent", GetArenaOpponents);
    endpoints.Add("SetArenaTeam", SetArenaTeam);
    endpoints.Add("ArenaBattleResult", TakeArenaResult);
}

}  // namespace Server

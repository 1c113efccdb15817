#include "foundation/DateTimeUtility.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "records/ModeMessages.h"
#include "server/FightClubOpponents.h"
#include "server/Judge.h"
#include "server/Profile.h"
#include "server/Quests.h"
#include "server/Rewards.h"

#include <algorithm>
#include <ranges>

// A player's way through the fight club. A challenge fixes seed and teams, and the confirmation of the party takes the
// token; from then on the duel counts, also when its end is never told.

namespace Server {

using Engine::TimeSpan;
using ClubPlayer = Shared::PlayerFightClubDataModel;

namespace {

constexpr int32_t DailyTokens = 5, DefeatPoints = 8;
constexpr size_t FightsKept = 50;
constexpr const char* FightToken = "ART";

bool IsFoughtBare(const Call& call, const Shared::FightClubActiveSeasonDataModel& season) {
    return Shared::IsIgnoreEquipment(&ArenaOf(call, season.ArenaId));
}

bool IsRunning(const Shared::FightClubActiveSeasonDataModel& season) {
    return season.Status == Shared::SeasonStatus::Ongoing;
}

SeasonRecord RunningSeason(Call& call, const std::string& id) {
    SeasonRecord season = FindSeason(call, id);
    if (!IsRunning(*season)) throw Refusal{11304, "The season isn't running"};
    return season;
}

// The player's record in a season that he has joined.
ClubPlayer& RecordIn(const Call& call, const std::string& seasonId) {
    const auto& record = call.Notes().Club.Player;
    if (!record || record->SeasonId != seasonId) throw Refusal{11305, "The player hasn't joined this season"};
    return *record;
}

// ---- What comes with time

// Its id tells the client kind and tier, so that it can say the same in another language.
void SendClubMail(Call& call, const char* kind, const Shared::FightClubTierDataModel& tier, const std::string& id,
    const char* title, const std::string& content, const Shared::TierRewards* rewards) {
    if (!rewards || rewards->Items.empty()) return;
    auto mail = std::make_shared<Shared::MailDataModel>();
    mail->MailId = std::string(kind) + "-" + std::to_string(tier.Tier) + "-" + id;
    mail->Sender = "The Fight Club";
    mail->Title = title;
    auto name = ZVK::GetInfo<Shared::TierName>(tier.Info);
    mail->Content = ZVK::ReplaceTag(content, {{"tier", name ? name->Name : std::to_string(tier.Tier)}});
    mail->Reward.Rewards = rewards->Items;
    mail->ReceivedTime = call.Now;
    call.Notes().Mails.push_back(mail);
}

const Shared::FightClubTierDataModel& ClubTierOf(const Call& call, const ClubPlayer& record) {
    for (const auto& tier : call.Content.Tiers)
        if (tier->Tier == record.Tier) return *tier;
    throw Refusal{11306, "There is no such tier"};
}

// The newest first, each with the other player as he was.
void Remember(Membership& club, const Shared::MatchingOpponent& other, Shared::FightClubBattleHistoryDataModel fight) {
    fight.Detail = std::make_shared<ClubPlayer>(ClubPlayer{
        .PlayerId = other.PlayerId, .Tier = other.Tier, .LadderPoint = other.LadderPoint, .Items = other.Items});
    club.History.insert(club.History.begin(), std::make_shared<Shared::FightClubBattleHistoryDataModel>(fight));
    club.History.resize(std::min(club.History.size(), FightsKept));
}

// Those of a party who are still with the player.
ClubTeam TeamOf(const Call& call, const Shared::PlayerDataModel& player, const Shared::PlayerHeroFormation& formation) {
    std::vector<std::string> ids;
    for (const auto& item : formation.Items)
        if (auto hero = std::dynamic_pointer_cast<Shared::HeroRosterReferenceItem>(item)) ids.push_back(hero->RosterId);
    return TeamOf(call, player, ids);
}
ClubTeam GuardOf(const Call& call, const Shared::PlayerDataModel& player, ClubPlayer& record) {
    return TeamOf(call, player, ItemOf<Shared::PlayerDefenseFormation>(record.Items).Formation);
}

// An inhabitant tries the player's guard. The history tells of it.
void AttackGuard(
    Call& call, const Shared::PlayerDataModel& player, const Shared::FightClubActiveSeasonDataModel& season) {
    Membership& club = call.Notes().Club;
    club.LastAttack = call.Now;
    Rival rival = MeetRival(call, season, FindAttacker(call, club.Player->LadderPoint));
    bool isIgnored = IsFoughtBare(call, season);
    ZVK::Battle::BattleInfo battle(static_cast<int>(call.Roll() * 1e9));
    call.Battles.AddTeam(battle, 0, rival.Guard, isIgnored);
    call.Battles.AddTeam(battle, 6, GuardOf(call, player, *club.Player), isIgnored);
    Remember(club, *rival.Card,
        {.SeasonId = season.SeasonId,
            .ChallengerId = rival.Card->PlayerId,
            .ChallengedId = player.PlayerId,
            .Won = Judge::IsWonByItself(battle)});
}

// The first visit of a day fills the free tokens up, brings the tier's gems, and makes further tokens as cheap as ever.
void Renew(Call& call, Shared::PlayerDataModel& player, BaseResponse& reply) {
    PaySeason(call);
    Membership& club = call.Notes().Club;
    if (!club.Player) return;
    SeasonRecord season = FindSeason(call, club.Player->SeasonId);
    if (!IsRunning(*season)) return;
    const Shared::FightClubTierDataModel& tier = ClubTierOf(call, *club.Player);
    if (ZVK::IsDailyReset(club.LastDay, call.Now)) {
        club.LastDay = call.Now;
        club.Player->NumberRefresh = 0;
        if (int32_t missing = DailyTokens - std::exchange(club.FreeTokens, DailyTokens))
            GiveAndTell(call, player, {{std::make_shared<Shared::GameItemRewardItem>(FightToken, missing)}}, reply);
        SendClubMail(call, "clubday", tier, std::to_string(call.Now.UnixSeconds()), "Your share of the gate",
            "People pay to see you fight. The tier “[tier]” brings you this much of it a day.",
            ZVK::GetInfo<Shared::TierDailyRewards>(tier.Rewards));
    }
    if (call.Now - club.LastAttack >= TimeSpan::FromHours(6) && call.Roll() < 0.7) AttackGuard(call, player, *season);
}

// ---- Points

// Adds to the player's points, down to the beginning of his tier, and tells how many tiers he has risen.
int32_t ChangePoints(Call& call, Shared::PlayerDataModel& player, ClubPlayer& record, int32_t& change) {
    int32_t before = record.LadderPoint;
    record.LadderPoint = std::max(ClubTierOf(call, record).Point, before + change);
    change = record.LadderPoint - before;
    int32_t risen = TierAt(call, record.LadderPoint)->Tier - record.Tier;
    if (risen > 0) {
        record.Tier += risen;
        ItemOf<Shared::LastTierUpTime>(record.Items).Date = call.Now;
        Did<Shared::ReachTierQuestItem>(call, player, 1,
            [&](const auto& task) { return task.Tier > record.Tier - risen && task.Tier <= record.Tier; });
    }
    Did<Shared::ReachLadderPointQuestItem>(call, player, 1,
        [&](const auto& task) { return task.LadderPoint > before && task.LadderPoint <= record.LadderPoint; });
    return std::max(0, risen);
}

bool HasHighlighted(const Call& call, const Duel& duel, const Shared::FightClubActiveSeasonDataModel& season) {
    auto highlights = HighlightsOf(call, season);
    return std::ranges::any_of(
        duel.Ours.Heroes, [&](const auto& hero) { return std::ranges::count(highlights, hero->HeroId) > 0; });
}

// Whether the duel under way is one of another device. An older server hasn't noted whose it is.
bool IsFoughtElsewhere(const Call& call) {
    const auto& duel = call.Notes().Club.Pending;
    return duel && !duel->Device.empty() && duel->Device != call.Device;
}

// Ends the duel under way. What the reply doesn't need isn't told.
void EndDuel(Call& call, Shared::PlayerDataModel& player, bool isWon, FightClubBattleResultResponse* reply = nullptr) {
    Membership& club = call.Notes().Club;
    const std::shared_ptr<Duel> duel = std::exchange(club.Pending, nullptr);
    if (!duel || !duel->IsConfirmed || !club.Player || club.Player->SeasonId != duel->SeasonId) return;
    ClubPlayer& record = *club.Player;
    SeasonRecord season = FindSeason(call, duel->SeasonId);
    int32_t change = -DefeatPoints;
    if (isWon) {
        change = ItemOf<Shared::LadderPointAdd>(duel->Opponent->Items).Point;
        if (HasHighlighted(call, *duel, *season)) change += change / 4;
        ++ItemOf<Shared::ActiveWinCount>(record.Items).Wins;
        Did<Shared::WinFightClubQuestItem>(call, player);
    } else {
        PutOffRating(call);
    }
    int32_t risen = ChangePoints(call, player, record, change);
    // The party has gone home; those on guard are who others meet.
    ItemOf<Shared::PlayerCombatPoint>(record.Items).Point =
        ItemOf<Shared::PlayerDefenseFormation>(record.Items).Formation.CombatPoint;
    std::erase_if(record.Items,
        [](const auto& item) { return std::dynamic_pointer_cast<Shared::PlayerMatchingOpponents>(item) != nullptr; });
    Remember(club, *duel->Opponent,
        {.SeasonId = duel->SeasonId,
            .ChallengerId = player.PlayerId,
            .ChallengedId = duel->Opponent->PlayerId,
            .Won = isWon,
            .LadderPoint = change});
    if (!reply) return;
    reply->LadderIncrease = change;
    if (risen > 0) {
        reply->TierIncrease = risen;
        reply->LastTierUpdate = call.Now;
    }
}

// ---- Parties

// Six roster ids, as the client sends them. Refuses a party that the arena doesn't admit.
ClubTeam CheckParty(const Call& call, const Shared::PlayerDataModel& player,
    const Shared::FightClubActiveSeasonDataModel& season, const std::vector<std::string>& formation) {
    const auto& arena = ArenaOf(call, season.ArenaId);
    std::vector<std::string> rosterIds, heroIds;
    if (formation.size() > 6) throw Refusal{11307, "A party has six heroes at most"};
    ClubTeam team = TeamOf(call, player, formation);
    for (size_t slot = 0; slot < formation.size(); ++slot) {
        if (formation[slot].empty()) continue;
        const std::string& heroId = team.Heroes[slot]->HeroId;
        const Shared::HeroDataModel* hero = call.Content.Hero(heroId);
        if (!hero) throw Refusal{ErrorCodes::PlayerOutdated, "The player has no such hero"};
        if (std::ranges::count(rosterIds, formation[slot])) throw Refusal{11307, "A hero can't stand in two places"};
        if (!Admits(arena, *hero) || (ForbidsDoubles(arena) && std::ranges::count(heroIds, heroId)))
            throw Refusal{11308, "The arena doesn't admit this party"};
        rosterIds.push_back(formation[slot]);
        heroIds.push_back(heroId);
    }
    if (rosterIds.empty()) throw Refusal{11307, "Nobody stands in this party"};
    return team;
}

// That of the six strongest whom the player could bring here.
int32_t MostPower(
    const Call& call, const Shared::PlayerDataModel& player, const Shared::FightClubActiveSeasonDataModel& season) {
    const auto& arena = ArenaOf(call, season.ArenaId);
    std::vector<std::pair<int32_t, std::string>> heroes;
    for (const auto& owned : player.Heroes.Heroes) {
        const Shared::HeroDataModel* hero = call.Content.Hero(owned->HeroId);
        if (hero && Admits(arena, *hero))
            heroes.emplace_back(
                call.Battles.Rating(TeamOf(call, player, {owned->RosterId}), IsFoughtBare(call, season)), hero->HeroId);
    }
    std::ranges::sort(heroes, std::greater());
    int32_t power = 0;
    std::vector<std::string> ids;
    for (const auto& [rating, id] : heroes) {
        if (ids.size() == 6 || (ForbidsDoubles(arena) && std::ranges::count(ids, id))) continue;
        ids.push_back(id);
        power += rating;
    }
    return power;
}

template <class Item>
void KeepFormation(ClubPlayer& record, const std::vector<std::string>& formation, int32_t combatPoint) {
    Shared::PlayerHeroFormation& kept = ItemOf<Item>(record.Items).Formation;
    kept.CombatPoint = ItemOf<Shared::PlayerCombatPoint>(record.Items).Point = combatPoint;
    kept.Items.clear();
    for (size_t slot = 0; slot < 6; ++slot) {
        auto place = std::make_shared<Shared::HeroRosterReferenceItem>();
        if (slot < formation.size()) place->RosterId = formation[slot];
        kept.Items.push_back(place);
    }
}

// A guard is as strong as its heroes are now: they grow, and some leave.
void CountGuard(Call& call, const Shared::PlayerDataModel& player, ClubPlayer& record) {
    ItemOf<Shared::PlayerDefenseFormation>(record.Items).Formation.CombatPoint =
        ItemOf<Shared::PlayerCombatPoint>(record.Items).Point =
            call.Battles.Rating(GuardOf(call, player, record), IsFoughtBare(call, *FindSeason(call, record.SeasonId)));
}

// How others see the player may have changed since.
void TellRecord(const Shared::PlayerDataModel& player, const std::shared_ptr<ClubPlayer>& record,
    GetPlayerFightClubResponse& reply) {
    ItemOf<Shared::PlayerNameItem>(record->Items).Name = player.PlayerInfo.Name;
    ItemOf<Shared::PlayerAvatarItem>(record->Items).Avatar = player.PlayerInfo.AvatarId;
    ItemOf<Shared::PlayerFrameItem>(record->Items).Frame = player.PlayerInfo.AvatarFrameId;
    reply.PlayerFightClub = record;
}

// ---- Endpoints

void GetSeasons(Call& call, GetActiveSeasonsResponse& reply) {
    reply.ActiveSeasons = ComingSeasons(call);
    reply.Arenas = call.Content.Arenas;
}

void GetTiers(Call& call, GetTiersResponse& reply) { reply.Tiers = call.Content.Tiers; }

void GetClubPlayer(Call& call, const GetPlayerFightClubMessage& body, GetPlayerFightClubResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    FindSeason(call, body.SeasonId);
    if (!IsFoughtElsewhere(call)) EndDuel(call, player, false);  // whose end was never told
    Renew(call, player, reply);
    const auto& record = call.Notes().Club.Player;
    if (!record || record->SeasonId != body.SeasonId) return;
    CountGuard(call, player, *record);
    TellRecord(player, record, reply);
}

void UpdateInfo(Call& call, const UpdatePlayerFightClubInfoMessage& body, GetPlayerFightClubResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    CountGuard(call, player, RecordIn(call, body.SeasonId));
    Renew(call, player, reply);
    TellRecord(player, call.Notes().Club.Player, reply);
}

void GetHighlight(Call& call, const GetHeroHighlightMessage& body, GetHeroHighlightResponse& reply) {
    call.Player(body.PlayerId);
    reply.Heroes = HighlightsOf(call, *FindSeason(call, body.SeasonId));
}

// Who returns begins at the last resting place up to his old tier where his best heroes are a match: his guard may have
// gaps, as some of the last one aren't admitted.
void Join(Call& call, const JoinFightClubMessage& body, FightClubSeasonJoinSuccess& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    SeasonRecord season = RunningSeason(call, body.SeasonId);
    ClubTeam guard = CheckParty(call, player, *season, body.Formations);
    if (!IsFoughtElsewhere(call)) EndDuel(call, player, false);
    Renew(call, player, reply);
    Membership& club = call.Notes().Club;
    if (!club.Player || club.Player->SeasonId != season->SeasonId) {
        auto record = std::make_shared<ClubPlayer>();
        record->PlayerId = player.PlayerId;
        record->SeasonId = season->SeasonId;
        record->NumberRefresh = 0;
        record->Number = season->Number;
        const Shared::FightClubTierDataModel* begin = TierAt(call, 0);
        const int32_t power = MostPower(call, player, *season);
        for (const auto& tier : call.Content.Tiers) {
            auto rest = ZVK::GetInfo<Shared::TierCheckPoint>(tier->Info);
            if (club.Player && rest && rest->IsCheckPoint && tier->Tier <= club.Player->Tier &&
                power >= LeastPowerIn(call, *season, tier->Tier))
                begin = tier.get();
        }
        record->Tier = begin->Tier;
        record->LadderPoint = begin->Point;
        ItemOf<Shared::LastTierUpTime>(record->Items).Date = call.Now;
        ItemOf<Shared::ActiveWinCount>(record->Items).Wins = 0;
        reply.Returning = club.Player != nullptr;
        PutIntoBag(player, FightToken, DailyTokens - club.FreeTokens);
        club = {.Player = record,
            .LastDay = call.Now,
            .FreeTokens = DailyTokens,
            .LastAttack = call.Now,
            .Arena = club.Arena};
    }
    // Also for who has joined on another device. What a new day has just brought is told as a reward.
    if (!reply.Get<RewardsAttachment>()) reply.StartingToken = player.Inventory.Items.ValueOr(FightToken, 0);
    KeepFormation<Shared::PlayerDefenseFormation>(
        *club.Player, body.Formations, call.Battles.Rating(guard, IsFoughtBare(call, *season)));
    TellRecord(player, club.Player, reply);
}

void UpdateGuard(Call& call, const UpdateFormationMessage& body, GetPlayerFightClubResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    SeasonRecord season = RunningSeason(call, body.SeasonId);
    ClubPlayer& record = RecordIn(call, body.SeasonId);
    ClubTeam guard = CheckParty(call, player, *season, body.Formations);
    KeepFormation<Shared::PlayerDefenseFormation>(
        record, body.Formations, call.Battles.Rating(guard, IsFoughtBare(call, *season)));
    TellRecord(player, call.Notes().Club.Player, reply);
}

void MatchMaking(Call& call, const MatchMakingMessage& body, MatchMakingResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    SeasonRecord season = RunningSeason(call, body.SeasonId);
    ClubPlayer& record = RecordIn(call, body.SeasonId);
    auto& list = ItemOf<Shared::PlayerMatchingOpponents>(record.Items);
    if (!list.EligibleForRefreshAt || *list.EligibleForRefreshAt <= call.Now) {
        std::vector<std::string> known;
        for (const auto& opponent : list.Opponents) known.push_back(opponent->PlayerId);
        for (const auto& fight : call.Notes().Club.History | std::views::take(5))
            known.push_back(fight->Detail->PlayerId);
        list.Opponents = FindOpponents(call, *season, record.LadderPoint, known);
        list.ExpiredAt = call.Now + TimeSpan::FromDays(1);
        list.EligibleForRefreshAt = call.Now + TimeSpan::FromMinutes(1);
    }
    TellRecord(player, call.Notes().Club.Player, reply);
}

// Only those on the player's list can be challenged.
std::shared_ptr<Shared::MatchingOpponent> ListedOpponent(ClubPlayer& record, const std::string& id) {
    for (const auto& opponent : ItemOf<Shared::PlayerMatchingOpponents>(record.Items).Opponents)
        if (opponent->PlayerId == id) return opponent;
    throw Refusal{11303, "There is no such opponent"};
}

void Peek(Call& call, const FightClubPeekOpponentMessage& body, FightClubPeekOpponentResponse& reply) {
    call.Player(body.PlayerId);
    SeasonRecord season = FindSeason(call, body.SeasonId);
    ListedOpponent(RecordIn(call, body.SeasonId), body.OpponentId);
    reply.OpponentParty = MeetRival(call, *season, body.OpponentId).Guard.Heroes;
}

void Challenge(Call& call, const FightClubChallengeMessage& body, FightClubChallengeResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    SeasonRecord season = RunningSeason(call, body.SeasonId);
    ClubPlayer& record = RecordIn(call, body.SeasonId);
    auto opponent = ListedOpponent(record, body.OpponentId);
    if (player.Inventory.Items.ValueOr(FightToken, 0) < 1)
        throw Refusal{ErrorCodes::PlayerOutdated, "There is no token left"};
    EndDuel(call, player, false);
    auto duel = std::make_shared<Duel>();
    duel->Seed = static_cast<int32_t>(call.Roll() * 2e9) + 1;
    duel->SeasonId = season->SeasonId;
    duel->Device = call.Device;
    duel->Opponent = opponent;
    duel->Theirs = MeetRival(call, *season, body.OpponentId).Guard;
    call.Notes().Club.Pending = duel;
    auto& latest = ItemOf<Shared::LatestFightClubBattle>(record.Items);
    latest.Seed = duel->Seed;
    latest.OpponentId = body.OpponentId;
    reply.PlayerId = player.PlayerId;
    reply.Seed = duel->Seed;
    reply.OpponentParty = duel->Theirs.Heroes;
    reply.OpponentMurdras = duel->Theirs.Mudras;
}

// Asked again, it takes no second token: the first answer has got lost.
void ConfirmParty(Call& call, const ConfirmBattleFormation& body, GetPlayerFightClubResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    SeasonRecord season = FindSeason(call, body.SeasonId);
    ClubPlayer& record = RecordIn(call, body.SeasonId);
    const auto& duel = call.Notes().Club.Pending;
    if (!duel || duel->SeasonId != body.SeasonId || IsFoughtElsewhere(call))
        throw Refusal{11310, "There is no such duel"};
    duel->Ours = CheckParty(call, player, *season, body.Formations);
    Shared::RewardDataModel price{{std::make_shared<Shared::GameItemRewardItem>(FightToken, -1)}};
    if (std::exchange(duel->IsConfirmed, true)) {
        auto told = std::make_shared<RewardsAttachment>();
        told->Rewards = price;
        reply.AddAttach(told);
    } else {
        GiveAndTell(call, player, price, reply);
        if (int32_t& free = call.Notes().Club.FreeTokens; free > 0) --free;
        Did<Shared::BeginFightClubQuestItem>(call, player);
        if (HasHighlighted(call, *duel, *season)) Did<Shared::AssignZiviHighlightQuestItem>(call, player);
    }
    KeepFormation<Shared::PlayerAttackFormation>(
        record, body.Formations, call.Battles.Rating(duel->Ours, IsFoughtBare(call, *season)));
    TellRecord(player, call.Notes().Club.Player, reply);
}

void ReportDuel(Call& call, const FightClubBattleResultMessage& body, FightClubBattleResultResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    RecordIn(call, body.SeasonId);
    const auto& duel = call.Notes().Club.Pending;
    if (!duel || !duel->IsConfirmed || duel->SeasonId != body.SeasonId || duel->Opponent->PlayerId != body.OpponentId ||
        IsFoughtElsewhere(call))
        throw Refusal{11310, "There is no such duel"};
    if (body.Won) {
        if (body.BattleSeed != duel->Seed) throw Refusal{ErrorCodes::InvalidBattle, "This is another duel"};
        bool isIgnored = IsFoughtBare(call, *FindSeason(call, duel->SeasonId));
        ZVK::Battle::BattleInfo battle(duel->Seed);
        call.Battles.AddTeam(battle, 0, duel->Ours, isIgnored);
        call.Battles.AddTeam(battle, 6, duel->Theirs, isIgnored);
        Judge::Confirm(battle, body.SkillInputs);
    }
    reply.PlayerId = player.PlayerId;
    EndDuel(call, player, body.Won, &reply);
}

void GetFights(Call& call, const FightClubHistoryMessage& body, FightClubHistoryResponse& reply) {
    call.Player(body.PlayerId);
    RecordIn(call, body.SeasonId);
    reply.History = call.Notes().Club.History;
}

// The price comes as a payment, the tokens as rewards.
void Refill(Call& call, const RefillCostMessage& body, FightClubRefillResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    SeasonRecord season = RunningSeason(call, body.SeasonId);
    ClubPlayer& record = RecordIn(call, body.SeasonId);
    const auto& refill = ArenaOf(call, season->ArenaId).RefillCost;
    if (!refill || !refill->Cost || !refill->Reward) throw Refusal{11311, "There are no tokens for sale"};
    Renew(call, player, reply);  // the day may have changed while the player was in the club
    int32_t price = std::abs(GetCostAmount(refill.get(), record.NumberRefresh.value_or(0)));
    PayAndTell(call, player, Shared::CurrencyType::Premium, price, reply);
    GiveAndTell(call, player, {{refill->Reward}}, reply);
    record.NumberRefresh = record.NumberRefresh.value_or(0) + 1;
}

}  // namespace

void PaySeason(Call& call) {
    Membership& club = call.Notes().Club;
    if (!club.Player || club.HasSeasonReward) return;
    SeasonRecord season = FindSeason(call, club.Player->SeasonId);
    if (call.Now < season->End) return;
    club.HasSeasonReward = true;
    const Shared::FightClubTierDataModel& tier = ClubTierOf(call, *club.Player);
    SendClubMail(call, "clubseason", tier, season->SeasonId, "The season is over",
        "The lanterns of the ring are out, and the chalk is wiped from the board. Your name stood under “[tier]” "
        "until the end. This is what it was worth.",
        ZVK::GetInfo<Shared::TierSeasonRewards>(tier.Rewards));
}

void TakePlaceInClub(Call& call, const Shared::PlayerDataModel& player, const std::vector<std::string>& gone,
    const Shared::HeroRosterData& made) {
    const auto& record = call.Notes().Club.Player;
    const Shared::HeroDataModel* hero = call.Content.Hero(made.HeroId);
    if (!record || !hero) return;
    const auto& arena = ArenaOf(call, FindSeason(call, record->SeasonId)->ArenaId);
    if (!Admits(arena, *hero)) return;
    auto takePlace = [&](const Shared::PlayerHeroFormation& formation) {
        if (ForbidsDoubles(arena) && std::ranges::count(TeamOf(call, player, formation).Heroes, made.HeroId,
                                         [](const auto& other) { return other->HeroId; }))
            return;
        for (const auto& item : formation.Items)
            if (auto place = std::dynamic_pointer_cast<Shared::HeroRosterReferenceItem>(item);
                place && std::ranges::count(gone, place->RosterId)) {
                place->RosterId = made.RosterId;
                return;
            }
    };
    if (auto guard = ZVK::GetInfo<Shared::PlayerDefenseFormation>(record->Items)) takePlace(guard->Formation);
    if (auto party = ZVK::GetInfo<Shared::PlayerAttackFormation>(record->Items)) takePlace(party->Formation);
}

void AddFightClub(Endpoints& endpoints) {
    endpoints.Add("FightClubGet", GetSeasons);
    endpoints.Add("FightClubTiersGet", GetTiers);
    endpoints.Add("FightClubPlayerGet", GetClubPlayer);
    endpoints.Add("FightClupUpdateInfo", UpdateInfo);
    endpoints.Add("FightClubGetHighlight", GetHighlight);
    endpoints.Add("FightClubJoin", Join);
    endpoints.Add("FightClubUpdateFormation", UpdateGuard);
    endpoints.Add("FightClubMatchMaking", MatchMaking);
    endpoints.Add("FightClubPeekOpponent", Peek);
    endpoints.Add("FightClubChallenge", Challenge);
    endpoints.Add("FightClubConfirmBattleFormation", ConfirmParty);
    endpoints.Add("FightClubBattleResult", ReportDuel);
    endpoints.Add("FightClubPlayerHistory", GetFights);
    endpoints.Add("RefillCost", Refill);
}

}  // namespace Server

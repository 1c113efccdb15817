#include "foundation/DateTimeUtility.h"
#include "foundation/RecordRules.h"
#include "records/QuestMessages.h"
#include "server/Call.h"
#include "server/Heroes.h"
#include "server/Quests.h"
#include "server/Renewal.h"
#include "server/Rewards.h"

#include <algorithm>

namespace Server {

namespace {

using Shared::CurrencyType, Shared::ErrandDataModel, Shared::ErrandPerformed;
using ZVK::GetEndTime, ZVK::IsExpired;

bool CanBeClaimed(const ErrandPerformed& errand, Engine::DateTime now) {
    return !errand.Claimed && GetEndTime(errand) <= now && !IsExpired(errand, now);
}

bool IsBusy(const Call& call, const Shared::PlayerDataModel& player, const std::string& rosterId) {
    return std::ranges::any_of(player.Errand.Errands, [&](const auto& errand) {
        return !errand->Claimed && !IsExpired(*errand, call.Now) && std::ranges::count(errand->RosterIds, rosterId);
    });
}

ErrandPerformed* FindPerformed(Shared::PlayerDataModel& player, const std::string& errandId) {
    for (const auto& errand : player.Errand.Errands)
        if (errand->ErrandId == errandId) return errand.get();
    return nullptr;
}
ErrandPerformed& Performed(Shared::PlayerDataModel& player, const std::string& errandId) {
    if (ErrandPerformed* errand = FindPerformed(player, errandId)) return *errand;
    throw Refusal{ErrorCodes::PlayerOutdated, "Nobody is on this errand"};
}

// Fills the board up to what the errand level offers. Errands that somebody is on stay; the others make room for new
// ones, and only come again when there is nothing else of their tier. Those that were begun before today take no place
// of today's, and stand last.
void FillBoard(Call& call, Shared::PlayerDataModel& player) {
    auto& board = call.Notes().ErrandBoard;
    const std::vector<std::string> before = board;
    std::erase_if(board, [&](const std::string& id) { return !FindPerformed(player, id); });
    const auto& offers = call.Content.ErrandAvailability;
    auto offer = std::ranges::find(offers, player.Errand.Level, &Shared::ErrandAvailability::Level);
    if (offer == offers.end()) return;

    auto isOfToday = [&, today = ZVK::ToZVKResetTime(call.Now)](const std::string& id) {
        const ErrandPerformed* errand = FindPerformed(player, id);
        return !errand || errand->StartTime >= today;
    };
    std::vector<std::pair<int32_t, float>> tiers(offer->TierSpecification.begin(), offer->TierSpecification.end());
    while (std::ranges::count_if(board, isOfToday) < offer->Amount) {
        int32_t tier = call.Draw(tiers, &std::pair<int32_t, float>::second).first;
        std::vector<std::string> possible[4];  // the first that aren't empty count
        for (const auto& errand : call.Content.Errands) {
            if (std::ranges::count(board, errand->ErrandId)) continue;
            bool isOther = errand->Tier != tier, isKnown = std::ranges::count(before, errand->ErrandId) > 0;
            possible[2 * isOther + isKnown].push_back(errand->ErrandId);
        }
        auto drawn = std::ranges::find_if(possible, [](const auto& errands) { return !errands.empty(); });
        if (drawn == std::end(possible)) break;
        board.push_back(call.Draw(*drawn));
    }
    std::ranges::stable_partition(board, isOfToday);
}

std::vector<std::shared_ptr<ErrandDataModel>> Board(Call& call) {
    std::vector<std::shared_ptr<ErrandDataModel>> errands;
    for (const std::string& id : call.Notes().ErrandBoard)
        for (const auto& errand : call.Content.Errands)
            if (errand->ErrandId == id) errands.push_back(errand);
    return errands;
}

void GetErrands(Call& call, const GetErrandMessage& body, GetErrandResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (call.Notes().ErrandBoard.empty()) FillBoard(call, player);
    reply.Errands = Board(call);
}

void ResetErrands(Call& call, const ResetErrandMessage& body, ResetErrandResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    PayAndTell(call, player, CurrencyType::Premium, ZVK::ErrandResetCost(player.Errand.ResetTimes++), reply);
    FillBoard(call, player);
    reply.Errands = Board(call);
}

void Start(Call& call, const StartErrandMessage& body, StartErrandResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    auto board = Board(call);
    auto found = std::ranges::find(board, body.ErrandId, [](const auto& errand) { return errand->ErrandId; });
    if (found == board.end() || FindPerformed(player, body.ErrandId))
        throw Refusal{ErrorCodes::ErrandGone, "This errand isn't on offer"};
    const ErrandDataModel& errand = **found;

    std::vector<const Shared::HeroDataModel*> sent;
    for (const std::string& id : body.RosterIds) {
        if (std::ranges::count(body.RosterIds, id) > 1 || IsBusy(call, player, id))
            throw Refusal{ErrorCodes::PlayerOutdated, "This hero is busy"};
        sent.push_back(&DefinitionOf(call, OwnedHero(player, id)));
    }
    bool isEnough = static_cast<int32_t>(sent.size()) == errand.Slot;
    for (const auto& need : errand.Requirements)
        isEnough &= std::ranges::count_if(sent, [&](auto hero) {
            return ZVK::Meets(hero->Class, hero->Faction, hero->Star, *need);
        }) >= need->Amount;
    if (!isEnough) throw Refusal{10804, "These heroes can't do it"};

    auto performed = std::make_shared<ErrandPerformed>();
    performed->ErrandId = errand.ErrandId;
    performed->RosterIds = body.RosterIds;
    performed->StartTime = call.Now;
    performed->DurationInMinutes = errand.Time;
    player.Errand.Errands.push_back(performed);
    Did<Shared::StartErrandQuestItem>(call, player);
    reply.ErrandPerformed = performed;
}

void SpeedUp(Call& call, const SpeedupErrandMessage& body, SpeedupErrandResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    ErrandPerformed& errand = Performed(player, body.ErrandId);
    if (GetEndTime(errand) <= call.Now) throw Refusal{ErrorCodes::PlayerOutdated, "This errand is done"};
    PayAndTell(call, player, CurrencyType::Premium, ZVK::SpeedupCost(GetEndTime(errand) - call.Now), reply);
    errand.SpeedUpAt = call.Now;
    errand.Complete = true;
    Did<Shared::SpeedupErrandQuestItem>(call, player);
}

// However many errands it brings home, a claim counts once towards the errand level.
void ClaimErrands(Call& call, Shared::PlayerDataModel& player, const std::vector<ErrandPerformed*>& errands,
    ClaimErrandResponse& reply) {
    if (errands.empty()) throw Refusal{ErrorCodes::PlayerOutdated, "There is nothing to claim"};
    Shared::RewardDataModel gains;
    for (ErrandPerformed* errand : errands) {
        errand->Complete = errand->Claimed = true;
        for (const auto& known : call.Content.Errands)
            if (known->ErrandId == errand->ErrandId) AddTo(gains, known->Rewards.Rewards);
    }
    GiveAndTell(call, player, gains, reply);
    Did<Shared::CompleteErrandQuestItem>(call, player, static_cast<int32_t>(errands.size()));

    ++player.Errand.ErrandCompleted;
    for (const auto& level : call.Content.ErrandLevels)
        if (level.Level == player.Errand.Level + 1 && player.Errand.ErrandCompleted >= level.Solo)
            reply.IsLevelUp = true;
    if (reply.IsLevelUp) ++player.Errand.Level;
}

void ClaimOne(Call& call, const ClaimErrandMessage& body, ClaimErrandResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    ErrandPerformed& errand = Performed(player, body.ErrandId);
    if (!CanBeClaimed(errand, call.Now)) throw Refusal{ErrorCodes::PlayerOutdated, "There is nothing to claim"};
    ClaimErrands(call, player, {&errand}, reply);
}

void ClaimAllErrands(Call& call, const ClaimAllErrandMessage& body, ClaimErrandResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    std::vector<ErrandPerformed*> errands;
    for (const auto& errand : player.Errand.Errands)
        if (CanBeClaimed(*errand, call.Now)) errands.push_back(errand.get());
    ClaimErrands(call, player, errands, reply);
}

}  // namespace

// Who is still out, or hasn't been thanked, stays on the board; and for a day what the player comes too late for.
void RenewErrands(Call& call, Shared::PlayerDataModel& player, Engine::DateTime lastDay) {
    std::erase_if(
        player.Errand.Errands, [&](const auto& errand) { return errand->Claimed || IsExpired(*errand, lastDay); });
    player.Errand.ResetTimes = 0;
    FillBoard(call, player);
}

void AddErrands(Endpoints& endpoints) {
    endpoints.Add("GetErrand", GetErrands);
    endpoints.Add("StartErrand", Start);
    endpoints.Add("SpeedupErrand", SpeedUp);
    endpoints.Add("ClaimErrand", ClaimOne);
    endpoints.Add("ClaimAllErrand", ClaimAllErrands);
    endpoints.Add("ResetErrand", ResetErrands);
}

}  // namespace Server

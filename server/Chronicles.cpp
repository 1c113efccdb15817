#include "foundation/DateTimeUtility.h"
#include "foundation/RecordRules.h"
#include "records/CampaignMessages.h"
#include "server/Judge.h"
#include "server/Quests.h"
#include "server/Rental.h"
#include "server/Rewards.h"

#include <algorithm>

namespace Server {

using Shared::ChronicleDataModel, Shared::ChronicleSegment, Shared::PlayerChronicleDataModel;

namespace {

// The chronicle that everybody may play without having bought it. Each week it is another one, for five days.
struct ChronicleHighlight {
    const ChronicleDataModel* Chronicle = nullptr;  // null when there are none at all
    Engine::DateTime From, To;
    bool IsOn(Engine::DateTime now) const { return Chronicle && From <= now && now < To; }
};

// Weeks and highlights begin with a day of the game.
ChronicleHighlight HighlightOf(const Tables& tables, Engine::DateTime now) {
    if (tables.Chronicles.empty()) return {};
    const Engine::DateTime first = ZVK::ToZVKResetTime(*Engine::DateTime::Parse("2024-01-01T12:00:00Z"));  // a Monday
    auto week = static_cast<int64_t>((now - first).TotalSeconds() / Engine::TimeSpan::FromDays(7).TotalSeconds());
    Engine::DateTime from = first + Engine::TimeSpan::FromDays(7 * static_cast<double>(week));
    size_t place = static_cast<size_t>(std::max<int64_t>(week, 0)) % tables.Chronicles.size();
    return {tables.Chronicles[place].get(), from, from + Engine::TimeSpan::FromDays(5)};
}

const ChronicleDataModel& Find(const Call& call, const std::string& id) {
    auto found = std::ranges::find(call.Content.Chronicles, id, &ChronicleDataModel::ChronicleId);
    if (found == call.Content.Chronicles.end()) throw Refusal{10401, "There is no such chronicle"};
    return **found;
}

std::string KeyOf(const ChronicleDataModel& chronicle, const std::string& segmentId) {
    return chronicle.ChronicleId + "-" + segmentId;
}

int32_t CountCompleted(const ChronicleDataModel& chronicle, const PlayerChronicleDataModel& own) {
    return static_cast<int32_t>(std::ranges::count_if(
        chronicle.Segments, [&](const auto& entry) { return own.Completed.Contains(KeyOf(chronicle, entry.first)); }));
}

bool IsReachable(
    const ChronicleDataModel& chronicle, const PlayerChronicleDataModel& own, const std::string& segmentId) {
    return segmentId == chronicle.FirstSegment || std::ranges::any_of(chronicle.Segments, [&](const auto& entry) {
        return entry.second->NextSegment == segmentId && own.Completed.Contains(KeyOf(chronicle, entry.first));
    });
}

// ---- What there is

void GetAllChronicles(Call& call, GetChronicleResponse& reply) {
    const ChronicleHighlight highlight = HighlightOf(call.Content, call.Now);
    for (const auto& row : call.Content.Chronicles) {
        auto& told = reply.Chronicles.emplace_back(row);
        if (row.get() != highlight.Chronicle) continue;
        auto dates = std::make_shared<Shared::ChronicleHighlightDateAvailability>();
        dates->From = highlight.From;
        dates->To = highlight.To;
        told = std::make_shared<ChronicleDataModel>(*row);
        told->Highlights = {{.Priority = Shared::ChronicleHighlightPriority::High, .Availability = dates}};
    }
}

void GetHighlighted(Call& call, GetHighlightedChroniclesResponse& reply) {
    const ChronicleHighlight highlight = HighlightOf(call.Content, call.Now);
    if (highlight.IsOn(call.Now)) reply.Highlighted = {highlight.Chronicle->ChronicleId};
}

void GetPlayerChronicle(Call& call, const GetPlayerChronicleMessage& body, GetPlayerChronicleResponse& reply) {
    call.Player(body.PlayerId);
    reply.PlayerChronicle = std::make_shared<PlayerChronicleDataModel>(call.Notes().Chronicles);
    reply.PlayerChronicle->PlayerId = body.PlayerId;
}

// ---- What the player does

void Unlock(Call& call, const UnlockChronicleMessage& body, UnlockChronicleResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const ChronicleDataModel& chronicle = Find(call, body.ChronicleId);
    PlayerChronicleDataModel& own = call.Notes().Chronicles;
    int32_t price = ZVK::ChroniclePrice(chronicle, CountCompleted(chronicle, own));
    if (own.Unlocked.Contains(chronicle.ChronicleId) || price == 0)
        throw Refusal{ErrorCodes::PlayerOutdated, "This chronicle is open already"};
    PayAndTell(call, player, Shared::CurrencyType::Premium, price, reply);
    own.Unlocked[chronicle.ChronicleId] = {chronicle.ChronicleId, call.Now};
}

// A highlight that has ended counts for another day: what was won on its last evening may be told the next day.
bool IsOpen(const Call& call, const ChronicleDataModel& chronicle) {
    const ChronicleHighlight highlight = HighlightOf(call.Content, call.Now);
    return call.Notes().Chronicles.Unlocked.Contains(chronicle.ChronicleId) ||
           (highlight.Chronicle == &chronicle && call.Now < highlight.To + Engine::TimeSpan::FromDays(1));
}

void Complete(Call& call, const CompleteChronicleMessage& body, CompleteChronicleResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const ChronicleDataModel& chronicle = Find(call, body.ChronicleId);
    PlayerChronicleDataModel& own = call.Notes().Chronicles;
    const std::shared_ptr<ChronicleSegment>* segment = chronicle.Segments.Find(body.SegmentId);
    if (!segment) throw Refusal{10403, "There is no such segment"};
    std::string key = KeyOf(chronicle, body.SegmentId);
    bool isNew = !own.Completed.Contains(key);
    if (isNew && !(IsOpen(call, chronicle) && IsReachable(chronicle, own, body.SegmentId)))
        throw Refusal{10404, "The chronicle isn't open so far"};
    if (!body.IsWin) return;
    auto battle = std::dynamic_pointer_cast<Shared::ChronicleBattleContent>((*segment)->Content);
    if (battle && HasEnemies(battle->Enemies)) {
        ZVK::Battle::BattleInfo info(body.BattleSeed);
        call.Battles.AddParty(info, call, player, body.Formation);
        call.Battles.AddEnemies(info, battle->Enemies);
        Judge::Confirm(info, body.SkillInputs);
        CountGuests(call, player, body.Formation, true);
        SendHome(call, body.Formation, reply);
    }
    Did<Shared::CompleteStageChronicle>(call, player, 1,
        [&](const auto& task) { return task.ChronicleId.empty() || task.ChronicleId == chronicle.ChronicleId; });
    if (!isNew) return;
    own.Completed[key] = {chronicle.ChronicleId, body.SegmentId, call.Now};
    GiveAndTell(call, player, (*segment)->Reward, reply);
}

void Claim(Call& call, const ClaimChronicleMessage& body, ClaimChronicleResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    const ChronicleDataModel& chronicle = Find(call, body.ChronicleId);
    PlayerChronicleDataModel& own = call.Notes().Chronicles;
    if (own.Claimed.Contains(chronicle.ChronicleId))
        throw Refusal{ErrorCodes::PlayerOutdated, "This reward isn't there any more"};
    if (CountCompleted(chronicle, own) < static_cast<int32_t>(chronicle.Segments.size()))
        throw Refusal{10303, "The chronicle isn't finished"};
    own.Claimed[chronicle.ChronicleId] = {chronicle.ChronicleId, call.Now};
    GiveAndTell(call, player, chronicle.Reward, reply);
}

}  // namespace

void AddChronicles(Endpoints& endpoints) {
    endpoints.Add("GetChronicles", GetAllChronicles);
    endpoints.Add("GetHighlightedChronicle", GetHighlighted);
    endpoints.Add("GetPlayerChronicle", GetPlayerChronicle);
    endpoints.Add("UnlockChronicle", Unlock);
    endpoints.Add("CompleteChronicle", Complete);
    endpoints.Add("ClaimChronicle", Claim);
}

}  // namespace Server

#include "server/Events.h"

#include "data/events/EventDataModelExtensions.h"
#include "data/heroes/BannerTimes.h"
#include "foundation/DateTimeUtility.h"
#include "records/EventMessages.h"
#include "records/QuestMessages.h"
#include "server/PlayerStore.h"
#include "server/Quests.h"
#include "server/Rewards.h"
#include "server/Summoning.h"

#include <algorithm>

namespace Server {

namespace {

const Shared::EventDataModel* FindEvent(const Call& call, const std::string& id) {
    auto found = std::ranges::find(call.Content.Events, id, [](const auto& event) { return event->EventId; });
    return found == call.Content.Events.end() ? nullptr : found->get();
}

// To which an event leads, or null.
const Shared::SummonDataModel* BannerOf(const Call& call, const Shared::EventDataModel* event) {
    auto redirect = ZVK::GetInfo<Shared::EventRedirect>(event);
    if (!redirect || redirect->Target != "summoning") return nullptr;
    auto found =
        std::ranges::find(call.Content.Summons, redirect->Data, [](const auto& banner) { return banner->SummonId; });
    return found == call.Content.Summons.end() ? nullptr : found->get();
}

// Whether the player may know of it. Those that belong to another event come and go with it.
bool IsEventOpen(const Call& call, const Shared::PlayerDataModel& player, const Shared::EventDataModel* event) {
    if (auto part = dynamic_cast<const Shared::SubEventDataModel*>(event))
        return IsEventOpen(call, player, FindEvent(call, part->ParentEventId));
    if (!event) return false;
    if (auto banner = BannerOf(call, event); banner && !IsBannerOpen(call, player, *banner)) return false;
    const Shared::EventAvailability* availability = event->Availability.get();
    if (auto progress = dynamic_cast<const Shared::PlayerChapterProgressAvailability*>(availability))
        return std::pair(player.Campaign.ChapterId, player.Campaign.SegmentId) >=
               std::pair(progress->ChapterId, progress->SegmentId);
    if (auto claim = dynamic_cast<const Shared::PlayerQuestRewardClaimAvailability*>(availability))
        return std::ranges::none_of(player.Quest.RewardsCollected,
            [&](const auto& entry) { return entry.QuestId == claim->QuestId && entry.Point == claim->Point; });
    return ZVK::IsAvailable(availability, call.Now);
}

bool AreAllChestsOpen(const Call& call, const Shared::PlayerDataModel& player, const std::string& questId) {
    auto quest = std::ranges::find(call.Content.Quests, questId, [](const auto& each) { return each->QuestId; });
    return quest != call.Content.Quests.end() && std::ranges::all_of((*quest)->Rewards, [&](const auto& chest) {
        return std::ranges::any_of(player.Quest.RewardsCollected,
            [&](const auto& entry) { return entry.QuestId == questId && entry.Point == chest.Point; });
    });
}

// One that leads to a banner ends with it, and says so.
std::shared_ptr<Shared::EventDataModel> WithTimesOfBanner(
    const Call& call, const std::shared_ptr<Shared::EventDataModel>& event) {
    const Shared::SummonDataModel* banner = BannerOf(call, event.get());
    auto end = banner ? ZVK::GetEndTime(*banner, call.Now) : std::nullopt;
    auto main = dynamic_cast<const Shared::MainEventDataModel*>(event.get());
    if (!end || !main) return event;
    auto times = std::make_shared<Shared::TimeAvailability>();
    times->End = *end;
    auto told = std::make_shared<Shared::MainEventDataModel>(*main);
    told->Availability = times;
    return told;
}

void GetAvailableEvents(Call& call, const GetAvailableEventMessage& body, GetEventResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    // Also those whose hours are still ahead: the device knows when they begin.
    for (const auto& event : call.Content.Events)
        if (IsEventOpen(call, player, event.get()) || ZVK::OpensSoon(AvailabilityOf(call, event->EventId), call.Now))
            reply.Events.push_back(WithTimesOfBanner(call, event));
}

// ---- Quests that all players fill together

void GetCommunityQuests(Call& call, const GetCommunityQuestMessage& body, GetCommunityQuestResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    std::ranges::copy_if(call.Content.CommunityQuests, std::back_inserter(reply.ActiveQuests),
        [&](const auto& quest) { return IsEventOpen(call, player, FindEvent(call, quest->EventId)); });
}

const Shared::CommunityQuestEvent& FindCommunityQuest(
    Call& call, const std::string& playerId, const std::string& questId, const std::string& eventId) {
    Shared::PlayerDataModel& player = call.Player(playerId);
    for (const auto& quest : call.Content.CommunityQuests)
        if (quest->CommunityQuestId == questId && quest->EventId == eventId &&
            IsEventOpen(call, player, FindEvent(call, eventId)))
            return *quest;
    throw Refusal{10911, "There is no such community quest"};
}

void GetResult(Call& call, const GetCommunityQuestResultMessage& body, GetCommunityQuestResultResponse& reply) {
    const auto& quest = FindCommunityQuest(call, body.PlayerId, body.CommunityQuestId, body.EventId);
    reply.Result = std::make_shared<Shared::CommunityQuestResult>();
    reply.Result->CommunityQuestId = quest.CommunityQuestId;
    reply.Result->EventId = quest.EventId;
    for (const auto& item : quest.CommunityQuest->Items)
        reply.Result->Items.push_back({item->ItemId, call.Store.CommunityPoints(quest.EventId, item->ItemId)});
}

// Gives what the community has reached and the player hasn't claimed: of one goal, or of all when no id is given.
void ClaimGoals(Call& call, const auto& body, const std::string& itemId, ClaimCommnuityQuestRewardsResponse& reply) {
    const auto& quest = FindCommunityQuest(call, body.PlayerId, body.CommunityQuestId, body.EventId);
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    auto& claims = call.Notes().CommunityClaims[quest.EventId];
    Shared::RewardDataModel gains;
    for (const auto& item : quest.CommunityQuest->Items) {
        if (!itemId.empty() && item->ItemId != itemId) continue;
        auto claim = std::ranges::find(claims, item->ItemId, &Shared::PlayerCommunityClaimData::ItemId);
        int32_t claimed = claim == claims.end() ? 0 : claim->LastClaim, highest = claimed;
        int32_t reached = call.Store.CommunityPoints(quest.EventId, item->ItemId);
        for (const Shared::QuestReward& milestone : item->Rewards) {
            if (milestone.Point <= claimed || milestone.Point > reached) continue;
            AddTo(gains, milestone.Reward.Rewards);
            highest = std::max(highest, milestone.Point);
        }
        if (highest == claimed) continue;
        if (claim == claims.end())
            claims.push_back({item->ItemId, highest});
        else
            claim->LastClaim = highest;
    }
    // A device that doesn't know of earlier claims hears of them here.
    bool isKnown =
        std::ranges::any_of(claims, [&](const auto& claim) { return itemId.empty() || claim.ItemId == itemId; });
    if (!isKnown) throw Refusal{10912, "There is nothing to claim here yet"};
    GiveAndTell(call, player, gains, reply);
    reply.PlayerCommunityQuest = std::make_shared<Shared::PlayerCommunityQuest>(
        Shared::PlayerCommunityQuest{body.PlayerId, quest.CommunityQuestId, quest.EventId, claims});
}

void ClaimCommunityQuest(
    Call& call, const ClaimCommnuityQuestRewardsMessage& body, ClaimCommnuityQuestRewardsResponse& reply) {
    if (body.ItemId.empty()) throw Refusal{10912, "There is nothing to claim here yet"};
    ClaimGoals(call, body, body.ItemId, reply);
}
void ClaimAllCommunityQuests(
    Call& call, const ClaimAllCommnuityQuestRewardsMessage& body, ClaimCommnuityQuestRewardsResponse& reply) {
    ClaimGoals(call, body, "", reply);
}

}  // namespace

bool IsEventOpen(const Call& call, const Shared::PlayerDataModel& player, const std::string& eventId) {
    const Shared::EventDataModel* event = FindEvent(call, eventId);
    return IsEventOpen(call, player, event) && std::ranges::all_of(event->Requirements, [&](const auto& requirement) {
        auto first = dynamic_cast<const Shared::EventCompleteQuestRequirement*>(requirement.get());
        return !first || AreAllChestsOpen(call, player, first->QuestId);
    });
}

const Shared::EventAvailability* AvailabilityOf(const Call& call, const std::string& eventId) {
    const Shared::EventDataModel* event = FindEvent(call, eventId);
    if (auto part = dynamic_cast<const Shared::SubEventDataModel*>(event)) event = FindEvent(call, part->ParentEventId);
    return event ? event->Availability.get() : nullptr;
}

Engine::DateTime BeginningOf(const Call& call, const std::string& eventId, Engine::DateTime now) {
    const Shared::EventAvailability* availability = AvailabilityOf(call, eventId);
    if (auto once = dynamic_cast<const Shared::TimeAvailability*>(availability)) return once->Start;
    Engine::DateTime begin = ZVK::ToZVKResetTime(now);
    for (int day = 0; ZVK::IsAvailable(availability, begin - Engine::TimeSpan::FromSeconds(1)); ++day) {
        if (day == 7) return {};
        begin = begin - Engine::TimeSpan::FromDays(1);
    }
    return begin;
}

void CountForCommunity(
    const Call& call, const Shared::PlayerDataModel& player, const TaskFilter& isMeant, int32_t times) {
    for (const auto& quest : call.Content.CommunityQuests) {
        if (!IsEventOpen(call, player, FindEvent(call, quest->EventId))) continue;
        for (const auto& item : quest->CommunityQuest->Items)
            if (isMeant(*item->Item))
                call.Store.AddCommunityPoints(quest->EventId, item->ItemId, item->Item->Point * times);
    }
}

void AddEvents(Endpoints& endpoints) {
    endpoints.Add("GetAvailableEvent", GetAvailableEvents);
    endpoints.Add("GetCommunityQuest", GetCommunityQuests);
    endpoints.Add("GetCommunityQuestResult", GetResult);
    endpoints.Add("ClaimCommunityQuest", ClaimCommunityQuest);
    endpoints.Add("ClaimAllCommunityQuest", ClaimAllCommunityQuests);
}

}  // namespace Server

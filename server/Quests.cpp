#include "server/Quests.h"

#include "foundation/DateTimeUtility.h"
#include "records/QuestMessages.h"
#include "server/Events.h"
#include "server/Friends.h"
#include "server/Renewal.h"
#include "server/Rewards.h"

#include <algorithm>
#include <limits>

namespace Server {

namespace {

bool IsOpen(const Call& call, const Shared::PlayerDataModel& player, const Shared::QuestDataModel& quest) {
    auto ofEvent = dynamic_cast<const Shared::EventQuestDataModel*>(&quest);
    return !ofEvent || IsEventOpen(call, player, ofEvent->EventId);
}

int32_t& AchievedOf(
    Shared::PlayerDataModel& player, const Shared::QuestDataModel& quest, const Shared::QuestItem& task) {
    auto& performed = player.Quest.Quests;
    auto found = std::ranges::find_if(performed,
        [&](const auto& entry) { return entry->QuestId == quest.QuestId && entry->QuestItemId == task.QuestItemId; });
    if (found == performed.end()) {
        performed.push_back(std::make_shared<Shared::QuestPerformed>());
        found = performed.end() - 1;
        (*found)->QuestId = quest.QuestId;
        (*found)->QuestItemId = task.QuestItemId;
    }
    return (*found)->Achieved;
}

// How much of a task the player's record shows, whenever he did it: there is no way back to a chapter's end, or to a
// floor of the tower.
int32_t DoneBefore(const Call& call, const Shared::PlayerDataModel& player, const Shared::QuestItem& task) {
    auto countHeroes = [&](auto isMeant) {
        return static_cast<int32_t>(
            std::ranges::count_if(player.Heroes.Heroes, [&](const auto& hero) { return isMeant(*hero); }));
    };
    if (auto place = dynamic_cast<const Shared::CompleteChapterQuestItem*>(&task))
        return place->Segment.empty() ? call.Content.IsCompleted(player.Campaign, place->Chapter)
                                      : call.Content.IsCompleted(player.Campaign, place->Chapter, place->Segment);
    if (dynamic_cast<const Shared::ClaimEpisodeRewardQuestItem*>(&task))
        return static_cast<int32_t>(player.Campaign.ClaimedChapterReward.size());
    if (dynamic_cast<const Shared::ReachTowerFlooQuestItem*>(&task)) return call.Notes().TowerFloor;
    if (dynamic_cast<const Shared::GetFriendQuestItem*>(&task))
        return static_cast<int32_t>(FriendsOf(call.Notes()).size());
    if (auto hero = dynamic_cast<const Shared::ObtainHeroQuestItem*>(&task))
        return static_cast<int32_t>(std::ranges::count(call.Notes().CollectedHeroes, hero->HeroId));
    if (auto level = dynamic_cast<const Shared::LevelUpHeroToSpecificLevelQuestItem*>(&task))
        return countHeroes([&](const auto& hero) { return hero.Level >= level->Level; });
    if (auto rise = dynamic_cast<const Shared::RankUpSpecificHeroQuestItem*>(&task)) {
        auto goal = dynamic_cast<const Shared::RankUpSpecificHeroToSpecificRankQuestItem*>(&task);
        return countHeroes(
            [&](const auto& hero) { return hero.HeroId == rise->HeroId && hero.Rank >= (goal ? goal->Rank : 1); });
    }
    return 0;
}

}  // namespace

void CountTasks(const Call& call, Shared::PlayerDataModel& player, const TaskFilter& isMeant, int32_t times) {
    CountForCommunity(call, player, isMeant, times);
    for (const auto& quest : call.Content.Quests)
        if (IsOpen(call, player, *quest))
            for (const auto& task : quest->Items)
                if (isMeant(*task)) AchievedOf(player, *quest, *task) += times;
}

void RenewQuests(Call& call, Shared::PlayerDataModel& player, Engine::DateTime lastDay) {
    auto weekOf = [](Engine::DateTime moment) {
        return ZVK::FirstDayOfWeek(ZVK::ToZVKLocalTime(ZVK::ToZVKResetTime(moment)));
    };
    bool isNewWeek = weekOf(lastDay) != weekOf(call.Now);
    for (const auto& quest : call.Content.Quests) {
        bool isDaily = quest->Name.find("Daily") != std::string::npos;
        bool isWeekly = quest->Name.find("Weekly") != std::string::npos;
        if (!isDaily && !isWeekly && IsOpen(call, player, *quest))
            for (const auto& task : quest->Items)
                if (int32_t done = std::min(DoneBefore(call, player, *task), task->Amount))
                    AchievedOf(player, *quest, *task) = std::max(AchievedOf(player, *quest, *task), done);
        if (!isDaily && !(isWeekly && isNewWeek)) continue;
        auto isOfQuest = [&](const auto& entry) { return entry.QuestId == quest->QuestId; };
        std::erase_if(player.Quest.Quests, [&](const auto& entry) { return isOfQuest(*entry); });
        std::erase_if(player.Quest.Points, isOfQuest);
        std::erase_if(player.Quest.RewardsCollected, isOfQuest);
    }
    Did<Shared::LoginQuestItem>(call, player);
}

namespace {

const Shared::QuestDataModel& FindQuest(const Call& call, const std::string& id) {
    for (const auto& quest : call.Content.Quests)
        if (quest->QuestId == id) return *quest;
    throw Refusal{10901, "There is no such quest"};
}

int32_t& PointsOf(Shared::PlayerDataModel& player, const std::string& questId) {
    for (Shared::PlayerQuestPoint& entry : player.Quest.Points)
        if (entry.QuestId == questId) return entry.Point;
    return player.Quest.Points.emplace_back(Shared::PlayerQuestPoint{questId, 0}).Point;
}

// Marks the quest's finished tasks as claimed: one of them, or all when no id is given.
void ClaimTasks(Call& call, const std::string& playerId, const std::string& questId, const std::string& taskId,
    ClaimQuestResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(playerId);
    int32_t claimed = 0;
    for (const auto& task : FindQuest(call, questId).Items)
        for (const auto& entry : player.Quest.Quests) {
            if (entry->QuestId != questId || entry->QuestItemId != task->QuestItemId) continue;
            if (!taskId.empty() && task->QuestItemId != taskId) continue;
            if (entry->IsClaimed || entry->Achieved < task->Amount) continue;
            entry->IsClaimed = true;
            ++claimed;
            reply.Point += task->Point;
        }
    if (claimed == 0) throw Refusal{ErrorCodes::PlayerOutdated, "This task isn't done, or was claimed"};
    PointsOf(player, questId) += reply.Point;
    Did<Shared::ClaimQuestItem>(call, player, claimed, [&](const auto& task) { return task.QuestId == questId; });
    reply.PlayerQuest = player.Quest;
}

void ClaimQuest(Call& call, const ClaimQuestMessage& body, ClaimQuestResponse& reply) {
    if (body.QuestItemId.empty()) throw Refusal{ErrorCodes::PlayerOutdated, "This task isn't done, or was claimed"};
    ClaimTasks(call, body.PlayerId, body.QuestId, body.QuestItemId, reply);
}
void ClaimAllQuest(Call& call, const ClaimAllQuestMessage& body, ClaimQuestResponse& reply) {
    ClaimTasks(call, body.PlayerId, body.QuestId, "", reply);
}

// Opens the chest of so many points, and with it every smaller one that is still closed.
void CollectQuest(Call& call, const CollectQuestMessage& body, CollectQuestResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (PointsOf(player, body.QuestId) < body.Point)
        throw Refusal{ErrorCodes::PlayerOutdated, "This chest can't be opened"};
    Shared::RewardDataModel gains;
    auto& collected = player.Quest.RewardsCollected;
    size_t before = collected.size();
    bool areAllOpen = true;
    for (const Shared::QuestReward& chest : FindQuest(call, body.QuestId).Rewards) {
        bool isOpen = std::ranges::any_of(
            collected, [&](const auto& entry) { return entry.QuestId == body.QuestId && entry.Point == chest.Point; });
        areAllOpen &= isOpen || chest.Point <= body.Point;
        if (isOpen || chest.Point > body.Point) continue;
        collected.push_back({body.QuestId, chest.Point});
        AddTo(gains, chest.Reward.Rewards);
        Did<Shared::ClaimQuestRewardQuestItem>(call, player, 1,
            [&](const auto& task) { return task.QuestId == body.QuestId && task.PointCollected == chest.Point; });
    }
    if (collected.size() == before) throw Refusal{ErrorCodes::PlayerOutdated, "This chest can't be opened"};
    if (areAllOpen)
        Did<Shared::ClaimAllQuestRewardQuestItem>(
            call, player, 1, [&](const auto& task) { return task.QuestId == body.QuestId; });
    GiveAndTell(call, player, gains, reply);
}

void GetStatus(Call& call, const GetPlayerQuestStatusMessage& body, GetPlayerQuestStatusResponse& reply) {
    reply.PlayerQuest = call.Player(body.PlayerId).Quest;
}

// Milestones

// How far the player is, by the kind of the milestone.
int32_t Progress(Call& call, const Shared::PlayerDataModel& player, const Shared::MilestoneItem& item) {
    if (dynamic_cast<const Shared::CollectZiviMilestoneItem*>(&item))
        return static_cast<int32_t>(call.Notes().CollectedHeroes.size());
    if (auto money = dynamic_cast<const Shared::CollectMoneyMilestoneItem*>(&item))
        return static_cast<int32_t>(std::min<int64_t>(
            call.Notes().MoneyCollected.ValueOr(money->Type, 0), std::numeric_limits<int32_t>::max()));
    if (dynamic_cast<const Shared::ReachArenaPointMilestoneItem*>(&item)) return call.Notes().HighestClubPoints;
    if (dynamic_cast<const Shared::ReachPlayerLevelMilestoneItem*>(&item)) return player.Level;
    if (dynamic_cast<const Shared::ReachZiviLevelMilestoneItem*>(&item)) return call.Notes().HighestHeroLevel;
    if (dynamic_cast<const Shared::ReachTowerFloorMilestoneItem*>(&item))
        return call.Notes().TowerFloor + 1;  // where they stand
    if (dynamic_cast<const Shared::DefeatLabyrinthBossMilestoneItem*>(&item)) return call.Notes().LabyrinthBosses;
    if (dynamic_cast<const Shared::RankUpMudraMilestoneItem*>(&item)) return call.Notes().MudraRankUps;
    if (dynamic_cast<const Shared::ReachMudraLevelMilestoneItem*>(&item)) return call.Notes().HighestMudraLevel;
    if (dynamic_cast<const Shared::ReachMudraRankMilestoneItem*>(&item)) return call.Notes().HighestMudraRank;
    if (auto chapter = dynamic_cast<const Shared::CompleteChapterMilestoneItem*>(&item))
        return call.Content.IsCompleted(player.Campaign, chapter->Chapter);
    if (dynamic_cast<const Shared::LoginAcountMilestoneItem*>(&item)) return !player.Account.Accounts.empty();
    const auto& visited = call.Notes().Visited;
    if (dynamic_cast<const Shared::JoinDiscordMilestoneItem*>(&item)) return visited.Contains("Discord");
    if (dynamic_cast<const Shared::FollowTwitterMilestoneItem*>(&item)) return visited.Contains("Twitter");
    if (dynamic_cast<const Shared::FillSurveyMilestoneItem*>(&item)) return visited.Contains("Survey");
    return 0;
}

std::vector<std::shared_ptr<Shared::MilestoneItem>> Milestones(Call& call, const Shared::PlayerDataModel& player) {
    auto items = *Engine::ReadJson<decltype(call.Content.Milestones)>(Engine::WriteJson(call.Content.Milestones));
    for (const auto& item : items) {
        item->Achieved = Progress(call, player, *item);
        item->IsClaimed = std::ranges::count(call.Notes().ClaimedMilestones, item->MilestoneItemId) > 0;
    }
    return items;
}

void GetMilestones(Call& call, const GetMilestoneMessage& body, GetMilestoneResponse& reply) {
    reply.Milestone = std::make_shared<Shared::MilestoneDataModel>();
    reply.Milestone->PlayerId = body.PlayerId;
    reply.Milestone->MilestoneId = "campaign";
    reply.Milestone->Milestones = Milestones(call, call.Player(body.PlayerId));
}

// One milestone, or every one that is reached when no id is given.
void ClaimMilestones(Call& call, const std::string& playerId, const std::string& id, ClaimMilestoneResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(playerId);
    Shared::RewardDataModel gains;
    bool isAnyClaimed = false;
    for (const auto& item : Milestones(call, player)) {
        bool isMeant = id.empty() || item->MilestoneItemId == id;
        if (!item->IsClaimed && isMeant && item->Achieved >= item->Amount) {
            call.Notes().ClaimedMilestones.push_back(item->MilestoneItemId);
            AddTo(gains, item->Reward.Rewards);
            isAnyClaimed = true;
        } else if (!item->IsClaimed && isAnyClaimed && !reply.NextMilestone) {
            reply.NextMilestone = item;
        }
    }
    if (!isAnyClaimed) throw Refusal{10904, "This milestone isn't reached, or was claimed"};
    GiveAndTell(call, player, gains, reply);
}

void ClaimMilestone(Call& call, const ClaimMilestoneMessage& body, ClaimMilestoneResponse& reply) {
    if (body.MilestoneItemId.empty()) throw Refusal{10904, "This milestone isn't reached, or was claimed"};
    ClaimMilestones(call, body.PlayerId, body.MilestoneItemId, reply);
}
void ClaimAllMilestone(Call& call, const ClaimAllMilestoneMessage& body, ClaimMilestoneResponse& reply) {
    ClaimMilestones(call, body.PlayerId, "", reply);
}

}  // namespace

void AddQuests(Endpoints& endpoints) {
    endpoints.Add<GetQuestResponse>("GetQuest", [](Call& call, auto& reply) { reply.Quests = call.Content.Quests; });
    endpoints.Add("GetPlayerQuestStatus", GetStatus);
    endpoints.Add("ClaimQuest", ClaimQuest);
    endpoints.Add("ClaimAllQuest", ClaimAllQuest);
    endpoints.Add("CollectQuest", CollectQuest);
    endpoints.Add("GetMilestone", GetMilestones);
    endpoints.Add("ClaimMilestone", ClaimMilestone);
    endpoints.Add("ClaimAllMilestone", ClaimAllMilestone);
}

}  // namespace Server

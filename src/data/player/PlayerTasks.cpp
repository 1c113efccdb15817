#include "data/errands/ErrandDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/quests/QuestDataManager.h"
#include "data/requests/QuestRequests.h"
#include "foundation/RecordRules.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/Attachments.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// ---- Errands

void PlayerDataManager::StartErrand(const std::string& errandId, const Ids& rosterIds,
    Answer<StartErrandResponse> done) {
    _errandRequests->StartErrand({PlayerId(), errandId, rosterIds},
        After<StartErrandResponse>([this](const auto& reply) {
        if (reply.ErrandPerformed) _player->Errand.Errands.push_back(reply.ErrandPerformed);
    }, std::move(done), "Start Errand"));
}

void PlayerDataManager::SpeedupErrand(const std::string& errandId, Answer<SpeedupErrandResponse> done) {
    _errandRequests->Speedup({PlayerId(), errandId}, After<SpeedupErrandResponse>([this, errandId](const auto& reply) {
        UpdatePlayerRewardData(PaymentOf(reply));
        OnErrandComplete(errandId);
        for (const auto& errand : _player->Errand.Errands)
            if (errand->ErrandId == errandId) errand->SpeedUpAt = _clock->UtcNow();
    }, std::move(done), "Speed Up Errand"));
}

template <class F>
void PlayerDataManager::TakeErrandReward(const ClaimErrandResponse& reply, F isClaimed) {
    for (const auto& reward : RewardsOf(reply)) {
        if (auto currency = dynamic_cast<const CurrencyRewardItem*>(reward.get())) {
            AddCurrencies(currency->Type, currency->Amount);
            _analytics->TrackEconomyEarnedFrom_Errand(currency->Type, currency->Amount);
        } else if (auto item = dynamic_cast<const GameItemRewardItem*>(reward.get())) {
            AddItems(item->ItemId, item->Amount);
            _analytics->TrackItemEarnedFrom_Errand(item->ItemId, item->Amount);
        }
    }
    for (const auto& errand : _player->Errand.Errands)
        if (isClaimed(*errand)) errand->Claimed = true;
    ++_player->Errand.ErrandCompleted;
    if (reply.IsLevelUp) ++_player->Errand.Level;
}

void PlayerDataManager::ClaimErrand(const std::string& errandId, Answer<ClaimErrandResponse> done) {
    _errandRequests->Claim({PlayerId(), errandId}, After<ClaimErrandResponse>([this, errandId](const auto& reply) {
        TakeErrandReward(reply, [&](const auto& one) { return one.ErrandId == errandId; });
    }, std::move(done), "Claim Errand"));
}

void PlayerDataManager::ClaimAllErrand(Answer<ClaimErrandResponse> done) {
    _errandRequests->ClaimAll({PlayerId()}, After<ClaimErrandResponse>([this](const auto& reply) {
        if (!reply.template Get<RewardsAttachment>()) return;
        TakeErrandReward(reply,
            [now = _clock->UtcNow()](const auto& one) { return one.Complete && !IsExpired(GetExpireTime(one), now); });
    }, std::move(done), "Claim Errand"));
}

void PlayerDataManager::ResetErrand(Answer<ResetErrandResponse> done) {
    _errandRequests->Reset({PlayerId()}, After<ResetErrandResponse>([this](const auto& reply) {
        ++_player->Errand.ResetTimes;
        UpdatePlayerRewardData(PaymentOf(reply));
        _errands->ReplaceUnstarted(reply.Errands);
    }, std::move(done), "Reset Errand"));
}

void PlayerDataManager::OnErrandComplete(std::string_view errandId) {
    for (const auto& errand : _player->Errand.Errands)
        if (errand->ErrandId == errandId) errand->Complete = true;
}

PlayerDataManager::Ids PlayerDataManager::GetRosterOnErrands() const {
    Ids away;
    for (const auto& errand : _player->Errand.Errands)
        if (!errand->Claimed && !IsExpired(GetExpireTime(*errand), _clock->UtcNow()))
            away.insert(away.end(), errand->RosterIds.begin(), errand->RosterIds.end());
    return away;
}

// ---- Quests

static std::string KeyOf(const std::string& questId, const std::string& questItemId) {
    return questId + "." + questItemId;
}

void PlayerDataManager::TakeQuest(const ClaimQuestResponse& reply, const std::string& questId) {
    ++_questClaims;
    auto& points = _player->Quest.Points;
    auto found = std::ranges::find(points, questId, &PlayerQuestPoint::QuestId);
    if (found != points.end()) found->Point += reply.Point;
    if (reply.PlayerQuest) _player->Quest = *reply.PlayerQuest;
}

void PlayerDataManager::ClaimQuestPoint(const std::string& questId, const std::string& questItemId,
    Answer<ClaimQuestResponse> done) {
    std::string key = KeyOf(questId, questItemId);
    if (!_claimedQuestPoints.insert(key).second) return;
    _questRequests->Claim({PlayerId(), questId, questItemId},
        {this, [this, questId, key, done](std::shared_ptr<ClaimQuestResponse> reply) {
        if (reply->IsSuccess)
            TakeQuest(*reply, questId);
        else
            _claimedQuestPoints.erase(key);
        done(reply);
    }});
}

void PlayerDataManager::ClaimAllQuestPoint(const std::string& questId, Answer<ClaimQuestResponse> done) {
    _questRequests->ClaimAll({PlayerId(), questId},
        After<ClaimQuestResponse>([this, questId](const auto& reply) { TakeQuest(reply, questId); }, std::move(done)));
}

void PlayerDataManager::CollectQuestReward(const std::string& questId, int point, Answer<CollectQuestResponse> done) {
    if (std::exchange(_isClaimingQuestReward, true)) return;
    _questRequests->Collect({PlayerId(), questId, point},
        {this, [this, questId, point, done](std::shared_ptr<CollectQuestResponse> reply) {
        _isClaimingQuestReward = false;
        if (reply->IsSuccess) {
            ++_questClaims;
            if (!RewardsOf(*reply).empty()) AddRewards(RewardsOf(*reply));
            // One chest takes those below it along.
            if (const QuestDataModel* quest = _quests->GetQuest(questId))
                for (const QuestReward& chest : quest->Rewards)
                    if (chest.Point <= point && !IsCollected(questId, chest.Point))
                        _player->Quest.RewardsCollected.push_back({questId, chest.Point});
        }
        done(reply);
    }});
}

Answer<ClaimMilestoneResponse> PlayerDataManager::AfterMilestone(Answer<ClaimMilestoneResponse> done) {
    return {this, [this, done](std::shared_ptr<ClaimMilestoneResponse> reply) {
        _isClaimingMilestoneReward = false;
        if (reply->IsSuccess && !RewardsOf(*reply).empty()) AddRewards(RewardsOf(*reply));
        done(reply);
    }};
}

void PlayerDataManager::ClaimMilestoneReward(const std::string& milestoneItemId, Answer<ClaimMilestoneResponse> done) {
    if (std::exchange(_isClaimingMilestoneReward, true)) return;
    _questRequests->ClaimMilestone({PlayerId(), milestoneItemId}, AfterMilestone(std::move(done)));
}

void PlayerDataManager::ClaimAllMilestoneReward(Answer<ClaimMilestoneResponse> done) {
    if (std::exchange(_isClaimingMilestoneReward, true)) return;
    _questRequests->ClaimAllMilestone({PlayerId()}, AfterMilestone(std::move(done)));
}

void PlayerDataManager::UpdateQuestStatus(Answer<GetPlayerQuestStatusResponse> done, bool isForBadges) {
    _questStatusCallers.push_back(std::move(done));
    auto& ask = isForBadges ? _questRequests->PeekStatus : _questRequests->GetStatus;
    if (ask.IsRequesting() || (isForBadges && _questRequests->GetStatus.IsRequesting()))
        return;  // one answer is for all
    ask({PlayerId()}, After<GetPlayerQuestStatusResponse>([this, claims = _questClaims](const auto& reply) {
        if (!reply.PlayerQuest || claims != _questClaims) return;  // what was claimed meanwhile isn't in it
        _player->Quest = *reply.PlayerQuest;
        // A new day has made these open again.
        for (const auto& task : _player->Quest.Quests)
            if (!task->IsClaimed) _claimedQuestPoints.erase(KeyOf(task->QuestId, task->QuestItemId));
    }, {this, [this](std::shared_ptr<GetPlayerQuestStatusResponse> reply) {
        for (const auto& caller : std::exchange(_questStatusCallers, {})) caller(reply);
    }}));
}

std::shared_ptr<QuestPerformed> PlayerDataManager::FindQuestPerformed(std::string_view questId,
    std::string_view questItemId) const {
    for (const auto& task : _player->Quest.Quests)
        if (task->QuestId == questId && task->QuestItemId == questItemId) return task;
    return nullptr;
}

int PlayerDataManager::GetQuestPoint(std::string_view questId) const {
    for (const PlayerQuestPoint& points : _player->Quest.Points)
        if (points.QuestId == questId) return points.Point;
    return 0;
}

bool PlayerDataManager::CouldClaimQuestItem(const QuestDataModel& quest, const QuestItem& item) const {
    return std::ranges::any_of(_player->Quest.Quests, [&](const auto& task) {
        return !task->IsClaimed && task->QuestId == quest.QuestId && task->QuestItemId == item.QuestItemId &&
               task->Achieved >= item.Amount;
    });
}

bool PlayerDataManager::CouldClaimReward(const QuestDataModel& quest, int point) const {
    return !IsCollected(quest.QuestId, point) &&
           std::ranges::any_of(_player->Quest.Points, [&](const PlayerQuestPoint& points) {
        return points.QuestId == quest.QuestId && points.Point >= point;
    });
}

bool PlayerDataManager::IsQuestItemClaimed(const QuestDataModel& quest, const QuestItem& item) const {
    return std::ranges::any_of(_player->Quest.Quests, [&](const auto& task) {
        return task->IsClaimed && task->QuestId == quest.QuestId && task->QuestItemId == item.QuestItemId;
    });
}

bool PlayerDataManager::IsCollected(std::string_view questId, int point) const {
    return std::ranges::any_of(_player->Quest.RewardsCollected,
        [&](const RewardCollected& chest) { return chest.QuestId == questId && chest.Point == point; });
}

}  // namespace ZVK

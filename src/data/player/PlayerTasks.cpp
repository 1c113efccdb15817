#include "data/player/PlayerTasks.h"

#include "data/errands/ErrandDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/quests/QuestDataManager.h"
#include "data/requests/Ask.h"
#include "data/requests/QuestRequests.h"
#include "foundation/GameClock.h"
#include "foundation/RecordRules.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "records/Attachments.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

void PlayerTasks::Forget() { _claimedQuestPoints.clear(); }

// ---- Errands

void PlayerTasks::StartErrand(const std::string& errandId, const Ids& rosterIds, Answer<StartErrandResponse> done) {
    Ask(
        this, _errandRequests->StartErrand, {_player->PlayerId(), errandId, rosterIds},
        [this](const auto& reply) {
            if (reply.ErrandPerformed) _player->Player().Errand.Errands.push_back(reply.ErrandPerformed);
        },
        std::move(done), "Start Errand");
}

void PlayerTasks::SpeedupErrand(const std::string& errandId, Answer<SpeedupErrandResponse> done) {
    Ask(
        this, _errandRequests->Speedup, {_player->PlayerId(), errandId},
        [this, errandId](const auto& reply) {
            _player->UpdatePlayerRewardData(PaymentOf(reply));
            OnErrandComplete(errandId);
            for (const auto& errand : _player->Player().Errand.Errands)
                if (errand->ErrandId == errandId) errand->SpeedUpAt = _clock->UtcNow();
        },
        std::move(done), "Speed Up Errand");
}

template <class F>
void PlayerTasks::TakeErrandReward(const ClaimErrandResponse& reply, F isClaimed) {
    for (const auto& reward : RewardsOf(reply)) {
        if (auto currency = dynamic_cast<const CurrencyRewardItem*>(reward.get())) {
            _player->AddCurrencies(currency->Type, currency->Amount);
            _analytics->TrackEconomyEarnedFrom_Errand(currency->Type, currency->Amount);
        } else if (auto item = dynamic_cast<const GameItemRewardItem*>(reward.get())) {
            _player->AddItems(item->ItemId, item->Amount);
            _analytics->TrackItemEarnedFrom_Errand(item->ItemId, item->Amount);
        }
    }
    for (const auto& errand : _player->Player().Errand.Errands)
        if (isClaimed(*errand)) errand->Claimed = true;
    ++_player->Player().Errand.ErrandCompleted;
    if (reply.IsLevelUp) ++_player->Player().Errand.Level;
}

void PlayerTasks::ClaimErrand(const std::string& errandId, Answer<ClaimErrandResponse> done) {
    Ask(
        this, _errandRequests->Claim, {_player->PlayerId(), errandId},
        [this, errandId](
            const auto& reply) { TakeErrandReward(reply, [&](const auto& one) { return one.ErrandId == errandId; }); },
        std::move(done), "Claim Errand");
}

void PlayerTasks::ClaimAllErrand(Answer<ClaimErrandResponse> done) {
    Ids claimed;
    for (const auto& errand : _player->Player().Errand.Errands)
        if (errand->Complete && !errand->Claimed && !IsExpired(*errand, _clock->UtcNow()))
            claimed.push_back(errand->ErrandId);
    Ask(
        this, _errandRequests->ClaimAll, {_player->PlayerId()},
        [this, claimed](const auto& reply) {
            if (!reply.template Get<RewardsAttachment>()) return;
            TakeErrandReward(reply, [&](const auto& one) { return std::ranges::count(claimed, one.ErrandId) > 0; });
            // Only the server knows whether it has paid for those who came back while the call was on its way.
            if (IsAnyErrandOver()) _player->ReloadPlayerData();
        },
        std::move(done), "Claim Errand");
}

// Also those that the server may have found over a moment ago, though they aren't yet by our clock.
bool PlayerTasks::IsAnyErrandOver() const {
    DateTime now = _clock->UtcNow() + TimeSpan::FromSeconds(1);
    return std::ranges::any_of(_player->Player().Errand.Errands, [now](const auto& errand) {
        return !errand->Claimed && GetEndTime(*errand) <= now && !IsExpired(*errand, now);
    });
}

void PlayerTasks::ResetErrand(Answer<ResetErrandResponse> done) {
    Ask(
        this, _errandRequests->Reset, {_player->PlayerId()},
        [this](const auto& reply) {
            ++_player->Player().Errand.ResetTimes;
            _player->UpdatePlayerRewardData(PaymentOf(reply));
            _errands->ReplaceUnstarted(reply.Errands);
        },
        std::move(done), "Reset Errand");
}

void PlayerTasks::OnErrandComplete(std::string_view errandId) {
    for (const auto& errand : _player->Player().Errand.Errands)
        if (errand->ErrandId == errandId) errand->Complete = true;
}

PlayerTasks::Ids PlayerTasks::GetRosterOnErrands() const {
    Ids away;
    for (const auto& errand : _player->Player().Errand.Errands)
        if (!errand->Claimed && !IsExpired(*errand, _clock->UtcNow()))
            away.insert(away.end(), errand->RosterIds.begin(), errand->RosterIds.end());
    return away;
}

// ---- Quests

static std::string KeyOf(const std::string& questId, const std::string& questItemId) {
    return questId + "." + questItemId;
}

void PlayerTasks::TakeQuest(const ClaimQuestResponse& reply, const std::string& questId) {
    ++_questClaims;
    auto& points = _player->Player().Quest.Points;
    auto found = std::ranges::find(points, questId, &PlayerQuestPoint::QuestId);
    if (found != points.end()) found->Point += reply.Point;
    if (reply.PlayerQuest) _player->Player().Quest = *reply.PlayerQuest;
}

void PlayerTasks::ClaimQuestPoint(
    const std::string& questId, const std::string& questItemId, Answer<ClaimQuestResponse> done) {
    std::string key = KeyOf(questId, questItemId);
    if (_questRequests->Claim.IsRequesting()) return;  // what isn't sent must not count as claimed
    if (!_claimedQuestPoints.insert(key).second) return;
    _questRequests->Claim({_player->PlayerId(), questId, questItemId},
        On([this, questId, key, done](std::shared_ptr<ClaimQuestResponse> reply) {
            if (reply->IsSuccess)
                TakeQuest(*reply, questId);
            else
                _claimedQuestPoints.erase(key);
            done(reply);
        }));
}

void PlayerTasks::ClaimAllQuestPoint(const std::string& questId, Answer<ClaimQuestResponse> done) {
    Ask(
        this, _questRequests->ClaimAll, {_player->PlayerId(), questId},
        [this, questId](const auto& reply) { TakeQuest(reply, questId); }, std::move(done));
}

void PlayerTasks::CollectQuestReward(const std::string& questId, int point, Answer<CollectQuestResponse> done) {
    if (std::exchange(_isClaimingQuestReward, true)) return;
    _questRequests->Collect({_player->PlayerId(), questId, point},
        On([this, questId, point, done](std::shared_ptr<CollectQuestResponse> reply) {
            _isClaimingQuestReward = false;
            if (reply->IsSuccess) {
                ++_questClaims;
                if (!RewardsOf(*reply).empty()) _player->AddRewards(RewardsOf(*reply));
                // One chest takes those below it along.
                if (const QuestDataModel* quest = _quests->GetQuest(questId))
                    for (const QuestReward& chest : quest->Rewards)
                        if (chest.Point <= point && !IsCollected(questId, chest.Point))
                            _player->Player().Quest.RewardsCollected.push_back({questId, chest.Point});
            }
            done(reply);
        }));
}

Answer<ClaimMilestoneResponse> PlayerTasks::AfterMilestone(Answer<ClaimMilestoneResponse> done) {
    return On([this, done](std::shared_ptr<ClaimMilestoneResponse> reply) {
        _isClaimingMilestoneReward = false;
        if (reply->IsSuccess && !RewardsOf(*reply).empty()) _player->AddRewards(RewardsOf(*reply));
        done(reply);
    });
}

void PlayerTasks::ClaimMilestoneReward(const std::string& milestoneItemId, Answer<ClaimMilestoneResponse> done) {
    if (std::exchange(_isClaimingMilestoneReward, true)) return;
    _questRequests->ClaimMilestone({_player->PlayerId(), milestoneItemId}, AfterMilestone(std::move(done)));
}

void PlayerTasks::ClaimAllMilestoneReward(Answer<ClaimMilestoneResponse> done) {
    if (std::exchange(_isClaimingMilestoneReward, true)) return;
    _questRequests->ClaimAllMilestone({_player->PlayerId()}, AfterMilestone(std::move(done)));
}

void PlayerTasks::UpdateQuestStatus(Answer<GetPlayerQuestStatusResponse> done, Loading how) {
    bool isForBadges = how == Loading::Quiet;
    _questStatusCallers.push_back(std::move(done));
    auto& status = _questRequests->GetStatus.As(how);
    if (status.IsRequesting() || (isForBadges && _questRequests->GetStatus.IsRequesting()))
        return;  // one answer is for all
    Ask(
        this, status, {_player->PlayerId()},
        [this, isForBadges, claims = _questClaims](const auto& reply) {
            // What was claimed meanwhile isn't in it; for badges it was then asked again.
            if (!reply.PlayerQuest || (!isForBadges && claims != _questClaims)) return;
            _player->Player().Quest = *reply.PlayerQuest;
            // A new day has made these open again.
            for (const auto& task : _player->Player().Quest.Quests)
                if (!task->IsClaimed) _claimedQuestPoints.erase(KeyOf(task->QuestId, task->QuestItemId));
        },
        On([this](std::shared_ptr<GetPlayerQuestStatusResponse> reply) {
            for (const auto& caller : std::exchange(_questStatusCallers, {})) caller(reply);
        }));
}

std::shared_ptr<QuestPerformed> PlayerTasks::FindQuestPerformed(
    std::string_view questId, std::string_view questItemId) const {
    for (const auto& task : _player->Player().Quest.Quests)
        if (task->QuestId == questId && task->QuestItemId == questItemId) return task;
    return nullptr;
}

int PlayerTasks::GetQuestPoint(std::string_view questId) const {
    for (const PlayerQuestPoint& points : _player->Player().Quest.Points)
        if (points.QuestId == questId) return points.Point;
    return 0;
}

bool PlayerTasks::CouldClaimQuestItem(const QuestDataModel& quest, const QuestItem& item) const {
    auto task = FindQuestPerformed(quest.QuestId, item.QuestItemId);
    return task && !task->IsClaimed && task->Achieved >= item.Amount;
}

bool PlayerTasks::CouldClaimReward(const QuestDataModel& quest, int point) const {
    return !IsCollected(quest.QuestId, point) && GetQuestPoint(quest.QuestId) >= point;
}

bool PlayerTasks::IsQuestItemClaimed(const QuestDataModel& quest, const QuestItem& item) const {
    auto task = FindQuestPerformed(quest.QuestId, item.QuestItemId);
    return task && task->IsClaimed;
}

bool PlayerTasks::IsCollected(std::string_view questId, int point) const {
    return std::ranges::any_of(_player->Player().Quest.RewardsCollected,
        [&](const RewardCollected& chest) { return chest.QuestId == questId && chest.Point == point; });
}

}  // namespace ZVK

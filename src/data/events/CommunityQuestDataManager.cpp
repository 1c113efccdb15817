#include "data/events/CommunityQuestDataManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/requests/QuestRequests.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "foundation/Checklist.h"
#include "foundation/GameClock.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"
#include "records/Attachments.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

void CommunityQuestDataManager::Initialize() {
    _signalManager->CreateChecklist()
        .Add<MasterDataVersionCheckedSignal>(Retroactive)
        .Add<PlayerDataLoadedSignal>(Retroactive)
        .SetHandler(this, &CommunityQuestDataManager::LoadQuestData);
    auto reload = [this] {
        if (_signalManager->IsInHistory<MasterDataVersionCheckedSignal>()) LoadQuestData();
    };
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, reload);  // for another player
    _signalManager->Subscribe<PlayerDataReloadedSignal>(this, reload);
}

void CommunityQuestDataManager::LoadQuestData() {
    _requestManager->Get({_player->PlayerId()}, On([this](std::shared_ptr<GetCommunityQuestResponse> reply) {
        if (reply->IsSuccess) _quests = reply->ActiveQuests;
    }));
}

const CommunityQuestEvent* CommunityQuestDataManager::TryGetEventQuest(const EventDataModel& event) const {
    auto found = std::ranges::find(_quests, event.EventId, [](const auto& quest) { return quest->EventId; });
    return found == _quests.end() ? nullptr : found->get();
}

void CommunityQuestDataManager::GetQuestResult(
    const Quest& quest, Callback<std::shared_ptr<CommunityQuestResult>> onSuccess, Callback<> onFailed) {
    _requestManager->GetResult({_player->PlayerId(), quest.CommunityQuestId, quest.EventId},
        On([this, onSuccess, onFailed](std::shared_ptr<GetCommunityQuestResultResponse> reply) {
            if (reply->IsSuccess) return onSuccess(reply->Result);
            TellRefusal(*_signalManager, *reply, "popup.quest_get_failed");
            onFailed();
        }));
}

// ---- Claims

void CommunityQuestDataManager::ClaimQuest(
    const Quest& quest, const CommunityQuestItem& item, Callback<> onSuccess, Callback<> onFailed) {
    _requestManager->Claim({_player->PlayerId(), quest.CommunityQuestId, quest.EventId, item.ItemId},
        AfterClaim(quest, std::move(onSuccess), std::move(onFailed)));
}

void CommunityQuestDataManager::ClaimAllQuest(const Quest& quest, Callback<> onSuccess, Callback<> onFailed) {
    _requestManager->ClaimAll({_player->PlayerId(), quest.CommunityQuestId, quest.EventId},
        AfterClaim(quest, std::move(onSuccess), std::move(onFailed)));
}

Callback<std::shared_ptr<ClaimCommnuityQuestRewardsResponse>> CommunityQuestDataManager::AfterClaim(
    const Quest& quest, Callback<> onSuccess, Callback<> onFailed) {
    return {
        this, [this, key = GetClaimRecordPrefsId(quest), onSuccess, onFailed](std::shared_ptr<ClaimResponse> reply) {
            if (!reply->IsSuccess) {
                Log::Warning(
                    "Claim Quest reward in Community Quest failed : {} (Code {})", reply->ErrorDesc, reply->ErrorCode);
                TellRefusal(*_signalManager, *reply, "popup.not_done");
                return onFailed();
            }
            if (auto gains = reply->Get<RewardsAttachment>(); gains && !gains->Rewards.Rewards.empty()) {
                _player->AddRewards(gains->Rewards.Rewards);
                _signalManager->Fire(DisplayRewardPopupSignal(gains->Rewards.Rewards));
            }
            if (reply->PlayerCommunityQuest) SaveClaimRecords(key, reply->PlayerCommunityQuest->Claims);
            onSuccess();
        }};
}

std::string CommunityQuestDataManager::GetClaimRecordPrefsId(const Quest& quest) const {
    return Format("COMMUNITY_QUEST_{0}_{1}_{2}", quest.CommunityQuestId, quest.EventId, _player->PlayerId());
}

void CommunityQuestDataManager::SaveClaimRecords(
    const std::string& key, const std::vector<PlayerCommunityClaimData>& claims) {
    if (claims.empty()) return;
    CommunityQuestClaimRecordCollectionModel records;
    for (const auto& claim : claims) records.ClaimRecords.push_back({claim.ItemId, claim.LastClaim});
    _settings->SetText(key, WriteJson(records));
}

std::vector<CommunityQuestClaimRecordModel> CommunityQuestDataManager::GetClaimRecords(const Quest& quest) const {
    std::string text = _settings->GetText(GetClaimRecordPrefsId(quest));
    auto records = text.empty() ? nullptr : ReadJson<CommunityQuestClaimRecordCollectionModel>(text);
    return records ? records->ClaimRecords : std::vector<CommunityQuestClaimRecordModel>();
}

// ---- What follows from them

bool CommunityQuestDataManager::HasFinishQuest(const Quest& quest) const {
    if (!quest.CommunityQuest) return true;
    auto records = GetClaimRecords(quest);
    return std::ranges::all_of(quest.CommunityQuest->Items, [&](const auto& item) {
        auto record = std::ranges::find(records, item->ItemId, &CommunityQuestClaimRecordModel::ItemId);
        int32_t claimed = record == records.end() ? 0 : record->LastClaimPoint;
        return std::ranges::all_of(
            item->Rewards, [&](const QuestReward& milestone) { return milestone.Point <= claimed; });
    });
}

CommunityQuestMilestoneState CommunityQuestDataManager::GetMilestoneState(const QuestReward& milestone,
    const CommunityQuestResultItem& result, const CommunityQuestClaimRecordModel* record) {
    using enum CommunityQuestMilestoneState;
    if ((record ? record->LastClaimPoint : 0) >= milestone.Point) return Claimed;
    return result.Point >= milestone.Point ? ClaimReady : Incomplete;
}

DateTime CommunityQuestDataManager::GetRefreshTime(const Quest& quest) {
    std::string key = Format("COMMUNITY_QUEST_{0}_REFRESH", quest.CommunityQuestId);
    auto stored = _localSettings->LoadUtcDate(key);
    DateTime now = _clock->UtcNow();
    DateTime hour = now - TimeSpan{now.Ticks % TimeSpan::FromHours(1).Ticks};
    DateTime next = hour + TimeSpan::FromHours(1);
    if (stored && hour < *stored && *stored <= next) return *stored;  // later ones are from a wrong clock
    _localSettings->SaveDate(key, next);
    return next;
}

}  // namespace ZVK

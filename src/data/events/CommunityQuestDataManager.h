#pragma once

#include "foundation/SignalManager.h"
#include "records/Events.h"
#include "records/QuestMessages.h"

namespace Engine {
class Settings;
}  // namespace Engine

namespace ZVK {

class GameClock;
class LocalSettingsUtility;
class PlayerDataManager;
struct CommunityQuestRequestManager;
using namespace HttpRequest;

// How far the player has claimed the rewards of one goal, as this device remembers it.
struct CommunityQuestClaimRecordModel {
    std::string ItemId;
    int32_t LastClaimPoint = 0;
    RECORD(CommunityQuestClaimRecordModel, ItemId, LastClaimPoint)
};
struct CommunityQuestClaimRecordCollectionModel {
    std::vector<CommunityQuestClaimRecordModel> ClaimRecords;
    RECORD(CommunityQuestClaimRecordCollectionModel, ClaimRecords)
};

enum class CommunityQuestMilestoneState { Incomplete, ClaimReady, Claimed };
ENUM_NAMES(CommunityQuestMilestoneState, Incomplete, ClaimReady, Claimed)

// The quests that all players of an event fill together. The server counts the points; which rewards were claimed is
// also kept here, so that a finished quest is known at once.
class CommunityQuestDataManager : public Service, public IInitializable {
public:
    using Quest = Shared::CommunityQuestEvent;

    void Initialize() override;
    void LoadQuestData();

    // Null when the event has none.
    const Quest* TryGetEventQuest(const Shared::EventDataModel& event) const;
    void GetQuestResult(const Quest& quest, Callback<std::shared_ptr<Shared::CommunityQuestResult>> onSuccess,
        Callback<> onFailed = {});
    // Rewards are added and shown before the caller hears of them.
    void ClaimQuest(const Quest& quest, const Shared::CommunityQuestItem& item, Callback<> onSuccess = {},
        Callback<> onFailed = {});
    void ClaimAllQuest(const Quest& quest, Callback<> onSuccess = {}, Callback<> onFailed = {});

    bool HasFinishQuest(const Quest& quest) const;  // every reward is claimed
    std::vector<CommunityQuestClaimRecordModel> GetClaimRecords(const Quest& quest) const;
    // `result` and `record` are those of the milestone's goal; there may be no record.
    static CommunityQuestMilestoneState GetMilestoneState(const Shared::QuestReward& milestone,
        const Shared::CommunityQuestResultItem& result, const CommunityQuestClaimRecordModel* record);
    // When the points should be asked for again: at the next whole hour.
    DateTime GetRefreshTime(const Quest& quest);

private:
    using ClaimResponse = ClaimCommnuityQuestRewardsResponse;

    Callback<std::shared_ptr<ClaimResponse>> AfterClaim(const Quest& quest, Callback<> onSuccess, Callback<> onFailed);
    std::string GetClaimRecordPrefsId(const Quest& quest) const;
    void SaveClaimRecords(const std::string& key, const std::vector<Shared::PlayerCommunityClaimData>& claims);

    Inject<CommunityQuestRequestManager> _requestManager;
    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<Settings> _settings;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<GameClock> _clock;
    std::vector<std::shared_ptr<Quest>> _quests;
};

}  // namespace ZVK

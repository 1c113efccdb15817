#pragma once

#include "data/requests/Endpoint.h"
#include "records/QuestMessages.h"

#include <set>

namespace ZVK {

class AnalyticDataManager;
class ErrandDataManager;
class GameClock;
struct ErrandRequestManager;
class PlayerDataManager;
class QuestDataManager;
struct QuestRequestManager;

// The player's errands and quests.
class PlayerTasks : public Service {
public:
    using Ids = std::vector<std::string>;

    void Forget();  // another player's claims

    void StartErrand(const std::string& errandId, const Ids& rosterIds, Answer<StartErrandResponse> done);
    void SpeedupErrand(const std::string& errandId, Answer<SpeedupErrandResponse> done);
    void ClaimErrand(const std::string& errandId, Answer<ClaimErrandResponse> done);
    void ClaimAllErrand(Answer<ClaimErrandResponse> done);
    void ResetErrand(Answer<ResetErrandResponse> done);
    void OnErrandComplete(std::string_view errandId);
    Ids GetRosterOnErrands() const;  // the heroes that are away

    // What is being claimed already isn't claimed again, and its caller never hears of it.
    void ClaimQuestPoint(const std::string& questId, const std::string& questItemId, Answer<ClaimQuestResponse> done);
    void ClaimAllQuestPoint(const std::string& questId, Answer<ClaimQuestResponse> done);
    void CollectQuestReward(const std::string& questId, int point, Answer<CollectQuestResponse> done);
    void ClaimMilestoneReward(const std::string& milestoneItemId, Answer<ClaimMilestoneResponse> done);
    void ClaimAllMilestoneReward(Answer<ClaimMilestoneResponse> done);
    void UpdateQuestStatus(Answer<GetPlayerQuestStatusResponse> done, Loading how = Loading::Awaited);

    std::shared_ptr<Shared::QuestPerformed> FindQuestPerformed(
        std::string_view questId, std::string_view questItemId) const;
    int GetQuestPoint(std::string_view questId) const;
    bool CouldClaimQuestItem(const Shared::QuestDataModel& quest, const Shared::QuestItem& item) const;
    bool CouldClaimReward(const Shared::QuestDataModel& quest, int point) const;
    bool IsQuestItemClaimed(const Shared::QuestDataModel& quest, const Shared::QuestItem& item) const;
    bool IsCollected(std::string_view questId, int point) const;

private:
    bool IsAnyErrandOver() const;  // and not claimed
    template <class F>
    void TakeErrandReward(const ClaimErrandResponse& reply, F isClaimed);
    void TakeQuest(const ClaimQuestResponse& reply, const std::string& questId);
    Answer<ClaimMilestoneResponse> AfterMilestone(Answer<ClaimMilestoneResponse> done);

    Inject<PlayerDataManager> _player;
    Inject<ErrandRequestManager> _errandRequests;
    Inject<QuestRequestManager> _questRequests;
    Inject<ErrandDataManager> _errands;
    Inject<QuestDataManager> _quests;
    Inject<AnalyticDataManager> _analytics;
    Inject<GameClock> _clock;

    std::set<std::string> _claimedQuestPoints;
    int _questClaims = 0;
    std::vector<Answer<GetPlayerQuestStatusResponse>> _questStatusCallers;
    bool _isClaimingQuestReward = false, _isClaimingMilestoneReward = false;
};

}  // namespace ZVK

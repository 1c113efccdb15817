#pragma once

#include "engine/Event.h"
#include "engine/widgets/Rows.h"
#include "foundation/SignalManager.h"
#include "quests/board/QuestRules.h"

namespace ZVK {

class AnalyticDataManager;
class IAudioManager;
class MilestoneView;
class PlayerDataManager;
class PlayerTasks;
struct QuestRequestManager;

namespace HttpRequest {
struct ClaimMilestoneResponse;
}

// The campaign's milestones, on a tab of the quest screen. Those that are reached can be claimed one by one, or
// together.
class MilestoneList : public Component {
    COMPONENT(MilestoneList, Component)
public:
    void Load(bool isAwaited = true);         // otherwise the player hears of no trouble
    void Keep(const Milestones& milestones);  // without showing them
    Milestones Reached() const;               // and not claimed
    void ClaimAll();
    Event<> Changed;  // and with them, what there is to claim

protected:
    void OnEnable() override { _isClaiming = false; }  // the answer to an earlier claim may never come

private:
    using Reply = std::shared_ptr<HttpRequest::ClaimMilestoneResponse>;
    void Show(const Milestones& milestones);
    void Claim(const Milestones& claimed, bool areAll);
    void EndClaim();

    Rows<MilestoneView> _rows;
    Ref<SceneObject> _emptyNotice;  // once all are claimed

    Inject<PlayerDataManager> _player;
    Inject<PlayerTasks> _playerTasks;
    Inject<QuestRequestManager> _requests;
    Inject<AnalyticDataManager> _analytics;
    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;

    Milestones _milestones;  // as they are listed
    bool _isClaiming = false, _isRefusalUntold = false;
    Callback<> _closeRewards;  // which are shown until the server has answered
};

}  // namespace ZVK

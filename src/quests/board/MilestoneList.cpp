#include "quests/board/MilestoneList.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerTasks.h"
#include "data/requests/QuestRequests.h"
#include "engine/widgets/Button.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "quests/board/QuestSignals.h"
#include "quests/board/QuestViews.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(MilestoneList, FIELDS(_rows, _emptyNotice), EVENTS())

void MilestoneList::Load(bool isAwaited) {
    auto& request = isAwaited ? _requests->GetMilestone : _requests->GetMilestone.Quietly;
    request({_player->PlayerId()}, On([this, isAwaited](std::shared_ptr<GetMilestoneResponse> reply) {
        if (reply->IsSuccess && reply->Milestone) return Show(reply->Milestone->Milestones);
        if (isAwaited) TellRefusal(*_signalManager, *reply, "popup.milestone_get_failed");
    }));
}

void MilestoneList::Keep(const Milestones& milestones) { _milestones = InOrder(milestones); }

void MilestoneList::Show(const Milestones& milestones) {
    Keep(milestones);
    Milestones open;
    std::ranges::copy_if(_milestones, std::back_inserter(open), [](const auto& one) { return !one->IsClaimed; });
    _rows.Show(open.size(), [&](MilestoneView& row, size_t place) {
        row.SetView(*open[place]);
        row.ClaimButton().Clicked.Set(On([this, one = open[place]] { Claim({one}, false); }));
    });
    _emptyNotice->SetActive(open.empty());
    Changed();
}

// ---- Claims

Milestones MilestoneList::Reached() const {
    Milestones reached;
    std::ranges::copy_if(_milestones, std::back_inserter(reached), [](const auto& one) { return CanBeClaimed(*one); });
    return reached;
}

void MilestoneList::ClaimAll() { Claim(Reached(), true); }

void MilestoneList::Claim(const Milestones& claimed, bool areAll) {
    if (claimed.empty() || std::exchange(_isClaiming, true)) return;
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    _signalManager->Fire(DisplayRewardPopupSignal::BeforeClaim(RewardsOf(claimed), {}, On([this](Callback<> close) {
        _closeRewards = std::move(close);
        EndClaim();
    })));

    auto only = areAll ? nullptr : claimed.front();
    Callback<Reply> done = On([this, only, claimed](Reply reply) {
        _isClaiming = false;
        _isRefusalUntold = !reply->IsSuccess && !HasPopupOfItsOwn(*reply);
        EndClaim();
        Load(false);
        if (!reply->IsSuccess) return;
        for (const auto& milestone : claimed) milestone->IsClaimed = true;
        Show(_milestones);  // the server's next list takes a moment
        if (!only) return;
        std::string id = only->Description;
        std::ranges::replace(id, ' ', '_');
        _analytics->TrackMilestoneQuest(id);
        TrackRewardAnalytic<QuestMilestoneRewardAnalyticSignal>(*_signalManager, only->Reward.Rewards);
    });
    if (only)
        _playerTasks->ClaimMilestoneReward(only->MilestoneItemId, done);
    else
        _playerTasks->ClaimAllMilestoneReward(done);
}

// The rewards stay on the screen until the player has seen them and the server has answered.
void MilestoneList::EndClaim() {
    if (_isClaiming || !_closeRewards) return;
    if (_isRefusalUntold) _signalManager->Fire(ShowPopupSignal("popup.milestone_claim_reward_failed"));
    _closeRewards.RunOnce();
}

}  // namespace ZVK

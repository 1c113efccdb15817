#include "quests/community/CommunityQuestViews.h"

#include "data/events/CommunityQuestDataManager.h"
#include "engine/SceneObject.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "views/InventoryItemView.h"

#include <algorithm>

namespace ZVK {

using MilestoneState = CommunityQuestMilestoneState;

DEFINE_COMPONENT(
    CommunityQuestRewardItemView, FIELDS(_indicatorText, _amount, _inventoryItemView, _glow, _claimed), EVENTS())
DEFINE_COMPONENT(CommunityQuestItemView,
    FIELDS(_targetMilestoneText, _milestoneProgress, _rewards, _sliderMilestonePointPreset), EVENTS())

void CommunityQuestRewardItemView::Initialize(int index, const Shared::QuestReward& milestone, MilestoneState state) {
    _indicatorText->SetValue(std::to_string(index + 1));
    _amount->SetValue(std::to_string(milestone.Point));
    const auto& rewards = milestone.Reward.Rewards;
    _inventoryItemView->Init(rewards.empty() ? nullptr : rewards.front().get());
    _glow->SetActive(state == MilestoneState::ClaimReady);
    _claimed->SetActive(state == MilestoneState::Claimed);
}

void CommunityQuestItemView::Initialize(const std::string& description, const Shared::CommunityQuestItem& item,
    const Shared::CommunityQuestResultItem& result, const CommunityQuestClaimRecordModel* record) {
    const auto& milestones = item.Rewards;
    size_t ready = 0, claimed = 0;
    for (size_t i = 0; i < _rewards.size(); ++i) {
        _rewards[i]->Object().SetActive(i < milestones.size());
        if (i >= milestones.size()) continue;
        auto state = CommunityQuestDataManager::GetMilestoneState(milestones[i], result, record);
        _rewards[i]->Initialize(static_cast<int>(i), milestones[i], state);
        ready += state == MilestoneState::ClaimReady;
        claimed += state == MilestoneState::Claimed;
    }
    auto isReached = [&](const Shared::QuestReward& milestone) { return milestone.Point <= result.Point; };
    auto reached = static_cast<size_t>(std::ranges::count_if(milestones, isReached));
    size_t last = _sliderMilestonePointPreset.size() - 1;
    _milestoneProgress->SetValue(_sliderMilestonePointPreset.at(std::min(reached, last)) / 100);

    _isClaimReady = ready > 0;
    State state = claimed == milestones.size() ? State::Claimed : _isClaimReady ? State::Reached : State::Running;
    size_t next = milestones.empty() ? 0 : std::min(reached, milestones.size() - 1);
    int target = milestones.empty() ? 0 : milestones[next].Point, before = next > 0 ? milestones[next - 1].Point : 0;
    Show(state, description, std::max(result.Point, 0), target, "{0}/{1}", before);
    _targetMilestoneText->SetValue(std::to_string(next + 1));
}

}  // namespace ZVK

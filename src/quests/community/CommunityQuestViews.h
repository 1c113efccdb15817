#pragma once

#include "quests/ProgressView.h"
#include "records/Quests.h"

namespace ZVK {

class InventoryItemView;
enum class CommunityQuestMilestoneState;
struct CommunityQuestClaimRecordModel;

// What a goal brings when so many points are reached.
class CommunityQuestRewardItemView : public Component {
    COMPONENT(CommunityQuestRewardItemView, Component)
public:
    void Initialize(int index, const Shared::QuestReward& milestone, CommunityQuestMilestoneState state);

private:
    Ref<Text> _indicatorText, _amount;
    Ref<InventoryItemView> _inventoryItemView;
    Ref<SceneObject> _glow, _claimed;
};

// A goal of the community: how far it is to the next milestone, and what all of them bring.
class CommunityQuestItemView : public ProgressView {
    COMPONENT(CommunityQuestItemView, ProgressView)
public:
    // There is no record until the player has claimed something.
    void Initialize(const std::string& description, const Shared::CommunityQuestItem& item,
        const Shared::CommunityQuestResultItem& result, const CommunityQuestClaimRecordModel* record);
    bool IsClaimReady() const { return _isClaimReady; }

private:
    Ref<Text> _targetMilestoneText;
    Ref<ProgressBar> _milestoneProgress;
    std::vector<Ref<CommunityQuestRewardItemView>> _rewards;
    std::vector<float> _sliderMilestonePointPreset;  // in percent, by how many milestones are reached
    bool _isClaimReady = false;
};

}  // namespace ZVK

#pragma once

#include "engine/Component.h"
#include "records/Quests.h"

namespace Engine {
class Button;
class ProgressBar;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class PlayerTasks;
class QuestListView;
class QuestMenuUiHandler;
class RewardListView;
class SignalManager;

// A chest that a quest's points open. Until then a tap shows what is in it.
class ChestContainerView : public Component {
    COMPONENT(ChestContainerView, Component)
public:
    // `number` is its place in the row, `type` the row: 0 of the daily and weekly quests, 1 of the beginner's.
    void Init(QuestMenuUiHandler& parent, const Shared::QuestDataModel& quest, const Shared::QuestReward& chest,
        int number, int type);

    // A higher chest takes this one along: after that time it is pressed, and a moment later it opens.
    void ClaimComplete(float delay);

    const std::string& QuestId() const { return _questId; }
    const Shared::QuestReward& QuestReward() const { return _reward; }
    bool IsClosed() const { return !_hasClaim; }
    int Number() const { return _number; }
    int Type() const { return _type; }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void LateUpdate() override;

private:
    void Press();
    Routine ClaimSuccess(float delay);

    Ref<Button> _button;
    Ref<Text> _amount;
    Inject<PlayerTasks> _playerTasks;
    Inject<SignalManager> _signalManager;

    Ref<QuestMenuUiHandler> _parent;
    std::string _questId;
    Shared::QuestReward _reward;
    int _number = 0, _type = 0;
    bool _couldClaim = false, _hasClaim = false;
    bool _needUpdateState = false;  // its clips begin anew when it is shown again
    bool _isOpening = false;        // until it does, it looks as before
};

// What is in a chest, beside it.
class ChestPopupContainterView : public Component {
    COMPONENT(ChestPopupContainterView, Component)
public:
    void Show(const ChestContainerView& chest);
    void Hide();

private:
    std::vector<float> _boxXPositions, _boxYPositions;  // by the chest's number, and by its row
    Ref<SceneObject> _leftPointer, _middlePointer, _rightPointer;
    Ref<RewardListView> _items;
};

// A quest as a whole: the points that the player has, the chests along their bar, and the tasks that bring them.
class QuestPanelView : public Component {
    COMPONENT(QuestPanelView, Component)
public:
    void Display(QuestMenuUiHandler& parent, const Shared::QuestDataModel& quest, int chestType);
    // Opens the chests below the one that was opened, before `Display` shows them so.
    void TakeAlong(const std::string& questId, int point);
    SceneObject& Medal() const { return *_medal; }  // to which points fly

private:
    Ref<Text> _rewardPlayer;
    Ref<ProgressBar> _rewardBar;
    Ref<SceneObject> _medal;
    std::vector<Ref<ChestContainerView>> _chests;
    Ref<QuestListView> _tasks;
    Inject<PlayerTasks> _playerTasks;
};

}  // namespace ZVK

#include "quests/board/QuestChests.h"

#include "data/player/PlayerTasks.h"
#include "engine/Animator.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "quests/board/QuestMenuUiHandler.h"
#include "quests/board/QuestSignals.h"
#include "quests/board/QuestViews.h"
#include "views/RewardListView.h"

namespace ZVK {

// ---- A chest

DEFINE_COMPONENT(ChestContainerView, FIELDS(_button, _amount), EVENTS())

void ChestContainerView::OnCreate() { _button->Clicked.Add(On(&ChestContainerView::Press)); }

void ChestContainerView::Init(QuestMenuUiHandler& parent, const Shared::QuestDataModel& quest,
    const Shared::QuestReward& chest, int number, int type) {
    _parent = &parent;
    if (_questId != quest.QuestId) _isOpening = false;  // another stands here now
    _questId = quest.QuestId;
    _reward = chest;
    _number = number;
    _type = type;
    _hasClaim = _playerTasks->IsCollected(quest.QuestId, chest.Point);
    _couldClaim = _playerTasks->CouldClaimReward(quest, chest.Point);
    _amount->SetValue(std::to_string(chest.Point));
    _button->SetInteractable(!_hasClaim);
    _needUpdateState = true;
}

void ChestContainerView::OnEnable() {
    _needUpdateState = true;
    _isOpening = false;  // what it was doing ended with the screen
}

void ChestContainerView::ClaimComplete(float delay) {
    _isOpening = true;
    StartRoutine(ClaimSuccess(delay));
}

Routine ChestContainerView::ClaimSuccess(float delay) {
    co_await Seconds(delay);
    if (_isOpening) Object().Get<Animator>()->SetTrigger("Pressed");
    co_await Seconds(0.3f);
    if (std::exchange(_isOpening, false)) _signalManager->Fire(ClaimChestSuccessSignal());
}

void ChestContainerView::LateUpdate() {
    if (_isOpening) return;
    if (!std::exchange(_needUpdateState, false)) return;
    Object().Get<Animator>()->SetTrigger(_hasClaim ? "Disabled" : _couldClaim ? "ChestFull" : "Normal");
}

void ChestContainerView::Press() {
    Object().Get<Animator>()->SetTrigger("Pressed");
    if (_couldClaim)
        _parent->CollectReward(_questId, _reward.Point);
    else
        _parent->TogglePreview(*this);
}

// ---- What is in it

DEFINE_COMPONENT(ChestPopupContainterView,
    FIELDS(_boxXPositions, _boxYPositions, _leftPointer, _middlePointer, _rightPointer, _items), EVENTS())

void ChestPopupContainterView::Show(const ChestContainerView& chest) {
    Object().SetActive(true);
    auto number = static_cast<size_t>(chest.Number()), type = static_cast<size_t>(chest.Type());
    Object().SetPosition({_boxXPositions.at(number), _boxYPositions.at(type)});
    bool isFirst = number == 0, isLast = number + 1 == _boxXPositions.size();
    _leftPointer->SetActive(isFirst);
    _rightPointer->SetActive(isLast && !isFirst);
    _middlePointer->SetActive(!isFirst && !isLast);
    _items->Show(chest.QuestReward().Reward.Rewards, true);
}

void ChestPopupContainterView::Hide() { Object().SetActive(false); }

// ---- The quest

DEFINE_COMPONENT(QuestPanelView, FIELDS(_rewardPlayer, _rewardBar, _medal, _chests, _tasks), EVENTS())

void QuestPanelView::Display(QuestMenuUiHandler& parent, const Shared::QuestDataModel& quest, int chestType) {
    int points = _playerTasks->GetQuestPoint(quest.QuestId);
    _rewardPlayer->SetValue(std::to_string(points));
    if (!quest.Rewards.empty())
        _rewardBar->SetValue(static_cast<float>(points) / static_cast<float>(quest.Rewards.back().Point));
    for (size_t i = 0; i < _chests.size(); ++i) {
        bool isThere = i < quest.Rewards.size();
        _chests[i]->Object().SetActive(isThere);
        if (isThere) _chests[i]->Init(parent, quest, quest.Rewards[i], static_cast<int>(i), chestType);
    }
    _tasks->Show(parent, quest, WithClaimsOnTop(quest, *_playerTasks));
}

void QuestPanelView::TakeAlong(const std::string& questId, int point) {
    constexpr float apart = 0.08f;  // one after the other, so that each is heard
    float delay = 0;
    for (const auto& chest : _chests)
        if (chest->IsActiveAndEnabled() && chest->IsClosed() && chest->QuestId() == questId &&
            chest->QuestReward().Point < point) {
            chest->ClaimComplete(delay);
            delay += apart;
        }
}

}  // namespace ZVK

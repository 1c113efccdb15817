#include "quests/board/QuestViews.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerTasks.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "foundation/RecordTexts.h"
#include "quests/board/QuestScreenUiHandler.h"
#include "views/RewardListView.h"

namespace ZVK {

DEFINE_COMPONENT(QuestView, FIELDS(_pointEarned, _redirectButton, _redirectLabel), EVENTS())
DEFINE_COMPONENT(MilestoneView, FIELDS(_rewards), EVENTS())
DEFINE_COMPONENT(QuestListView, FIELDS(_rows), EVENTS())

void QuestView::Init(
    QuestScreenUiHandler& parent, const Shared::QuestDataModel& quest, const std::shared_ptr<Shared::QuestItem>& task) {
    auto performed = _playerTasks->FindQuestPerformed(quest.QuestId, task->QuestItemId);
    State state = _playerTasks->IsQuestItemClaimed(quest, *task)    ? State::Claimed
                  : _playerTasks->CouldClaimQuestItem(quest, *task) ? State::Reached
                                                                    : State::Running;
    Show(state, GetQuestDescription(quest, *task), performed ? performed->Achieved : 0, task->Amount, "{0} / {1}");
    _pointEarned->SetValue(std::to_string(task->Point));

    bool isLocked = parent.CheckRedirectButton(*task);
    _redirectButton->SetInteractable(!isLocked);
    _redirectLabel->SetStringID(isLocked ? "LABEL_NOT_YET" : "BUTTON_GO");
    _redirectButton->Clicked.Set({&parent, [&parent, task] { parent.GoTo(*task); }});
    ClaimButton().Clicked.Set(On([this, &parent, questId = quest.QuestId, task] {
        parent.ClaimPoint(questId, task, ClaimButton().Object().WorldPosition());
    }));
}

void MilestoneView::SetView(const Shared::MilestoneItem& milestone) {
    State state = CanBeClaimed(milestone) ? State::Reached : State::Running;
    Show(state, GetMilestoneDescription(milestone), milestone.Achieved, milestone.Amount, "{0}/{1}");
    _rewards->Show(milestone.Reward.Rewards, true);
}

// What can be claimed by now stands first.
void QuestListView::OnEnable() { Object().Parent()->Get<ScrollView>()->SetVerticalPosition(1); }

void QuestListView::Show(QuestScreenUiHandler& parent, const Shared::QuestDataModel& quest, const QuestTasks& tasks) {
    _rows.Show(tasks.size(), [&](QuestView& row, size_t place) { row.Init(parent, quest, tasks[place]); });
}

}  // namespace ZVK

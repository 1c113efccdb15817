#pragma once

#include "engine/widgets/Rows.h"
#include "quests/ProgressView.h"
#include "quests/board/QuestRules.h"

namespace ZVK {

class LocalizationObject;
class QuestScreenUiHandler;
class RewardListView;

// A task, with the way to it.
class QuestView : public ProgressView {
    COMPONENT(QuestView, ProgressView)
public:
    void Init(QuestScreenUiHandler& parent, const Shared::QuestDataModel& quest,
        const std::shared_ptr<Shared::QuestItem>& task);

private:
    Ref<Text> _pointEarned;
    Ref<Button> _redirectButton;
    Ref<LocalizationObject> _redirectLabel;
    Inject<PlayerTasks> _playerTasks;
};

// A milestone of the campaign.
class MilestoneView : public ProgressView {
    COMPONENT(MilestoneView, ProgressView)
public:
    void SetView(const Shared::MilestoneItem& milestone);

private:
    Ref<RewardListView> _rewards;
};

// The tasks of a quest.
class QuestListView : public Component {
    COMPONENT(QuestListView, Component)
public:
    void Show(QuestScreenUiHandler& parent, const Shared::QuestDataModel& quest, const QuestTasks& tasks);

protected:
    void OnEnable() override;

private:
    Rows<QuestView> _rows;
};

}  // namespace ZVK

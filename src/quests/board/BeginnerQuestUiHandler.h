#pragma once

#include "engine/Component.h"
#include "engine/DateTime.h"

namespace Engine {
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class GameClock;
class InventoryItemView;
class LocalSettingsUtility;
class PlayerDataManager;
class PlayerTasks;
class QuestDataManager;
class QuestMenuUiHandler;
class QuestPanelView;
class SignalManager;

namespace Shared {
struct QuestDataModel;
}  // namespace Shared

// The quests of a player's first three weeks, one after the other. The largest reward of each ends its phase; the next
// one opens when the game's next day begins.
class BeginnerQuestUiHandler : public Component {
    COMPONENT(BeginnerQuestUiHandler, Component)
public:
    void DisplayQuest(QuestMenuUiHandler& parent);
    void ShowTimes();  // what is left of the three weeks, and of the wait for the next phase
    QuestPanelView& Panel() const { return *_panel; }

    int CurrentPhase() const;                // from 1 on; the last one stays
    std::string GetBeginnerQuestId() const;  // empty before and after the three weeks
    const Shared::QuestDataModel* CurrentQuest() const;
    bool HasFinishLastPhase() const;
    bool OnNotice() const;  // waits for the next phase
    int TotalNotif() const;

private:
    std::string FinishTimeKey() const;
    std::optional<DateTime> NextPhaseTime() const;
    void ShowMainReward(QuestMenuUiHandler& parent, const Shared::QuestDataModel& quest);

    std::vector<std::string> _beginnerQuestsIds;  // by phase
    Ref<QuestPanelView> _panel;
    Ref<SceneObject> _questItemContainer, _notice;  // one of them is there
    Ref<InventoryItemView> _mainReward;
    Ref<Text> _mainRewardPoint, _noticeTime, _availabilityText, _questPhaseText, _noticePhaseText;

    Ref<QuestMenuUiHandler> _parent;
    Inject<QuestDataManager> _quests;
    Inject<PlayerDataManager> _player;
    Inject<PlayerTasks> _playerTasks;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<SignalManager> _signalManager;
    Inject<GameClock> _clock;
};

// "Beginner Quest ends in : 3 Day(s)", in the largest unit and rounded up.
std::string BeginnerQuestEnd(TimeSpan left);

}  // namespace ZVK

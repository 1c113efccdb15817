#pragma once

#include "engine/Component.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class EventDataManager;
class GameClock;
class LocalizationObject;
class OutgameQuestMenuUiHandler;
class PlayerProgress;
class QuestDataManager;
class SignalManager;

namespace Shared {
struct EventQuestDataModel;
}

// The way to an event's quest, with the time that is left for it. It is only there until the quest is over or done.
class OutgameQuestButtonView : public Component {
    COMPONENT(OutgameQuestButtonView, Component)
protected:
    void OnCreate() override;
    void OnEnable() override { Refresh(); }

private:
    const Shared::EventQuestDataModel* Quest() const;  // null when there is nothing to do
    void Refresh();

    Ref<Button> _button;
    Ref<Text> _name;
    Ref<LocalizationObject> _timestamp;
    std::string _questId;
    Inject<OutgameQuestMenuUiHandler> _screen;
    Inject<SignalManager> _signalManager;
    Inject<GameClock> _clock;
    Inject<EventDataManager> _eventDataManager;
    Inject<QuestDataManager> _questDataManager;
    Inject<PlayerProgress> _playerProgress;
};

}  // namespace ZVK

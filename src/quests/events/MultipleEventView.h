#pragma once

#include "data/player/PlayerProgress.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"
#include "quests/events/EventEntrances.h"

namespace Engine {
class Layouts;
class Time;
class Toggle;
}  // namespace Engine

namespace ZVK {

// All events that are open, each with a card that leads there. Those of a player's first weeks have a tab of their own.
class MultipleEventView : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(MultipleEventView, BaseScreenUiHandler)
public:
    void Initialize() override;

    // Begins with what fits how far the player has come.
    void Open(const std::string&) override;
    void GetNotification(Callback<int> answer) override;

    void ShowEventScreen() { Show(false); }
    void ShowBeginnerScreen() { Show(true); }

protected:
    void OnCreate() override;
    void Update() override;

private:
    struct Tab {
        Ref<Engine::Toggle> Toggle;
        Ref<SceneObject> Panel, Tray;
        RECORD(Tab, Toggle, Panel, Tray)
    };
    static bool IsForBeginners(const EventEntrance& entrance);
    void Show(bool isForBeginners);
    void LeadHome();
    void ShowCards(std::vector<EventEntrance> entrances);
    void ShowTab(const Tab& tab);
    void AddCard(const EventEntrance& entrance);

    Tab _dailyEvent, _beginnerEvent;
    Ref<MultipleEventItemView> _card;  // the template
    Ref<SceneObject> _noAvailableEventLabelObject;
    Ref<Button> _backButton;

    Inject<EventEntrances> _entrances;
    Inject<EventDataManager> _events;
    Inject<PlayerProgress> _playerProgress;
    Inject<HubFeatures> _features;
    Inject<MainMenuController> _controller;
    Inject<Landing> _landing;
    Inject<Layouts> _layouts;
    Inject<Time> _time;
    std::vector<EventEntrance> _shown;
    std::vector<Ref<MultipleEventItemView>> _eventButtons;  // one for each of them
    double _looksAgainAt = 0;
};

}  // namespace ZVK

#pragma once

#include "data/events/EventDataManager.h"
#include "data/player/Landing.h"
#include "data/player/PlayerProgress.h"
#include "data/player/PlayerTasks.h"
#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
}  // namespace Engine

namespace ZVK {

class EventBannerView;
class GameClock;
class LocalizationObject;
class MultipleEventView;

// The way home's screen leads to the events: the most important one of them, with its picture and how long it lasts.
// Whether the object is shown at all is up to the header; this shows and hides what lies on it.
class EventHomeButtonView : public BaseUiHandler {
    COMPONENT(EventHomeButtonView, BaseUiHandler)
public:
    const Shared::EventDataModel* Event() const;  // null while none is featured
    void CheckButton();
    void OnButtonClick();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void Start() override { CheckButton(); }

private:
    void OnEventsUpdated();
    void ShowTimeLeft();

    Ref<SceneObject> _face;
    Ref<EventBannerView> _pictures;
    Ref<Button> _button;
    Ref<LocalizationObject> _availability;  // with the tag "[value]"
    Ref<SceneObject> _timeObject;

    std::string _eventId;
    bool _firstTimeEnable = true;
    Inject<MultipleEventView> _eventScreen;
    Inject<EventDataManager> _events;
    Inject<PlayerProgress> _playerProgress;
    Inject<PlayerTasks> _playerTasks;
    Inject<Landing> _landing;
    Inject<SignalManager> _signalManager;
    Inject<GameClock> _clock;
};

}  // namespace ZVK

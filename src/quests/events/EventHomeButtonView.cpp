#include "quests/events/EventHomeButtonView.h"

#include "data/quests/QuestDataManager.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationObject.h"
#include "quests/EventBannerView.h"
#include "quests/events/MultipleEventView.h"
#include "views/TimeLabel.h"

namespace ZVK {

DEFINE_COMPONENT(EventHomeButtonView, FIELDS(_face, _pictures, _button, _availability, _timeObject), EVENTS())

void EventHomeButtonView::OnCreate() {
    _button->Clicked.Set(On(&EventHomeButtonView::OnButtonClick));
    _signalManager->Subscribe<EventDataUpdatedSignal>(this, &EventHomeButtonView::OnEventsUpdated, Retroactive);
}

const Shared::EventDataModel* EventHomeButtonView::Event() const { return _events->Item(_eventId); }

void EventHomeButtonView::OnEventsUpdated() {
    if (_playerProgress->IsInFreePlay()) {
        // What belongs to a player's start isn't featured before he has begun with it.
        bool hasBegun = _playerTasks->GetQuestPoint("SB001") >= 1;
        const Shared::EventDataModel* event = _events->GetHighestPriority(!hasBegun);
        _eventId = event ? event->EventId : "";
        _pictures->Show(event);
        ShowTimeLeft();
    }
    CheckButton();
}

void EventHomeButtonView::ShowTimeLeft() {
    DateTime now = _clock->UtcNow();
    auto end = GetEndTime(Event(), now);
    _timeObject->SetActive(end.has_value());
    if (end) ShortAvailabilityLabel(*end - now).ShowIn(*_availability);
}

void EventHomeButtonView::CheckButton() {
    bool isThere = _playerProgress->IsInFreePlay() && Event() && _events->IsAvailable(_eventId);
    if (_face->IsActive() != isThere) _face->SetActive(isThere);
}

void EventHomeButtonView::OnEnable() {
    if (!Event() || _playerProgress->Place() < CampaignPlaces::FreePlay) return _face->SetActive(false);
    if (!_firstTimeEnable || _landing->FooterIdx != MainTabScreen::Campaign) return;
    _signalManager->Fire(UpdateEventDataSignal());
    CheckButton();
    _firstTimeEnable = false;
}

void EventHomeButtonView::OnButtonClick() {
    if (_playerProgress->Place() > CampaignPlaces::IntroEnd)
        _eventScreen->ShowEventScreen();
    else
        _eventScreen->ShowBeginnerScreen();
}

}  // namespace ZVK

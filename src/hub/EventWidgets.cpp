#include "hub/EventWidgets.h"

#include "data/events/EventDataManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/SpriteLoader.h"
#include "foundation/StringExtensions.h"
#include "views/IconManager.h"
#include "views/TimeLabel.h"

namespace ZVK {

DEFINE_COMPONENT(MultipleEventItemView,
    FIELDS(_image, _badge, _button, _availability, _notification, _notificationText, _name, _questTypeTag, _completed),
    EVENTS())

namespace {

const char* IconOf(EventType type) {
    switch (type) {
        case EventType::Tower: return "icon_event_tower";
        case EventType::EventStore: return "icon_event_store";
        case EventType::Chronicle: return "icon_event_chronicle";
        case EventType::Campaign: return "icon_event_story";
        case EventType::BeginnerQuest: return "icon_event_beginner";
        case EventType::Labyrinth: return "icon_event_labyrinth";
        case EventType::DailyLogin: return "icon_event_login";
        case EventType::Summoning: return "icon_event_summon";
        default: return "icon_event_battle";
    }
}

}  // namespace

std::string KindName(EventType type) {
    return Localize("MAIN_MULTIPLE_EVENT_ITEM", ToUpper(NameOf(type)), "Event Quest");
}

std::string PartName(const EventDataManager& events, const std::string& eventId, EventType type) {
    return Localize(
        "EVENT", ToUpper(eventId + "_" + std::string(NameOf(type))) + "_NAME", events.GetEventTitle(eventId));
}

void MultipleEventItemView::Initialize(const Shared::EventDataModel& event, EventType type) {
    SetImage(event, type);
    SetTagIcon(type);
    SetAvailability(event);
    _name->SetValue(PartName(*_eventDataManager, event.EventId, type));
    _questTypeTag->SetValue(KindName(type));
}

void MultipleEventItemView::SetImage(const Shared::EventDataModel& event, EventType type) {
    _eventDataManager->LoadEventPicture(
        &event, type == EventType::EventStore ? "banner_store" : "banner", _iconManager->Into(*_image));
}

void MultipleEventItemView::SetTagIcon(EventType type) {
    _sprites->LoadSpriteFromAtlas(
        "atlas/atlasmultipleevents", "ATLASMultipleEvents", IconOf(type), _iconManager->Into(*_badge));
}

void MultipleEventItemView::SetAvailability(const Shared::EventDataModel& event) {
    DateTime now = _clock->UtcNow();
    auto end = GetEndTime(&event, now);
    bool isEndless = _eventDataManager->IsAvailabilityNoLimit(event.EventId);
    _availability->Object().SetActive(isEndless || end);
    if (isEndless) return _availability->SetStringID("LABEL_EVENT_AVAILABILITY_NO_LIMIT");
    // In its last minute it keeps what it says.
    if (end && *end - now >= TimeSpan::FromMinutes(1)) ShortAvailabilityLabel(*end - now).ShowIn(*_availability);
}

void MultipleEventItemView::SetOnClick(Callback<> action) { _button->Clicked.Set(std::move(action)); }

void MultipleEventItemView::SetNotification(int count) {
    _notification->SetActive(count > 0);
    _notificationText->SetValue(std::to_string(count));
}

void MultipleEventItemView::SetCompleted(bool isCompleted) { _completed->SetActive(isCompleted); }

}  // namespace ZVK

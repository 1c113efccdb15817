#pragma once

#include "foundation/RecordRules.h"
#include "records/Events.h"

// What follows from an event's record alone: whether it is open, until when, and what it shows. `EventDataManager`
// knows the rest.

namespace ZVK {

// An event's own info goes before that of its parent, which it has taken over. Null when there is none.
template <class T>
const T* GetInfo(const Shared::EventDataModel* event) {
    if (!event) return nullptr;
    auto part = dynamic_cast<const Shared::SubEventDataModel*>(event);
    const T* own = part ? GetInfo<T>(part->InfoOverride) : nullptr;
    return own ? own : GetInfo<T>(event->Infos);
}

// False without an event, or without a word on when it is open. Weekdays are the game's, which begin at 21:00 UTC.
bool IsAvailable(const Shared::EventAvailability* availability, DateTime moment);
bool IsAvailable(const Shared::EventDataModel* event, DateTime moment);

// Whether it goes by hours of the day and isn't there now, or comes within a day.
bool IsOutOfHours(const Shared::EventAvailability* availability, DateTime now);
bool OpensSoon(const Shared::EventAvailability* availability, DateTime now);

// Nothing for what has no end.
std::optional<DateTime> GetEndTime(const Shared::EventAvailability* availability, DateTime now);
std::optional<DateTime> GetEndTime(const Shared::EventDataModel* event, DateTime now);

// "Saturday,Sunday Only"; nothing for an event that doesn't go by weekdays.
std::optional<std::string> AvailableDayString(const Shared::EventDataModel* event);
std::string AvailableDayString(const Shared::DayAvailability& availability);

// What an event is praised for, in the player's language or else as its info says it.
std::string GetEventHighlight(std::string_view eventId, std::string_view defaultText);
std::string GetEventHighlightItem(const Shared::EventDataModel& event);
std::string GetEventHighlightCurrency(const Shared::EventDataModel& event);

bool IsBeginner(const Shared::EventDataModel& event);
int Priority(const Shared::EventDataModel& event);

}  // namespace ZVK

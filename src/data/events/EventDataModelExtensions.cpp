#include "data/events/EventDataModelExtensions.h"

#include "foundation/DateTimeUtility.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

namespace {

constexpr TimeSpan OneDay = TimeSpan::FromDays(1);

DayOfWeek GameDayOf(DateTime moment) {
    return static_cast<DayOfWeek>(ToZVKLocalTime(ToZVKResetTime(moment)).ToCalendar().DayOfWeek);
}

bool IsOpen(const DayAvailability& days, DateTime moment) {
    return std::ranges::count(days.Days, GameDayOf(moment)) > 0;
}

bool IsOpen(const HourAvailability& hours, DateTime moment) {
    TimeSpan now = moment.TimeOfDay();
    bool isOverMidnight = hours.End < hours.Start;
    return isOverMidnight ? now >= hours.Start || now < hours.End : now >= hours.Start && now < hours.End;
}

// What it says of a kind, alone or as one of several that hold together. Null when it says nothing.
template <class T>
const T* PartOf(const EventAvailability* availability) {
    auto all = dynamic_cast<const MultipleAvailability*>(availability);
    return all ? GetInfo<T>(all->Availabilities) : dynamic_cast<const T*>(availability);
}

std::optional<DateTime> EndOf(const DayAvailability& days, DateTime now) {
    if (!IsOpen(days, now)) return std::nullopt;
    for (int ahead = 1; ahead < 7; ++ahead)
        if (DateTime closed = now + TimeSpan::FromDays(ahead); !IsOpen(days, closed)) return ToZVKResetTime(closed);
    return std::nullopt;  // open every day
}

}  // namespace

bool IsAvailable(const EventAvailability* availability, DateTime moment) {
    if (auto time = dynamic_cast<const TimeAvailability*>(availability))
        return moment >= time->Start && moment < time->End;
    if (auto hours = dynamic_cast<const HourAvailability*>(availability)) return IsOpen(*hours, moment);
    if (auto days = dynamic_cast<const DayAvailability*>(availability)) return IsOpen(*days, moment);
    if (auto all = dynamic_cast<const MultipleAvailability*>(availability))
        return std::ranges::all_of(
            all->Availabilities, [&](const auto& part) { return IsAvailable(part.get(), moment); });
    return dynamic_cast<const PlayerQuestRewardClaimAvailability*>(availability) ||
           dynamic_cast<const NoLimitAvailability*>(availability);
}

bool IsAvailable(const EventDataModel* event, DateTime moment) {
    return event && IsAvailable(event->Availability.get(), moment);
}

bool IsOutOfHours(const EventAvailability* availability, DateTime now) {
    return PartOf<HourAvailability>(availability) && !IsAvailable(availability, now);
}

bool OpensSoon(const EventAvailability* availability, DateTime now) {
    if (!IsOutOfHours(availability, now)) return false;
    DateTime next = now.Date() + PartOf<HourAvailability>(availability)->Start;
    return IsAvailable(availability, next > now ? next : next + OneDay);
}

std::optional<DateTime> GetEndTime(const EventAvailability* availability, DateTime now) {
    if (auto time = dynamic_cast<const TimeAvailability*>(availability)) return time->End;
    if (auto hours = dynamic_cast<const HourAvailability*>(availability)) {
        bool endsTomorrow = hours->End < hours->Start && now.TimeOfDay() >= hours->Start;
        return now.Date() + hours->End + (endsTomorrow ? OneDay : TimeSpan());
    }
    if (auto days = dynamic_cast<const DayAvailability*>(availability)) return EndOf(*days, now);
    std::optional<DateTime> earliest;
    if (auto all = dynamic_cast<const MultipleAvailability*>(availability))
        for (const auto& part : all->Availabilities)
            if (auto end = GetEndTime(part.get(), now); end && (!earliest || *end < *earliest)) earliest = end;
    return earliest;
}

std::optional<DateTime> GetEndTime(const EventDataModel* event, DateTime now) {
    return event ? GetEndTime(event->Availability.get(), now) : std::nullopt;
}

std::optional<std::string> AvailableDayString(const EventDataModel* event) {
    auto days = event ? PartOf<DayAvailability>(event->Availability.get()) : nullptr;
    return days ? std::optional(AvailableDayString(*days)) : std::nullopt;
}

std::string AvailableDayString(const DayAvailability& availability) {
    std::string names;
    for (DayOfWeek day : availability.Days) names += (names.empty() ? "" : ",") + std::string(NameOf(day));
    return names + " Only";
}

std::string GetEventHighlight(std::string_view eventId, std::string_view defaultText) {
    return Localize("EVENT", ToUpper(eventId) + "_HIGHLIGHT", defaultText);
}
std::string GetEventHighlightItem(const EventDataModel& event) {
    auto info = GetInfo<ItemHighlightInfo>(&event);
    return GetEventHighlight(event.EventId, info ? info->HighlightText : "");
}
std::string GetEventHighlightCurrency(const EventDataModel& event) {
    auto info = GetInfo<CurrencyHighlightInfo>(&event);
    return GetEventHighlight(event.EventId, info ? info->HighlightText : "");
}

bool IsBeginner(const EventDataModel& event) { return GetInfo<EventBeginnerTagInfo>(&event) != nullptr; }
int Priority(const EventDataModel& event) {
    auto info = GetInfo<EventPriorityInfo>(&event);
    return info ? info->Priority : 0;
}

}  // namespace ZVK

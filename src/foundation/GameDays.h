#pragma once

#include "foundation/DateTimeUtility.h"

// When the game's present day, week and month end. The server renews quests, errands and deals then, wherever the
// player is.

namespace ZVK {

inline DateTime EndOfGameDay(DateTime now) { return ToZVKResetTime(now) + TimeSpan::FromDays(1); }

inline DateTime EndOfGameWeek(DateTime now) {
    DateTime monday = FirstDayOfWeek(ToZVKLocalTime(ToZVKResetTime(now)));
    return ToZVKResetTime(monday + TimeSpan::FromDays(7));
}

inline DateTime EndOfGameMonth(DateTime now) {
    DateTime first = FirstDayOfMonth(ToZVKLocalTime(ToZVKResetTime(now)));
    return ToZVKResetTime(FirstDayOfMonth(first + TimeSpan::FromDays(31)));
}

}  // namespace ZVK

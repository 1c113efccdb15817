#pragma once

#include "engine/DateTime.h"

#include <optional>
#include <string>
#include <string_view>

namespace Engine {
class Clock;
}  // namespace Engine

// The game's calendar. Moments are in UTC everywhere; what is shown is converted.

namespace ZVK {

using namespace Engine;

// The game's day begins at 21:00 UTC, when it is 04:00 where the game is at home.
DateTime ToZVKResetTime(DateTime moment);  // the beginning of the day that it belongs to
bool IsDailyReset(DateTime lastReset, DateTime now);
DateTime ToZVKLocalTime(DateTime moment);  // as the clocks show it there

// 04:00 where the player is: tomorrow, on Monday, on the first of the month. These are local times.
DateTime GetPremiumShopDailyResetTime(const Clock& clock);
DateTime GetPremiumShopWeeklyResetTime(const Clock& clock);
DateTime GetPremiumShopMonthlyResetTime(const Clock& clock);
std::string GetTimeUntilDailyResetTime(const Clock& clock);  // as duration texts
std::string GetTimeUntilWeeklyResetTime(const Clock& clock);
std::string GetTimeUntilMonthlyResetTime(const Clock& clock);
DateTime FirstDayOfWeek(DateTime day);  // weeks begin on Mondays
DateTime FirstDayOfMonth(DateTime day);
DateTime NextHour(DateTime from, int hour);  // when a clock that shows `from` shows that hour next

// The two largest units: "2d 5h", "5h 12m", "12m 30s", "30s".
std::string ToHMSTimeString(TimeSpan span);

// Reads a local date as a device of some country writes it, with or without the time: "5/1/2024 1:45:10 PM",
// "Rabu, 01 Mei 2024", "2024-05-01".
std::optional<DateTime> ParseLocalDate(std::string_view text, std::string_view country);

}  // namespace ZVK

#include "foundation/DateTimeUtility.h"

#include "engine/Clock.h"
#include "engine/Format.h"
#include "foundation/StringExtensions.h"

#include <algorithm>
#include <vector>

namespace ZVK {

namespace {

constexpr TimeSpan Day = TimeSpan::FromDays(1), ShopOpens = TimeSpan::FromHours(4);

}  // namespace

DateTime ToZVKResetTime(DateTime moment) {
    DateTime reset = moment.Date() + TimeSpan::FromHours(21);
    return reset > moment ? reset - Day : reset;
}

bool IsDailyReset(DateTime lastReset, DateTime now) { return lastReset < ToZVKResetTime(now); }

DateTime ToZVKLocalTime(DateTime moment) { return moment + TimeSpan::FromHours(7); }

DateTime FirstDayOfWeek(DateTime day) { return day.Date() - TimeSpan::FromDays((day.ToCalendar().DayOfWeek + 6) % 7); }
DateTime FirstDayOfMonth(DateTime day) {
    DateTime::Calendar date = day.ToCalendar();
    return DateTime::From({.Year = date.Year, .Month = date.Month});
}

DateTime NextHour(DateTime from, int hour) {
    return from.Date() + TimeSpan::FromHours(hour) + TimeSpan::FromDays(from.TimeOfDay().Hours() >= hour ? 1 : 0);
}

DateTime GetPremiumShopDailyResetTime(const Clock& clock) { return clock.LocalNow().Date() + Day + ShopOpens; }
DateTime GetPremiumShopWeeklyResetTime(const Clock& clock) {
    return FirstDayOfWeek(clock.LocalNow()) + TimeSpan::FromDays(7) + ShopOpens;
}
DateTime GetPremiumShopMonthlyResetTime(const Clock& clock) {
    return FirstDayOfMonth(FirstDayOfMonth(clock.LocalNow()) + TimeSpan::FromDays(31)) + ShopOpens;
}

std::string GetTimeUntilDailyResetTime(const Clock& clock) {
    return ToHMSTimeString(GetPremiumShopDailyResetTime(clock) - clock.LocalNow());
}
std::string GetTimeUntilWeeklyResetTime(const Clock& clock) {
    return ToHMSTimeString(GetPremiumShopWeeklyResetTime(clock) - clock.LocalNow());
}
std::string GetTimeUntilMonthlyResetTime(const Clock& clock) {
    return ToHMSTimeString(GetPremiumShopMonthlyResetTime(clock) - clock.LocalNow());
}

std::string ToHMSTimeString(TimeSpan span) {
    if (span >= Day) return Format("{0}d {1}h", span.Days(), span.Hours());
    if (span >= TimeSpan::FromHours(1)) return Format("{0}h {1}m", span.Hours(), span.Minutes());
    if (span >= TimeSpan::FromMinutes(1)) return Format("{0}m {1}s", span.Minutes(), span.Seconds());
    return Format("{0}s", span.Seconds());
}

std::optional<DateTime> ParseLocalDate(std::string_view writtenText, std::string_view country) {
    const std::string text = ToLower(writtenText);
    auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    auto isLetter = [](char c) { return c >= 'a' && c <= 'z'; };
    std::vector<int> numbers;
    int month = 0;
    bool isMorning = false, isAfternoon = false;
    for (auto at = text.begin(), end = at; at != text.end(); at = end) {
        if (isDigit(*at)) {
            end = std::find_if_not(at, text.end(), isDigit);
            if (end - at > 4) return std::nullopt;
            numbers.push_back(std::stoi(std::string(at, end)));
        } else if (isLetter(*at)) {
            end = std::find_if_not(at, text.end(), isLetter);
            std::string word(at, end);
            isMorning |= word == "am";
            isAfternoon |= word == "pm";
            for (std::string_view months :
                {"jan feb mar apr may jun jul aug sep oct nov dec", "jan feb mar apr mei jun jul agu sep okt nov des"})
                if (size_t found = months.find(word.substr(0, 3)); word.size() >= 3 && found != months.npos)
                    month = static_cast<int>(found) / 4 + 1;
        } else {
            ++end;
        }
    }
    if (month && !numbers.empty()) numbers.insert(numbers.begin() + 1, month);
    if (numbers.size() < 3) return std::nullopt;
    if (numbers[0] > 31)
        std::swap(numbers[0], numbers[2]);  // the year stands first
    else if (!month && country == "US")
        std::swap(numbers[0], numbers[1]);
    numbers.resize(6);
    int hour = numbers[3] + (isAfternoon && numbers[3] < 12 ? 12 : isMorning && numbers[3] == 12 ? -12 : 0);
    // The written form is checked when it is read.
    return DateTime::Parse(Format(
        "{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", numbers[2], numbers[1], numbers[0], hour, numbers[4], numbers[5]));
}

}  // namespace ZVK

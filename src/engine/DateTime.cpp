#include "engine/DateTime.h"

#include <charconv>
#include <date/date.h>
#include <fmt/format.h>
#include <limits>

namespace Engine {

namespace {

constexpr int64_t TicksOfDay = 86400 * TimeSpan::PerSecond;

// Reads the text from left to right; each step says whether it found what it wanted.
struct Scanner {
    std::string_view Text;

    bool Take(char c) {
        if (Text.empty() || Text.front() != c) return false;
        Text.remove_prefix(1);
        return true;
    }
    bool Number(int& number, size_t least, size_t most) {
        size_t length = 0;
        while (length < Text.size() && length < most && Text[length] >= '0' && Text[length] <= '9') ++length;
        if (length < least) return false;
        std::from_chars(Text.data(), Text.data() + length, number);
        Text.remove_prefix(length);
        return true;
    }
    // Digits after a dot, as steps of 100 ns; further ones are dropped.
    bool Fraction(int64_t& ticks) {
        if (!Take('.')) return true;
        int64_t worth = TimeSpan::PerSecond / 10;
        if (Text.empty() || Text.front() < '0' || Text.front() > '9') return false;
        for (; !Text.empty() && Text.front() >= '0' && Text.front() <= '9'; Text.remove_prefix(1), worth /= 10)
            ticks += (Text.front() - '0') * worth;
        return true;
    }
};

std::string FractionText(int64_t ticks) { return ticks ? fmt::format(".{:07}", ticks) : std::string(); }

}  // namespace

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
    Scanner scan{text};
    bool isNegative = scan.Take('-');
    int days = 0, hours = 0, minutes = 0, seconds = 0;
    int64_t fraction = 0;
    if (!scan.Number(days, 1, 8)) return std::nullopt;
    if (!scan.Text.empty()) {
        if (!scan.Take('.'))
            hours = std::exchange(days, 0);
        else if (!scan.Number(hours, 1, 2))
            return std::nullopt;
        if (!scan.Take(':') || !scan.Number(minutes, 1, 2)) return std::nullopt;
        if (scan.Take(':') && (!scan.Number(seconds, 1, 2) || !scan.Fraction(fraction))) return std::nullopt;
    }
    if (!scan.Text.empty() || hours > 23 || minutes > 59 || seconds > 59 || days > 10'675'199) return std::nullopt;
    // Counted below zero, where the smallest span fits too.
    int64_t ticks = -days * TicksOfDay, rest = (hours * 3600 + minutes * 60 + seconds) * PerSecond + fraction;
    constexpr int64_t least = std::numeric_limits<int64_t>::min();
    if (ticks < least + rest || (!isNegative && ticks - rest == least)) return std::nullopt;
    return TimeSpan{isNegative ? ticks - rest : rest - ticks};
}

std::string TimeSpan::ToText() const {
    uint64_t size = Ticks < 0 ? -static_cast<uint64_t>(Ticks) : static_cast<uint64_t>(Ticks);
    uint64_t seconds = size / PerSecond, days = seconds / 86400;
    return fmt::format("{}{}{:02}:{:02}:{:02}{}", Ticks < 0 ? "-" : "", days ? fmt::format("{}.", days) : "",
        seconds / 3600 % 24, seconds / 60 % 60, seconds % 60, FractionText(size % PerSecond));
}

DateTime DateTime::From(const Calendar& c) {
    auto days = date::sys_days(date::year(c.Year) / c.Month / c.Day).time_since_epoch().count();
    return {UnixEpoch().Ticks + days * TicksOfDay + (c.Hour * 3600 + c.Minute * 60 + c.Second) * TimeSpan::PerSecond};
}

DateTime::Calendar DateTime::ToCalendar() const {
    int64_t days = Ticks / TicksOfDay - UnixEpoch().Ticks / TicksOfDay;
    date::sys_days day{date::days(days)};
    date::year_month_day ymd(day);
    TimeSpan time = TimeOfDay();
    return {int(ymd.year()), int(unsigned(ymd.month())), int(unsigned(ymd.day())), time.Hours(), time.Minutes(),
        time.Seconds(), int(date::weekday(day).c_encoding())};
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    Scanner scan{text};
    Calendar c;
    int64_t fraction = 0, offset = 0;
    if (!scan.Number(c.Year, 4, 4) || !scan.Take('-') || !scan.Number(c.Month, 2, 2) || !scan.Take('-') ||
        !scan.Number(c.Day, 2, 2))
        return std::nullopt;
    if (!date::year_month_day(date::year(c.Year) / c.Month / c.Day).ok() || c.Year < 1) return std::nullopt;
    if (scan.Take('T') || scan.Take(' ')) {
        if (!scan.Number(c.Hour, 2, 2) || !scan.Take(':') || !scan.Number(c.Minute, 2, 2)) return std::nullopt;
        if (scan.Take(':') && (!scan.Number(c.Second, 2, 2) || !scan.Fraction(fraction))) return std::nullopt;
        if (c.Hour > 23 || c.Minute > 59 || c.Second > 59) return std::nullopt;
        if (!scan.Take('Z') && !scan.Text.empty()) {
            bool isWest = scan.Take('-');
            int hours = 0, minutes = 0;
            if ((!isWest && !scan.Take('+')) || !scan.Number(hours, 2, 2) || hours > 14) return std::nullopt;
            scan.Take(':');
            if (!scan.Text.empty() && (!scan.Number(minutes, 2, 2) || minutes > 59)) return std::nullopt;
            offset = (hours * 60 + minutes) * (isWest ? -60 : 60) * TimeSpan::PerSecond;
        }
    }
    if (!scan.Text.empty()) return std::nullopt;
    return From(c) + TimeSpan{fraction - offset};
}

std::string DateTime::ToText() const {
    Calendar c = ToCalendar();
    return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}{}Z", c.Year, c.Month, c.Day, c.Hour, c.Minute, c.Second,
        FractionText(Ticks % TimeSpan::PerSecond));
}

// ---- As HTTP writes it

namespace {

constexpr std::string_view WeekDays = "SunMonTueWedThuFriSat", Months = "JanFebMarAprMayJunJulAugSepOctNovDec";

}  // namespace

std::optional<DateTime> DateTime::ParseHttp(std::string_view text) {
    Scanner scan{text.substr(std::min(text.size(), text.find(' ')))};
    Calendar c;
    if (!scan.Take(' ') || !scan.Number(c.Day, 2, 2) || !scan.Take(' ')) return std::nullopt;
    size_t month = Months.find(scan.Text.substr(0, 3));
    if (scan.Text.size() < 3 || month == Months.npos || month % 3) return std::nullopt;
    c.Month = static_cast<int>(month) / 3 + 1;
    scan.Text.remove_prefix(3);
    if (!scan.Take(' ') || !scan.Number(c.Year, 4, 4) || !scan.Take(' ') || !scan.Number(c.Hour, 2, 2) ||
        !scan.Take(':') || !scan.Number(c.Minute, 2, 2) || !scan.Take(':') || !scan.Number(c.Second, 2, 2) ||
        scan.Text != " GMT" || !date::year_month_day(date::year(c.Year) / c.Month / c.Day).ok() || c.Hour > 23 ||
        c.Minute > 59 || c.Second > 60)
        return std::nullopt;
    return From(c);
}

std::string DateTime::ToHttpText() const {
    Calendar c = ToCalendar();
    return fmt::format("{}, {:02} {} {:04} {:02}:{:02}:{:02} GMT", WeekDays.substr(c.DayOfWeek * 3, 3), c.Day,
        Months.substr((c.Month - 1) * 3, 3), c.Year, c.Hour, c.Minute, c.Second);
}

}  // namespace Engine

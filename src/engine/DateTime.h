#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// A length of time in steps of 100 ns. Written "[-][d.]hh:mm:ss[.fffffff]".
struct TimeSpan {
    int64_t Ticks = 0;

    static constexpr int64_t PerSecond = 10'000'000;

    static constexpr TimeSpan FromSeconds(double seconds) { return {static_cast<int64_t>(seconds * PerSecond)}; }
    static constexpr TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static constexpr TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static constexpr TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }
    static std::optional<TimeSpan> Parse(std::string_view text);

    constexpr double TotalSeconds() const { return static_cast<double>(Ticks) / PerSecond; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }
    // The whole parts, as in "2 days, 3 hours": each carries the sign of the span.
    constexpr int Days() const { return static_cast<int>(Ticks / PerSecond / 86400); }
    constexpr int Hours() const { return static_cast<int>(Ticks / PerSecond / 3600 % 24); }
    constexpr int Minutes() const { return static_cast<int>(Ticks / PerSecond / 60 % 60); }
    constexpr int Seconds() const { return static_cast<int>(Ticks / PerSecond % 60); }
    std::string ToText() const;

    constexpr auto operator<=>(const TimeSpan&) const = default;
    constexpr TimeSpan operator+(TimeSpan other) const { return {Ticks + other.Ticks}; }
    constexpr TimeSpan operator-(TimeSpan other) const { return {Ticks - other.Ticks}; }
    constexpr TimeSpan operator-() const { return {-Ticks}; }
};

// A moment in UTC, counted in steps of 100 ns since 0001-01-01. An unset date is 0, "never" is `Max()`.
// Written "2024-05-01T13:45:10.1234567Z"; the fraction only when it isn't zero.
struct DateTime {
    int64_t Ticks = 0;

    // Fields of the calendar, for reading and writing dates by hand.
    struct Calendar {
        int Year = 1, Month = 1, Day = 1, Hour = 0, Minute = 0, Second = 0;
        int DayOfWeek = 1;  // Sunday is 0
    };

    static constexpr DateTime Max() { return {3'155'378'975'999'999'999}; }
    static constexpr DateTime UnixEpoch() { return {621'355'968'000'000'000}; }
    static constexpr DateTime FromUnixSeconds(int64_t seconds) {
        return {UnixEpoch().Ticks + seconds * TimeSpan::PerSecond};
    }
    static DateTime From(const Calendar& calendar);
    // Reads the written form, also with an offset, and with neither (which means UTC).
    static std::optional<DateTime> Parse(std::string_view text);
    // As HTTP writes it: "Wed, 01 May 2024 13:45:10 GMT".
    static std::optional<DateTime> ParseHttp(std::string_view text);

    constexpr int64_t UnixSeconds() const { return (Ticks - UnixEpoch().Ticks) / TimeSpan::PerSecond; }
    constexpr DateTime Date() const { return {Ticks - Ticks % (86400 * TimeSpan::PerSecond)}; }
    constexpr TimeSpan TimeOfDay() const { return {Ticks % (86400 * TimeSpan::PerSecond)}; }
    Calendar ToCalendar() const;
    std::string ToText() const;
    std::string ToHttpText() const;

    constexpr auto operator<=>(const DateTime&) const = default;
    // Sums end at the calendar's two ends instead of running over.
    constexpr DateTime operator+(TimeSpan span) const {
        if (span.Ticks > Max().Ticks - Ticks) return Max();
        return {span.Ticks < -Ticks ? 0 : Ticks + span.Ticks};
    }
    constexpr DateTime operator-(TimeSpan span) const { return *this + -span; }
    constexpr TimeSpan operator-(DateTime other) const { return {Ticks - other.Ticks}; }
};

}  // namespace Engine

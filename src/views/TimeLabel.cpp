/*
 * Turns a span of time into a text id, a tag and a number, which ShowIn then puts into a localized
 * label.
 */
#include "views/TimeLabel.h"

#include "foundation/LocalizationObject.h"

#include <algorithm>

namespace ZVK {

void TimeLabel::ShowIn(LocalizationObject& label) const {
    // Labels without a number have an empty tag and set no value.
    if (!Tag.empty()) label.SetTagValue(Tag, std::to_string(Amount));
    label.SetStringID(Id);
}

TimeLabel InLargestUnit(const char* start, Engine::TimeSpan time) {
    auto say = [start](const char* unit, const char* tag, double amount) {
        return TimeLabel{start + std::string(unit), tag, static_cast<int>(amount)};
    };
    // The largest unit that reaches 1 wins, and the cast drops the rest: 36 hours become "DAY"
    // with 1.
    if (time.TotalDays() >= 1) return say("DAY", "[day]", time.TotalDays());
    if (time.TotalHours() >= 1) return say("HOUR", "[hour]", time.TotalHours());
    if (time.TotalMinutes() >= 1) return say("MINUTE", "[minute]", time.TotalMinutes());
    return say("SECOND", "[second]", std::max(0.0, time.TotalSeconds()));
}

TimeLabel AvailabilityLabel(std::optional<Engine::TimeSpan> left) {
    if (!left) return {"LABEL_AVAILABILITY_NO_LIMIT", "", 0};
    // Half a second would otherwise read as 0 seconds.
    bool isOver = *left < Engine::TimeSpan::FromSeconds(1);
    return isOver ? TimeLabel{"LABEL_AVAILABILITY_NONE", "", 0} : InLargestUnit("LABEL_AVAILABILITY_", *left);
}

TimeLabel ShortAvailabilityLabel(Engine::TimeSpan left) {
    if (left.TotalDays() >= 1) return {"LABEL_EVENT_AVAILABILITY_DAYS", "[value]", left.Days()};
    if (left.TotalHours() >= 1) return {"LABEL_EVENT_AVAILABILITY_HOURS", "[value]", left.Hours()};
    if (left.TotalMinutes() >= 1) return {"LABEL_EVENT_AVAILABILITY_MINUTES", "[value]", left.Minutes()};
    // Seconds carry no number here: 40 seconds and 5 give the same label, while zero or less
    // counts as unavailable.
    return {left > Engine::TimeSpan() ? "LABEL_EVENT_AVAILABILITY_SECONDS" : "LABEL_EVENT_UNAVAILABLE", "", 0};
}

}  // namespace ZVK

#pragma once

#include "engine/DateTime.h"

#include <optional>
#include <string>

namespace ZVK {

class LocalizationObject;

// A length of time in its largest whole unit, as a text with a tag of its own.
struct TimeLabel {
    std::string Id, Tag;
    int Amount = 0;
    void ShowIn(LocalizationObject& label) const;
};
// `start` is what the ids of the four texts begin with; they end with DAY, HOUR, MINUTE and SECOND.
TimeLabel InLargestUnit(const char* start, Engine::TimeSpan time);

// How long an event goes on; nothing for one without an end.
TimeLabel AvailabilityLabel(std::optional<Engine::TimeSpan> left);
// The same in short, for its button and its card.
TimeLabel ShortAvailabilityLabel(Engine::TimeSpan left);

}  // namespace ZVK

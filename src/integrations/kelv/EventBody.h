#pragma once

#include "engine/DateTime.h"
#include "foundation/AnalyticSignals.h"

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Kelv {

using namespace Engine;

class Params;

// A value of an event, written as it travels: JSON in plain ASCII. Dates become texts without their fractions.
struct EventValue {
    std::string Json;  // empty when there is none

    EventValue() = default;
    EventValue(std::string_view text);
    EventValue(const std::string& text) : EventValue(std::string_view(text)) {}
    EventValue(const char* text) : EventValue(std::string_view(text)) {}
    template <class T>
        requires std::is_arithmetic_v<T>
    EventValue(T number) : Json(Write(number)) {}
    EventValue(DateTime moment);
    EventValue(const Params& object);
    EventValue(const std::vector<EventValue>& list);
    EventValue(const ZVK::EventPayload::Value& value);

    bool operator==(const EventValue&) const = default;

private:
    static std::string Write(bool value) { return value ? "true" : "false"; }
    static std::string Write(float value);
    static std::string Write(double value);
    template <class T>
    static std::string Write(T number) {
        return std::to_string(number);
    }
};

// Names and values, in the order in which they were added.
class Params {
public:
    using Values = Dictionary<std::string, EventValue>;

    Params() = default;
    Params(std::initializer_list<Values::value_type> values);
    explicit Params(const ZVK::EventPayload& payload);

    // Replaces the value of that name; none changes nothing.
    Params& AddParam(std::string_view name, EventValue value);
    EventValue GetParam(std::string_view name) const { return _params.ValueOr(name, {}); }
    // Adds what isn't there yet.
    Params& Merge(const Params& others);
    const Values& AsDictionary() const { return _params; }
    std::string AsJson() const;
    void Clear() { _params.clear(); }

private:
    Values _params;
};

// What an event says: `RecordEvent("tutorialStarted", {{"id", 1}})`.
using EventBody = Params;

}  // namespace Kelv

#pragma once

#include "foundation/AnalyticSignals.h"

#include <string>
#include <utility>
#include <vector>

// How vendors want events: their names, and what their values may be.

namespace QXT {

using ZVK::EventPayload;

enum class AnalyticValueType { Invalid, Numeric, String };

struct AnalyticFormat {
    static AnalyticValueType GetAnalyticValueType(const EventPayload::Value& value);
    static float GetNumericAnalyticValue(const EventPayload::Value& value);       // 0 for what is no number
    static std::string GetStringAnalyticValue(const EventPayload::Value& value);  // empty for what is no text
    static std::string ToText(const EventPayload::Value& value);                  // of any kind
    static std::string ToCamelCase(std::string text);                             // the first letter only
    static std::string ToCapitalizedCase(std::string text);                       // likewise
    static std::string ToCamelCaseFormat(std::string_view text);                  // each piece between dots
};

// "qxt.session.firstPlay" becomes "Qxt_Session_FirstPlay", with 40 characters at most.
struct FirebaseAnalyticFormat {
    static std::string FormatEventName(std::string_view name);
    static std::string FormatUserProperties(std::string_view name) { return FormatEventName(name); }
    static std::string ClampString(std::string text);
    static EventPayload GetSanitizedPayload(const EventPayload& payload);
};

// The same with 140 characters: of a longer one both ends stay.
struct FacebookAnalyticFormat {
    static std::string FormatEventName(std::string_view name);
    static std::string ClampString(std::string text);
    static EventPayload GetSanitizedPayload(const EventPayload& payload) {
        return FirebaseAnalyticFormat::GetSanitizedPayload(payload);
    }
};

struct GameAnalyticEventPayload {
    struct EventValue {
        std::string Event;
        float Value = 0;
    };
    std::vector<EventValue> EventValues;
    std::vector<std::string> Events;
    void AddEventValue(std::string name, float value) { EventValues.push_back({std::move(name), value}); }
    void AddEvent(std::string name) { Events.push_back(std::move(name)); }
};

// Each value is an event of its own there: "shop:bought:amount", of at most five segments with 16 characters each.
struct GameAnalyticFormat {
    static std::string FormatGAEventName(std::string name, std::string_view payloadKey);
    static std::string SanitizeGAEventName(std::string_view name);
    static GameAnalyticEventPayload GetSanitatedGAEventPayload(const std::string& name, const EventPayload& payload);
    static GameAnalyticEventPayload GetSanitatedGAEvent(const std::string& name, float value);
};

}  // namespace QXT

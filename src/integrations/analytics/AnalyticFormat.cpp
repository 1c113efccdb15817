#include "integrations/analytics/AnalyticFormat.h"

#include "engine/Format.h"
#include "engine/Log.h"

#include <cctype>

namespace QXT {

namespace {

std::vector<std::string> SplitName(std::string_view text, char separator) {
    std::vector<std::string> pieces(1);
    for (char letter : text)
        if (letter == separator)
            pieces.emplace_back();
        else
            pieces.back() += letter;
    return pieces;
}

std::string JoinName(const std::vector<std::string>& pieces, char separator) {
    std::string text;
    for (size_t i = 0; i < pieces.size(); ++i) text += (i ? std::string(1, separator) : "") + pieces[i];
    return text;
}

// "economy_earned" as "Economy_Earned"
std::string CapitalizePieces(std::string_view name) {
    std::string text(name);
    bool isFirst = true;
    for (char& letter : text) {
        if (std::exchange(isFirst, letter == '.' || letter == '_'))
            letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
        if (isFirst) letter = '_';
    }
    return text;
}

std::string KeepEnds(const std::string& text, size_t each) {
    return text.substr(0, each) + text.substr(text.size() - each);
}

}  // namespace

// ---- Values

AnalyticValueType AnalyticFormat::GetAnalyticValueType(const EventPayload::Value& value) {
    if (std::holds_alternative<std::string>(value) || std::holds_alternative<bool>(value))
        return AnalyticValueType::String;
    return std::holds_alternative<int64_t>(value) ? AnalyticValueType::Invalid : AnalyticValueType::Numeric;
}

float AnalyticFormat::GetNumericAnalyticValue(const EventPayload::Value& value) {
    if (auto number = std::get_if<int32_t>(&value)) return static_cast<float>(*number);
    if (auto number = std::get_if<double>(&value)) return static_cast<float>(*number);
    auto number = std::get_if<float>(&value);
    return number ? *number : 0;
}

std::string AnalyticFormat::GetStringAnalyticValue(const EventPayload::Value& value) {
    return GetAnalyticValueType(value) == AnalyticValueType::String ? ToText(value) : "";
}

std::string AnalyticFormat::ToText(const EventPayload::Value& value) {
    return std::visit([](const auto& given) { return Engine::Format("{}", given); }, value);
}

std::string AnalyticFormat::ToCamelCase(std::string text) {
    if (!text.empty()) text[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(text[0])));
    return text;
}

std::string AnalyticFormat::ToCapitalizedCase(std::string text) {
    if (!text.empty()) text[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(text[0])));
    return text;
}

std::string AnalyticFormat::ToCamelCaseFormat(std::string_view text) {
    auto pieces = SplitName(text, '.');
    for (auto& piece : pieces) piece = ToCamelCase(std::move(piece));
    return JoinName(pieces, '.');
}

// ---- The vendors'

std::string FirebaseAnalyticFormat::FormatEventName(std::string_view name) {
    return ClampString(CapitalizePieces(name));
}
std::string FacebookAnalyticFormat::FormatEventName(std::string_view name) {
    return ClampString(CapitalizePieces(name));
}

std::string FirebaseAnalyticFormat::ClampString(std::string text) {
    if (text.size() <= 40) return text;
    Engine::Log::Info(
        "Firebase Event Name is too long (max 40 characters). Event Segment is now altered. Invalid data : {0}", text);
    text.resize(40);
    return text;
}

std::string FacebookAnalyticFormat::ClampString(std::string text) {
    if (text.size() <= 140) return text;
    Engine::Log::Info(
        "Facebook Event Name is too long (max 140 characters). Event Segment is now altered. Invalid data : {0}", text);
    return KeepEnds(text, 70);
}

EventPayload FirebaseAnalyticFormat::GetSanitizedPayload(const EventPayload& payload) {
    EventPayload clean;
    for (const auto& [key, value] : payload.GetData())
        if (key.empty())
            Engine::Log::Info("Event Payload contain empty Key, This item is Removed");
        else
            clean.Add(key, value);
    return clean;
}

std::string GameAnalyticFormat::FormatGAEventName(std::string name, std::string_view payloadKey) {
    if (!payloadKey.empty()) name += "." + std::string(payloadKey);
    for (char& letter : name)
        if (letter == '.') letter = ':';
    return name;
}

std::string GameAnalyticFormat::SanitizeGAEventName(std::string_view name) {
    auto segments = SplitName(name, ':');
    if (segments.size() > 5) {
        std::string all;
        for (const auto& segment : segments) all += segment + " // ";
        Engine::Log::Info(
            "Game Analytics cannot have more than 5 segments. Event Name is now altered. Misspelled GA event-name "
            "might occur. Invalid data : {0}",
            all);
        for (size_t i = 5; i < segments.size(); ++i) segments[4] += segments[i];
        segments.resize(5);
    }
    for (auto& segment : segments) {
        if (segment.size() <= 16) continue;
        Engine::Log::Info(
            "GA Event Name is too long (max 16 characters). Event Segment is now altered. Invalid data : {0}", segment);
        segment = KeepEnds(segment, 8);
    }
    return JoinName(segments, ':');
}

GameAnalyticEventPayload GameAnalyticFormat::GetSanitatedGAEventPayload(
    const std::string& name, const EventPayload& payload) {
    GameAnalyticEventPayload events;
    for (const auto& [key, value] : payload.GetData()) {
        std::string full = FormatGAEventName(name, key);
        switch (AnalyticFormat::GetAnalyticValueType(value)) {
            case AnalyticValueType::Numeric:
                events.AddEventValue(SanitizeGAEventName(full), AnalyticFormat::GetNumericAnalyticValue(value));
                break;
            case AnalyticValueType::String:
                events.AddEvent(SanitizeGAEventName(FormatGAEventName(full, AnalyticFormat::ToText(value))));
                break;
            case AnalyticValueType::Invalid: break;
        }
    }
    return events;
}

GameAnalyticEventPayload GameAnalyticFormat::GetSanitatedGAEvent(const std::string& name, float value) {
    GameAnalyticEventPayload event;
    event.AddEventValue(SanitizeGAEventName(name), value);
    return event;
}

}  // namespace QXT

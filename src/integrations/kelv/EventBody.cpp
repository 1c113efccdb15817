/*
 * Writes event values and their containers as JSON. An EventValue turns into text as soon as it is
 * made, so Params only has to join finished pieces, and a Params nested in another is a snapshot
 * that later changes don't reach. An empty Json means that there is no value, and AddParam skips
 * it.
 */
#include "integrations/kelv/EventBody.h"

#include "engine/Format.h"
#include "engine/Utf8.h"

#include <charconv>

namespace Kelv {

namespace {

void AppendEscaped(std::string& out, uint32_t unit) { out += Format("\\u{:04x}", unit); }

void AppendLetter(std::string& out, uint32_t letter) {
    switch (letter) {
        case '"': out += "\\\""; return;
        case '\\': out += "\\\\"; return;
        case '\b': out += "\\b"; return;
        case '\f': out += "\\f"; return;
        case '\n': out += "\\n"; return;
        case '\r': out += "\\r"; return;
        case '\t': out += "\\t"; return;
    }
    if (letter >= 0x20 && letter < 0x7f) {
        out += static_cast<char>(letter);
    } else if (letter < 0x10000) {
        AppendEscaped(out, letter);
    } else {
        AppendEscaped(out, 0xd800 + ((letter - 0x10000) >> 10));
        AppendEscaped(out, 0xdc00 + ((letter - 0x10000) & 0x3ff));
    }
}

// The service compares digests of what is sent, byte by byte, so none of it may be changed on the way: all is ASCII.
std::string ToAsciiJson(std::string_view bytes) {
    auto isPlain = [](char letter) { return letter >= ' ' && letter < '\x7f' && letter != '"' && letter != '\\'; };
    if (std::ranges::all_of(bytes, isPlain)) return '"' + std::string(bytes) + '"';  // as nearly everything is
    std::string text = ToUtf8(bytes), out = "\"";
    for (size_t at = 0; at < text.size();) {
        size_t length = CharacterLength(text, at);
        uint32_t letter = static_cast<unsigned char>(text[at]);
        // Drops the length bits of the first byte; each further byte adds six bits. For 0xc3 0xa9
        // the mask is 0x1f, and 3 << 6 | 0x29 makes 0xe9.
        if (length > 1) letter &= 0x7fu >> length;
        for (size_t i = 1; i < length; ++i) letter = letter << 6 | (static_cast<unsigned char>(text[at + i]) & 0x3f);
        AppendLetter(out, letter);
        at += length;
    }
    return out + '"';
}

template <class T>
std::string ToDecimal(T number) {
    // JSON has no way to write infinity or NaN.
    if (!std::isfinite(number)) return "null";
    T size = std::abs(number);
    bool isHandy = size == 0 || (size > T(1e-5) && size < T(1e15));
    char digits[64];
    auto end = std::to_chars(
        digits, std::end(digits), number, isHandy ? std::chars_format::fixed : std::chars_format::scientific);
    return {digits, end.ptr};
}

}  // namespace

EventValue::EventValue(std::string_view text) : Json(ToAsciiJson(text)) {}
// Ticks beyond the last whole second are taken off before the moment becomes text.
EventValue::EventValue(DateTime moment)
    : EventValue(DateTime{moment.Ticks - moment.Ticks % TimeSpan::PerSecond}.ToText()) {}
EventValue::EventValue(const Params& object) : Json(object.AsJson()) {}
EventValue::EventValue(const std::vector<EventValue>& list) {
    // Json is empty only before the first value, which therefore gets the bracket and the others a
    // comma.
    for (const EventValue& value : list) Json += (Json.empty() ? "[" : ",") + value.Json;
    Json += Json.empty() ? "[]" : "]";
}
EventValue::EventValue(const ZVK::EventPayload::Value& value)
    : EventValue(std::visit([](const auto& given) { return EventValue(given); }, value)) {}

// Float has its own version because the shortest digits depend on the type: 0.1f gives "0.1", but
// widened to double it would give a long tail.
std::string EventValue::Write(float value) { return ToDecimal(value); }
std::string EventValue::Write(double value) { return ToDecimal(value); }

Params::Params(std::initializer_list<Values::value_type> values) {
    for (const auto& [name, value] : values) AddParam(name, value);
}
Params::Params(const ZVK::EventPayload& payload) {
    for (const auto& [name, value] : payload.GetData()) AddParam(name, value);
}

Params& Params::AddParam(std::string_view name, EventValue value) {
    if (!value.Json.empty()) _params[name] = std::move(value);
    return *this;
}

Params& Params::Merge(const Params& others) {
    // What is here wins: {"a":1} merged with {"a":2,"b":3} keeps 1 and gains "b".
    for (const auto& [name, value] : others._params)
        if (!_params.Contains(name)) _params[name] = value;
    return *this;
}

std::string Params::AsJson() const {
    std::string json = "{";
    for (const auto& [name, value] : _params)
        json += (json.size() > 1 ? "," : "") + ToAsciiJson(name) + ":" + value.Json;
    return json + "}";
}

}  // namespace Kelv

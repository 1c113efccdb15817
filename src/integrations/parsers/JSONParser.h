#pragma once

#include "engine/Json.h"

namespace QXT {

using namespace Engine;

// JSON for tools, whose files people read, too. Enumerations are numbers in it, also as the keys of dictionaries.
class JSONParser {
public:
    // `pretty` has a line for each member, and two spaces for each level.
    template <class T>
    static std::string ToJSON(const T& value, bool pretty = false) {
        std::string json = WriteJson(value, TypeNames::WhereNeeded, EnumKeys::Numbers);
        return pretty ? Indent(json) : json;
    }
    static std::string ToJSON(const JsonValue& value, bool pretty = false) {
        return pretty ? Indent(value.ToJson()) : value.ToJson();
    }

    // Null for an empty text, and for one that is something else.
    template <class T>
    static std::shared_ptr<T> FromJSON(std::string_view text) {
        return ReadJson<T>(text);
    }
    template <class T>
    static std::shared_ptr<std::vector<T>> FromJSONArray(std::string_view text) {
        return ReadJson<std::vector<T>>(text);
    }
    // Fills what the text names; the rest stays.
    template <class T>
    static void FromJSONOverwrite(std::string_view text, T& object) {
        ReadJson(text, *T::Record().Type, &object);
    }
    static JsonValue ParseGenericJSON(std::string_view text) { return JsonValue::Parse(text); }

private:
    static std::string Indent(std::string_view json);
};

}  // namespace QXT

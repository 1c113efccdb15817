#pragma once

#include "engine/Record.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Reading and writing records as JSON. Members are named as their fields, enumerations travel as numbers, dates as
// text. An object whose class differs from the declared one names it in its first member, `$type`; when reading, that
// may only pick a class derived from the declared one.

namespace Engine {

// Makes the record classes of a table known by name. Tables are collected once, before anything is read.
void AddRecords(const RecordTable& table);

struct JsonReading {
    // Told of everything that couldn't be read. A member keeps its value then, an element is left out of its list or
    // dictionary, and reading goes on.
    std::function<void(std::string_view problem)> Warn;
    // Content files may hold comments and trailing commas, and their problems come with the line.
    bool IsContent = false;
    // Fills a field whose text names something outside of the file: an object of the scene, a picture, another file.
    std::function<bool(const FieldType& type, void* field, std::string_view name)> Resolve;
};

enum class TypeNames : uint8_t { WhereNeeded, Always };
enum class EnumKeys : uint8_t { Names, Numbers };  // of dictionaries; both can be read

// Fills a value of any type that a field may have; `RecordInfo::Type` stands for a record whose class is known only at
// run time. False when nothing was read: the text is "null", holds something of another kind, or isn't JSON. Only in
// the last case `problem` says what is wrong and where, and the value may be half filled; without a `problem`, `Warn`
// is told. Bytes that aren't UTF-8 are read as U+FFFD.
bool ReadJson(std::string_view text, const FieldType& type, void* value, const JsonReading& how = {},
    std::string* problem = nullptr);
std::string WriteJson(const FieldType& type, const void* value, TypeNames names = TypeNames::WhereNeeded,
    EnumKeys keys = EnumKeys::Names);

// For records, and for lists and dictionaries of them. Null when nothing was read.
template <class T>
std::shared_ptr<T> ReadJson(std::string_view text, const JsonReading& how = {}, std::string* problem = nullptr) {
    auto value = std::make_shared<T>();
    return ReadJson(text, Detail::FieldTypeOf<T>, value.get(), how, problem) ? value : nullptr;
}
template <class T>
std::string WriteJson(const T& value, TypeNames names = TypeNames::WhereNeeded, EnumKeys keys = EnumKeys::Names) {
    return WriteJson(Detail::FieldTypeOf<T>, &value, names, keys);
}

// Any JSON, for content whose shape isn't a record's. Members keep their order.
class JsonValue {
public:
    enum class Kind : uint8_t { Null, Bool, Number, Text, List, Object };
    struct Member;

    // Reads a content file. Null, with the place of the fault in `problem`, when it isn't JSON.
    static JsonValue Parse(std::string_view text, std::string* problem = nullptr);

    Kind What = Kind::Null;
    double Number = 0;  // also of a bool
    std::string Text;
    std::vector<JsonValue> Items;
    std::vector<Member> Members;

    const JsonValue* Find(std::string_view name) const;
    JsonValue* Find(std::string_view name) { return const_cast<JsonValue*>(std::as_const(*this).Find(name)); }
    explicit operator bool() const { return What != Kind::Null; }
    std::string ToJson() const;
};
struct JsonValue::Member {
    std::string Name;
    JsonValue Value;
};

}  // namespace Engine

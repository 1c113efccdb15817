#pragma once

#include "engine/DateTime.h"
#include "engine/Dictionary.h"
#include "engine/ForEach.h"

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

// Records: plain structs that are read from and written to JSON. A record lists its fields once:
//
//     struct RewardItem { int32_t Amount = 0; RECORD(RewardItem, Amount) };
//     struct HeroReward : RewardItem { std::string HeroId; RECORD_OF(HeroReward, RewardItem, HeroId) };
//
// The list fills a run-time description that one reader and one writer walk (engine/Json.h), so a further record costs
// next to nothing to compile. Fields may be numbers, bools, text, enumerations, dates, time spans, `AnyValue`, other
// records, and vectors, dictionaries, optionals and shared pointers of these.
//
// A test fails where a member isn't listed. One that shall stay out says so on its line: `int _sum;  // unlisted: …`.
//
// A record that other records derive from, and that stands in fields under its base's name, is a family: its base lists
// its fields with RECORD_FAMILY. Families are held by shared pointer, and travel with the name of their class.

namespace Engine {

class RecordClass;
struct RecordInfo;
class SceneObject;

// Any JSON value, kept as its text. Empty means null.
struct AnyValue {
    std::string Json;
    bool operator==(const AnyValue&) const = default;
};

enum class FieldKind : uint8_t {
    Bool,
    Int8,
    UInt8,
    Int16,
    UInt16,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Float,
    Double,
    Text,
    Enum,
    Date,
    Span,
    Any,
    Record,    // another record, as a value
    Pointer,   // std::shared_ptr of a record
    Optional,  // std::optional of anything but a pointer
    List,      // std::vector
    Map,       // Dictionary
    // Only layouts fill these, see engine/Component.h:
    Reference,  // Ref of a scene object or component
    Picture,    // a Sprite, by the id of its picture
};

// The names of an enumeration, from ENUM_NAMES.
struct EnumInfo {
    struct Value {
        std::string_view Name;
        int64_t Number;
    };
    std::string_view Name;
    std::span<const Value> Values;

    std::string_view NameOf(int64_t number) const;
    std::optional<int64_t> NumberOf(std::string_view name) const;
};

// The name of an enumeration's value.
template <class T>
std::string_view NameOf(T value) {
    return EnumInfoOf(value).NameOf(static_cast<int64_t>(value));
}

// How the reader and the writer handle a field, whatever its type.
struct FieldType {
    FieldKind Kind;
    uint32_t Size = 0;
    const FieldType* Element = nullptr;  // of an optional, a list, and of a map's values; an enumeration's number
    const FieldType* Key = nullptr;      // of a map: text, a number or an enumeration
    const RecordInfo& (*Record)() = nullptr;
    const EnumInfo& (*Enum)() = nullptr;

    // Pointer: `Get` gives the record or null, `Set` takes one made by its `RecordInfo`.
    // Optional: `Get` gives the value or null, `Add` makes it.
    // List: `At`, `Count`, `Add` appends.
    // Map: `At` and `KeyAt` by position, `AddKey` finds or adds the value of a key.
    // `Clear` empties any of these, and `TakeBack` undoes the last `Add` or `AddKey` that made something.
    const void* (*Get)(const void* field) = nullptr;
    void (*Set)(void* field, const std::shared_ptr<void>& owner, void* record) = nullptr;
    size_t (*Count)(const void* field) = nullptr;
    const void* (*At)(const void* field, size_t index) = nullptr;
    const void* (*KeyAt)(const void* field, size_t index) = nullptr;
    void* (*Add)(void* field) = nullptr;
    void* (*AddKey)(void* field, const void* key) = nullptr;
    void (*TakeBack)(void* field) = nullptr;
    void (*Clear)(void* field) = nullptr;
    // Pointer to a family: the class of the record that it really holds.
    const std::type_info& (*Actual)(const void* record) = nullptr;
    // Reference: takes the object, or its component of the wanted class. False when it has none.
    bool (*Assign)(void* field, SceneObject& target) = nullptr;
    bool IsOptional = false;
};

struct FieldInfo {
    std::string_view Name;
    size_t Offset;
    const FieldType* Type;
};

// The description of one record class.
struct RecordInfo {
    std::string_view Name;  // the class name without its namespace
    const std::type_info* TypeId;
    const FieldType* Type;              // of a field that holds such a record
    const RecordInfo& (*Base)();        // null for a record without one
    size_t (*BaseOffset)();             // where the base lies in it
    std::span<const FieldInfo> Fields;  // its own, in order of declaration; the base's come first on the wire
    std::shared_ptr<void> (*Create)();  // null for an abstract class
    std::atomic<RecordClass*>& Class;   // see engine/RecordClass.h

    bool IsA(const RecordInfo& ancestor) const;
    // Where the part of an ancestor lies in it.
    size_t OffsetOf(const RecordInfo& ancestor) const;
};

// The record classes of one module of the server, found by the type names that travel. Each file of records lists its
// classes in a table of this kind, and one function collects the tables (records/Records.h).
struct RecordTable {
    std::string_view Namespace;  // such as "ZVK.Shared"
    std::string_view Module;     // such as "zvk.shared"
    std::span<const RecordInfo& (*const)()> Records;
};

namespace Detail {

template <class T>
concept HasRecord = requires { typename T::RecordSelf; };

template <class T>
constexpr FieldType DescribeField();
template <class T>
inline constexpr FieldType FieldTypeOf = DescribeField<T>();

// Types of fields that are described where they are defined.
template <class T>
struct CustomField {};
template <class T>
struct Pointed {};
template <class T>
struct Pointed<std::shared_ptr<T>> {
    using Type = T;
};
template <class T>
struct Pointed<std::shared_ptr<const T>> {
    using Type = T;
};
template <class T>
struct Listed {};
template <class T>
struct Listed<std::vector<T>> {
    using Type = T;
};
template <class T>
struct Perhaps {};
template <class T>
struct Perhaps<std::optional<T>> {
    using Type = T;
};
template <class T>
struct Mapped {};
template <class K, class V>
struct Mapped<Dictionary<K, V>> {
    using Key = K;
    using Value = V;
};

template <class T>
constexpr FieldKind NumberKind() {
    if constexpr (std::is_same_v<T, bool>)
        return FieldKind::Bool;
    else if constexpr (std::is_same_v<T, float>)
        return FieldKind::Float;
    else if constexpr (std::is_same_v<T, double>)
        return FieldKind::Double;
    else {
        constexpr int byte = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 2 : sizeof(T) == 4 ? 4 : 6;
        return static_cast<FieldKind>(static_cast<int>(FieldKind::Int8) + byte + (std::is_signed_v<T> ? 0 : 1));
    }
}

template <class T>
constexpr FieldType DescribeField() {
    if constexpr (std::is_arithmetic_v<T>)
        return {.Kind = NumberKind<T>(), .Size = sizeof(T)};
    else if constexpr (std::is_same_v<T, std::string>)
        return {.Kind = FieldKind::Text, .Size = sizeof(T)};
    else if constexpr (std::is_same_v<T, DateTime>)
        return {.Kind = FieldKind::Date, .Size = sizeof(T)};
    else if constexpr (std::is_same_v<T, TimeSpan>)
        return {.Kind = FieldKind::Span, .Size = sizeof(T)};
    else if constexpr (std::is_same_v<T, AnyValue>)
        return {.Kind = FieldKind::Any, .Size = sizeof(T)};
    else if constexpr (std::is_enum_v<T>)
        return {.Kind = FieldKind::Enum,
            .Size = sizeof(T),
            .Element = &FieldTypeOf<std::underlying_type_t<T>>,
            .Enum = []() -> const EnumInfo& { return EnumInfoOf(T()); }};
    else if constexpr (requires { CustomField<T>::Describe(); })
        return CustomField<T>::Describe();
    else if constexpr (HasRecord<T>) {
        static_assert(std::is_same_v<typename T::RecordSelf, T>, "this record must list its own fields with RECORD_OF");
        return {.Kind = FieldKind::Record, .Size = sizeof(T), .Record = &T::Record};
    } else if constexpr (requires { typename Pointed<T>::Type; }) {
        using Target = typename Pointed<T>::Type;
        static_assert(std::is_same_v<typename Target::RecordSelf, Target>, "this record must list its own fields");
        FieldType type{.Kind = FieldKind::Pointer, .Size = sizeof(T), .Record = &Target::Record};
        type.Get = [](const void* field) -> const void* { return static_cast<const T*>(field)->get(); };
        type.Set = [](void* field, const std::shared_ptr<void>& owner, void* record) {
            *static_cast<T*>(field) = std::shared_ptr<Target>(owner, static_cast<Target*>(record));
        };
        type.Clear = [](void* field) { static_cast<T*>(field)->reset(); };
        if constexpr (std::is_polymorphic_v<Target>)
            type.Actual = [](const void* record) -> const std::type_info& {
                return typeid(*static_cast<const Target*>(record));
            };
        return type;
    } else if constexpr (requires { typename Perhaps<T>::Type; }) {
        FieldType type{
            .Kind = FieldKind::Optional, .Size = sizeof(T), .Element = &FieldTypeOf<typename Perhaps<T>::Type>};
        type.Get = [](const void* field) -> const void* {
            auto& value = *static_cast<const T*>(field);
            return value ? &*value : nullptr;
        };
        type.Add = [](void* field) -> void* { return &static_cast<T*>(field)->emplace(); };
        type.Clear = type.TakeBack = [](void* field) { static_cast<T*>(field)->reset(); };
        return type;
    } else if constexpr (requires { typename Listed<T>::Type; }) {
        static_assert(!std::is_same_v<T, std::vector<bool>>, "use std::vector<uint8_t>");
        FieldType type{.Kind = FieldKind::List, .Size = sizeof(T), .Element = &FieldTypeOf<typename Listed<T>::Type>};
        type.Count = [](const void* field) { return static_cast<const T*>(field)->size(); };
        type.At = [](const void* field, size_t i) -> const void* { return &(*static_cast<const T*>(field))[i]; };
        type.Add = [](void* field) -> void* { return &static_cast<T*>(field)->emplace_back(); };
        type.TakeBack = [](void* field) { static_cast<T*>(field)->pop_back(); };
        type.Clear = [](void* field) { static_cast<T*>(field)->clear(); };
        return type;
    } else {
        using Key = typename Mapped<T>::Key;  // an error here: a field of this type can't be read or written
        FieldType type{.Kind = FieldKind::Map,
            .Size = sizeof(T),
            .Element = &FieldTypeOf<typename Mapped<T>::Value>,
            .Key = &FieldTypeOf<Key>};
        type.Count = [](const void* field) { return static_cast<const T*>(field)->size(); };
        type.At = [](const void* field, size_t i) -> const void* {
            return &(static_cast<const T*>(field)->begin() + static_cast<std::ptrdiff_t>(i))->second;
        };
        type.KeyAt = [](const void* field, size_t i) -> const void* {
            return &(static_cast<const T*>(field)->begin() + static_cast<std::ptrdiff_t>(i))->first;
        };
        type.AddKey = [](void* field, const void* key) -> void* {
            return &(*static_cast<T*>(field))[*static_cast<const Key*>(key)];
        };
        type.TakeBack = [](void* field) { static_cast<T*>(field)->RemoveLast(); };
        type.Clear = [](void* field) { static_cast<T*>(field)->clear(); };
        return type;
    }
}

template <class T>
constexpr auto RecordMaker() -> std::shared_ptr<void> (*)() {
    if constexpr (std::is_abstract_v<T>)
        return nullptr;
    else
        return []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
}

template <class T, class BaseClass>
size_t BaseOffset() {
    auto somewhere = reinterpret_cast<T*>(uintptr_t{1} << 20);  // only for the difference; nothing is read there
    return reinterpret_cast<uintptr_t>(static_cast<BaseClass*>(somewhere)) - reinterpret_cast<uintptr_t>(somewhere);
}

}  // namespace Detail
}  // namespace Engine

#define RECORD_FIELD(Self, Field) {#Field, offsetof(Self, Field), &Engine::Detail::FieldTypeOf<decltype(Self::Field)>},

// The list of fields ends with an empty one, since an array can't have none.
#define RECORD_INFO(Self, BaseRecord, BaseOffset, ...)                                                                 \
    static std::atomic<Engine::RecordClass*> known;                                                                    \
    static constexpr Engine::FieldInfo fields[] = {FOR_EACH(RECORD_FIELD, Lazy, __VA_ARGS__){}};                       \
    static constexpr Engine::RecordInfo info{#Self, &typeid(Lazy), &Engine::Detail::FieldTypeOf<Lazy>, BaseRecord,     \
        BaseOffset, {fields, std::size(fields) - 1}, Engine::Detail::RecordMaker<Lazy>(), known};                      \
    return info;

// `Record` is a template so that only files which use the description pay for it: a header of records is cheap.
#define RECORD(Self, ...)                                                                                              \
public:                                                                                                                \
    using RecordSelf = Self;                                                                                           \
    template <class Lazy = Self>                                                                                       \
    static const Engine::RecordInfo& Record() {                                                                        \
        RECORD_INFO(Self, nullptr, nullptr, __VA_ARGS__)                                                               \
    }

#define RECORD_FAMILY(Self, ...)                                                                                       \
    RECORD(Self, __VA_ARGS__)                                                                                          \
    virtual ~Self() = default;

#define RECORD_OF(Self, BaseClass, ...)                                                                                \
public:                                                                                                                \
    using RecordSelf = Self;                                                                                           \
    template <class Lazy = Self>                                                                                       \
    static const Engine::RecordInfo& Record() {                                                                        \
        static_assert(std::is_same_v<BaseClass::RecordSelf, BaseClass>, "the base must list its own fields");          \
        RECORD_INFO(Self, &BaseClass::Record, (&Engine::Detail::BaseOffset<Lazy, BaseClass>), __VA_ARGS__)             \
    }

// The names of an enumeration, given once after it, in its namespace:
//     enum class CurrencyType { Gold, Soul };
//     ENUM_NAMES(CurrencyType, Gold, Soul)
#define ENUM_VALUE(Self, Value) {#Value, static_cast<int64_t>(Self::Value)},
#define ENUM_NAMES(Self, ...)                                                                                          \
    inline const Engine::EnumInfo& EnumInfoOf(Self) {                                                                  \
        static constexpr Engine::EnumInfo::Value values[] = {FOR_EACH(ENUM_VALUE, Self, __VA_ARGS__)};                 \
        static constexpr Engine::EnumInfo info{#Self, values};                                                         \
        return info;                                                                                                   \
    }

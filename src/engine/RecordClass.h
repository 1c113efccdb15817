#pragma once

#include "engine/Record.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// What the reader and the writer of JSON know of a record class: its fields together with those of its bases, and the
// name that it travels under. Made when it is first asked for, on whichever thread.
class RecordClass {
public:
    static const RecordClass& Of(const RecordInfo& record);
    // The class of a name that travels, or of a bare class name in content; null unless it derives from `declared`.
    static const RecordInfo* Find(std::string_view typeName, const RecordInfo& declared);
    // The class of an object that is held as `declared`; that one itself when no table names the object's own.
    static const RecordInfo& Find(const std::type_info& type, const RecordInfo& declared);

    // `expected` is where the search begins, and then the place after the field found: members mostly come in order.
    // Letter case only matters when two fields differ in nothing else.
    const FieldInfo* FindField(std::string_view name, size_t& expected) const;

    std::vector<FieldInfo> Fields;    // the bases' first; offsets count from the class's own start
    std::vector<std::string> Labels;  // how each field begins on the wire: `,"Name":`
    std::string TypeName;             // such as "ZVK.Shared.HeroNPC, zvk.shared"; empty for a class in no table

private:
    friend void AddRecords(const RecordTable& table);
    explicit RecordClass(const RecordInfo& record);
    static RecordClass& Make(const RecordInfo& record);
};

// Calls `use` with the number that a field holds, in its own type. False when it holds none.
template <class Field, class F>
bool WithNumber(const FieldType& type, Field* field, F use) {
    auto as = [&]<class T>(
                  T) { return use(*static_cast<std::conditional_t<std::is_const_v<Field>, const T, T>*>(field)); };
    switch (type.Kind) {
        case FieldKind::Int8: return as(int8_t());
        case FieldKind::UInt8: return as(uint8_t());
        case FieldKind::Int16: return as(int16_t());
        case FieldKind::UInt16: return as(uint16_t());
        case FieldKind::Int32: return as(int32_t());
        case FieldKind::UInt32: return as(uint32_t());
        case FieldKind::Int64: return as(int64_t());
        case FieldKind::UInt64: return as(uint64_t());
        case FieldKind::Float: return as(float());
        case FieldKind::Double: return as(double());
        default: return false;
    }
}

}  // namespace Engine

#include "engine/Record.h"

namespace Engine {

std::string_view EnumInfo::NameOf(int64_t number) const {
    for (const Value& value : Values)
        if (value.Number == number) return value.Name;
    return {};
}

std::optional<int64_t> EnumInfo::NumberOf(std::string_view name) const {
    for (const Value& value : Values)
        if (value.Name == name) return value.Number;
    return std::nullopt;
}

bool RecordInfo::IsA(const RecordInfo& ancestor) const {
    for (const RecordInfo* record = this; record; record = record->Base ? &record->Base() : nullptr)
        if (record == &ancestor) return true;
    return false;
}

size_t RecordInfo::OffsetOf(const RecordInfo& ancestor) const {
    return this == &ancestor ? 0 : BaseOffset() + Base().OffsetOf(ancestor);
}

}  // namespace Engine

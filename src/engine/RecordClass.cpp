#include "engine/RecordClass.h"

#include "engine/Json.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

namespace Engine {

namespace {

// By the names that travel and by the bare ones, which several namespaces may share.
std::unordered_multimap<std::string, const RecordInfo*>& Names() {
    static std::unordered_multimap<std::string, const RecordInfo*> names;
    return names;
}

std::unordered_map<std::type_index, const RecordInfo*>& Types() {
    static std::unordered_map<std::type_index, const RecordInfo*> types;
    return types;
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c; };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [&](char x, char y) { return lower(x) == lower(y); });
}

}  // namespace

RecordClass::RecordClass(const RecordInfo& record) {
    if (record.Base) {
        Fields = Of(record.Base()).Fields;
        for (FieldInfo& field : Fields) field.Offset += record.BaseOffset();
    }
    Fields.insert(Fields.end(), record.Fields.begin(), record.Fields.end());
    for (const FieldInfo& field : Fields) Labels.push_back(",\"" + std::string(field.Name) + "\":");
}

RecordClass& RecordClass::Make(const RecordInfo& record) {
    if (RecordClass* known = record.Class.load(std::memory_order_acquire)) return *known;
    std::unique_ptr<RecordClass> made(new RecordClass(record));
    RecordClass* known = nullptr;  // unless another thread was faster
    return record.Class.compare_exchange_strong(known, made.get()) ? *made.release() : *known;
}

const RecordClass& RecordClass::Of(const RecordInfo& record) { return Make(record); }

const RecordInfo* RecordClass::Find(std::string_view typeName, const RecordInfo& declared) {
    std::string name(typeName);
    // An older name of the module that defines the replies.
    constexpr std::string_view old = ", Quarn.ZVK.GameServer";
    if (name.ends_with(old)) name.replace(name.size() - old.size(), old.size(), ", zvk.gameserver");
    for (auto [at, end] = Names().equal_range(name); at != end; ++at)
        if (at->second->IsA(declared)) return at->second;
    return nullptr;
}

const RecordInfo& RecordClass::Find(const std::type_info& type, const RecordInfo& declared) {
    if (type == *declared.TypeId) return declared;
    auto found = Types().find(type);
    return found == Types().end() ? declared : *found->second;
}

const FieldInfo* RecordClass::FindField(std::string_view name, size_t& expected) const {
    for (size_t i = 0, at = expected; i < Fields.size(); ++i, ++at) {
        if (at >= Fields.size()) at = 0;
        if (Fields[at].Name != name) continue;
        expected = at + 1;
        return &Fields[at];
    }
    auto found =
        std::find_if(Fields.begin(), Fields.end(), [name](auto& f) { return EqualIgnoringCase(f.Name, name); });
    return found == Fields.end() ? nullptr : &*found;
}

void AddRecords(const RecordTable& table) {
    for (auto record : table.Records) {
        const RecordInfo& info = record();
        if (Types().contains(*info.TypeId)) continue;  // a server may be reading them beside a new client
        std::string name(info.Name);
        std::string& typeName = RecordClass::Make(info).TypeName;
        typeName = std::string(table.Namespace) + '.' + name + ", " + std::string(table.Module);
        Types().emplace(*info.TypeId, &info);
        Names().emplace(typeName, &info);
        Names().emplace(std::move(name), &info);
    }
}

}  // namespace Engine

#include "engine/Content.h"

#include "engine/Json.h"
#include "engine/Log.h"

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

namespace Engine {

std::optional<std::string> Content::Read(std::string_view path) const {
    if (path.empty() || path.front() == '/' || path.find("..") != path.npos) return std::nullopt;
    for (const std::string& folder : _folders) {
        std::ifstream file(folder + "/" + std::string(path), std::ios::binary);
        if (!file) continue;
        std::ostringstream text;
        text << file.rdbuf();
        if (file) return std::move(text).str();
    }
    return std::nullopt;
}

std::vector<std::string> Content::List(std::string_view folder) const {
    std::set<std::string> names;
    for (const std::string& root : _folders) {
        std::error_code none;
        for (const auto& file : std::filesystem::directory_iterator(root + "/" + std::string(folder), none))
            if (file.is_regular_file()) names.insert(std::string(folder) + "/" + file.path().filename().string());
    }
    return {names.begin(), names.end()};
}

std::shared_ptr<void> Content::LoadRecord(const RecordInfo& record, std::string_view path) {
    auto [found, isNew] = _records.try_emplace(std::string(path));
    if (!isNew) return found->second;
    std::string file = std::string(path) + ".json";
    auto text = Read(file);
    if (!text) {
        Log::Error("There is no {}", file);
        return nullptr;
    }
    JsonReading how{
        .Warn = [&file](std::string_view problem) { Log::Error("{}: {}", file, problem); }, .IsContent = true};
    how.Resolve = [this](const FieldType& type, void* field, std::string_view name) {
        if (type.Kind != FieldKind::Pointer) return false;
        auto asset = LoadRecord(type.Record(), name);
        if (asset) type.Set(field, asset, asset.get());
        return asset != nullptr;
    };
    std::string problem = "it holds no record";
    std::shared_ptr<void> value = record.Create();
    if (!ReadJson(*text, *record.Type, value.get(), how, &problem)) {
        Log::Error("{}: {}", file, problem);
        return nullptr;
    }
    return _records[std::string(path)] = value;
}

}  // namespace Engine

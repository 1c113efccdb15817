#include "foundation/StringCollectionManager.h"

#include "engine/Content.h"
#include "engine/Log.h"

#include <algorithm>

namespace ZVK {

void Init(IStringCollection& collection, const StringCollectionPreset& preset) {
    for (const StringGroup& group : preset.Groups) {
        std::string path =
            preset.Name.empty() || group.Name.empty() ? preset.Name + group.Name : preset.Name + "." + group.Name;
        for (const auto& [key, text] : group.Pairs)
            if (!key.empty()) collection.AddString(path + "." + key, text);
    }
}

std::string Get(const IStringCollection::Pairs& pairs, std::string_view key) {
    auto found = std::ranges::find(pairs, key, &std::pair<std::string, std::string>::first);
    return found == pairs.end() || found->second.empty() ? std::string(key) : found->second;
}

void StringCollectionManager::Initialize() {
    for (const std::string& file : _content->List("strings"))
        if (auto preset = _content->Load<StringCollectionPreset>(file.substr(0, file.rfind('.')))) Init(*this, *preset);
}

void StringCollectionManager::AddString(const std::string& path, std::string text) {
    _pairs[path] = std::move(text);
    for (size_t dot = path.find('.', 1); dot != path.npos; dot = path.find('.', dot + 1)) {
        auto& below = _groups[path.substr(0, dot)];
        std::string rest = path.substr(dot + 1);
        if (std::ranges::find(below, rest) == below.end()) below.push_back(std::move(rest));
    }
}

std::string StringCollectionManager::GetString(const std::string& path) const {
    if (const std::string* text = _pairs.Find(path)) return *text;
    std::string possible;
    if (const auto* below = _groups.Find(path)) {
        for (size_t i = 0; i < std::min<size_t>(below->size(), 3); ++i)
            possible += (i ? "," : "") + path + "." + (*below)[i];
        possible += " (" + std::to_string(below->size()) + ")";
    }
    if (possible.empty())
        Log::Warning("Text or group for: {} not found", path);
    else
        Log::Warning("Text for: {} not found\nPossible paths:{}", path, possible);
    return path;
}

IStringCollection::Pairs StringCollectionManager::GetStringPairs(const std::string& path) const {
    Pairs pairs;
    if (const auto* below = _groups.Find(path))
        for (const std::string& rest : *below) pairs.emplace_back(rest, GetString(path + "." + rest));
    return pairs;
}

}  // namespace ZVK

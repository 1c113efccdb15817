#include "bundles/AssetBundle.h"

#include <charconv>

namespace ZVK {

namespace {
constexpr std::string_view Head = "bundle 1\n";
}

std::shared_ptr<const AssetBundle> AssetBundle::Read(std::string name, std::string bytes) {
    std::shared_ptr<AssetBundle> bundle(new AssetBundle(std::move(name), std::move(bytes)));
    return bundle->ReadList() ? bundle : nullptr;
}

bool AssetBundle::ReadList() {
    std::string_view rest = _bytes;
    if (!rest.starts_with(Head)) return false;
    rest.remove_prefix(Head.size());
    std::vector<size_t> sizes;
    for (;;) {
        size_t end = rest.find('\n');
        if (end == rest.npos) return false;
        std::string_view line = rest.substr(0, end);
        rest.remove_prefix(end + 1);
        if (line.empty()) break;
        size_t size = 0;
        auto [after, problem] = std::from_chars(line.data(), line.data() + line.size(), size);
        line.remove_prefix(static_cast<size_t>(after - line.data()));
        if (problem != std::errc() || !line.starts_with(' ')) return false;
        size_t dot = std::min(line.rfind('.'), line.size());
        _assets.push_back(
            {std::string(line.substr(1, dot - 1)), std::string(line.substr(std::min(dot + 1, line.size()))), {}});
        sizes.push_back(size);
    }
    for (size_t i = 0; i < sizes.size(); ++i) {
        if (sizes[i] > rest.size()) return false;
        _assets[i].Bytes = rest.substr(0, sizes[i]);
        rest.remove_prefix(sizes[i]);
    }
    return rest.empty();
}

std::string AssetBundle::Write(const std::map<std::string, std::string>& files) {
    std::string list(Head), contents;
    for (const auto& [name, bytes] : files) {
        list += std::to_string(bytes.size()) + " " + name + "\n";
        contents += bytes;
    }
    return list + "\n" + contents;
}

const AssetBundle::Asset* AssetBundle::Find(std::string_view asset) const {
    for (const Asset& known : _assets)
        if (known.Name == asset) return &known;
    return nullptr;
}

bool AssetBundle::HasAtlas(std::string_view name) const {
    std::string start = std::string(name) + "/";
    return std::any_of(
        _assets.begin(), _assets.end(), [&](const Asset& asset) { return asset.Name.starts_with(start); });
}

}  // namespace ZVK

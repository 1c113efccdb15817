#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ZVK {

// Pictures, sounds and texts in one file, for the client to download.
//
// The file begins with the line "bundle 1". Then comes a line for each asset, with its size in bytes and its file's
// name, as in "5120 CI_0012.png"; an empty line ends the list. The assets follow, one right after the other. An asset
// is asked for without the ending of its file. Those of an atlas are called "ATLAS02/zivi_bg_basic.png".
class AssetBundle {
public:
    struct Asset {
        std::string Name;
        std::string Kind;  // the ending: "png"
        std::string_view Bytes;
    };

    // Null when these bytes are no whole bundle.
    static std::shared_ptr<const AssetBundle> Read(std::string name, std::string bytes);
    static std::string Write(const std::map<std::string, std::string>& files);
    AssetBundle(const AssetBundle&) = delete;

    const std::string& Name() const { return _name; }
    const std::vector<Asset>& Assets() const { return _assets; }
    const Asset* Find(std::string_view asset) const;
    bool HasAtlas(std::string_view name) const;

private:
    AssetBundle(std::string name, std::string bytes) : _name(std::move(name)), _bytes(std::move(bytes)) {}
    bool ReadList();

    std::string _name, _bytes;
    std::vector<Asset> _assets;
};

}  // namespace ZVK

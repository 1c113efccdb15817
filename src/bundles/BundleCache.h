#pragma once

#include "engine/Owner.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace ZVK {

using namespace Engine;

// What the version file says of a bundle. Zeros say nothing.
struct AssetBundleVersionInfo {
    std::string AssetHash = std::string(32, '0');  // the MD5 of its file, in hexadecimal digits
    uint32_t AssetCrc = 0;                         // for older clients
    uint64_t Size = 0;                             // bytes

    // Null when one of the texts isn't what it should be.
    static std::optional<AssetBundleVersionInfo> Read(
        std::string_view crc, std::string_view hash, std::string_view size);
    bool Fits(std::string_view bytes) const;
};

// The bundles that were downloaded, by name and hash. They stay over restarts, until nobody has wanted them for 150
// days. A file appears only when it is whole; one that was damaged since is as good as none.
class BundleCache : public Service {
public:
    BundleCache();  // forgets everything in the end
    explicit BundleCache(std::string folder);
    ~BundleCache() override;

    // Names come from outside: some would lead to files that are none of ours.
    static bool IsSafe(std::string_view bundleName);

    bool Has(const std::string& name, const AssetBundleVersionInfo& version) const;
    std::optional<std::string> Read(const std::string& name, const AssetBundleVersionInfo& version) const;
    // False, with an error in the log, when the disk didn't take it or is nearly full.
    bool Write(const std::string& name, const AssetBundleVersionInfo& version, std::string_view bytes) const;
    void DeleteOtherVersions(const std::string& name, const AssetBundleVersionInfo& version) const;

private:
    std::string PathOf(const std::string& name, const AssetBundleVersionInfo& version) const;

    std::string _folder;
    bool _isPassing = false;
};

}  // namespace ZVK

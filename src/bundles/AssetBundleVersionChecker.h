#pragma once

#include "bundles/BundleCache.h"
#include "engine/Dictionary.h"
#include "engine/Http.h"

#include <vector>

namespace ZVK {

class AssetBundleManager;

// Compares the server's list of bundles, "version.txt", with those that are here. Each line of it has a bundle's name,
// CRC, hash and size, with single blanks between them.
class AssetBundleVersionChecker {
public:
    AssetBundleVersionChecker(
        Http& http, const BundleCache& cache, AssetBundleManager& manager, const std::string& url);

    void Check();   // every frame, until it is done
    void Retry();   // after a failure
    void Finish();  // what was out of date has been downloaded
    uint64_t GetOutOfDateBundlesSize() const;
    // Whether the listed version is here by now.
    bool IsKept(const std::string& name) const { return _cache.Has(name, VersionDict.at(name)); }

    bool IsDone = false, IsUptoDate = false, IsFailed = false;
    Dictionary<std::string, AssetBundleVersionInfo> VersionDict;
    std::vector<std::string> OutOfDateBundles;
    Callback<> OnFailed, OnSuccess;

private:
    void Send();
    bool Read(std::string_view text);
    bool ShouldUpdate();

    Http& _http;
    const BundleCache& _cache;
    AssetBundleManager& _manager;
    const std::string _versionUrl;
    std::shared_ptr<const HttpReply> _request;
};

}  // namespace ZVK

#include "bundles/AssetBundleVersionChecker.h"

#include "bundles/AssetBundleManager.h"
#include "engine/Log.h"

#include <array>

namespace ZVK {

namespace {
constexpr int Timeout = 15;  // seconds for the whole file
}

AssetBundleVersionChecker::AssetBundleVersionChecker(
    Http& http, const BundleCache& cache, AssetBundleManager& manager, const std::string& url)
    : _http(http), _cache(cache), _manager(manager), _versionUrl(url + "/version.txt") {
    Send();
}

void AssetBundleVersionChecker::Send() { _request = _http.Send({.Url = _versionUrl, .Timeout = Timeout}); }

void AssetBundleVersionChecker::Retry() {
    IsFailed = IsDone = false;
    Send();
}

void AssetBundleVersionChecker::Finish() { IsDone = IsUptoDate = true; }

void AssetBundleVersionChecker::Check() {
    if (IsFailed || IsDone || !_request->IsDone) return;
    if (_request->Status != 200) Log::Error("ERROR getting assetbundle version file: {}", _request->Status);
    if (_request->Status != 200 || !Read(_request->Body)) {
        IsFailed = true;
        OnFailed();
        return;
    }
    IsUptoDate = !ShouldUpdate() || _manager.BYPASS_UPDATE;
    IsDone = true;
    OnSuccess();
    _manager.BYPASS_UPDATE = false;
}

bool AssetBundleVersionChecker::Read(std::string_view text) {
    Dictionary<std::string, AssetBundleVersionInfo> versions;
    while (!text.empty()) {
        size_t end = std::min(text.find_first_of("\r\n"), text.size());
        std::string_view line = text.substr(0, end), rest = line;
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.empty()) continue;  // also between the two characters that may end a line

        std::array<std::string_view, 4> fields;  // what is missing stays without data
        for (size_t i = 0; i < fields.size() && rest.data(); ++i) {
            size_t blank = rest.find(' ');
            fields[i] = rest.substr(0, blank);
            rest = blank == rest.npos ? std::string_view() : rest.substr(blank + 1);
        }
        auto version = AssetBundleVersionInfo::Read(fields[1], fields[2], fields[3]);
        if (!version || !BundleCache::IsSafe(fields[0]) || versions.Contains(fields[0])) {
            Log::Error("The assetbundle version file is damaged: {}", line);
            return false;
        }
        versions[fields[0]] = std::move(*version);
    }
    VersionDict = std::move(versions);
    return true;
}

bool AssetBundleVersionChecker::ShouldUpdate() {
    OutOfDateBundles.clear();
    for (const auto& [name, version] : VersionDict) {
        if (_manager.IsLocalBundle(name) || _cache.Has(name, version)) continue;
        _cache.DeleteOtherVersions(name, version);
        OutOfDateBundles.push_back(name);
    }
    return !OutOfDateBundles.empty();
}

uint64_t AssetBundleVersionChecker::GetOutOfDateBundlesSize() const {
    uint64_t size = 0;
    for (const std::string& name : OutOfDateBundles) size += VersionDict.at(name).Size;
    return size;
}

}  // namespace ZVK

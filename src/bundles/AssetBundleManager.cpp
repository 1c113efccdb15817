#include "bundles/AssetBundleManager.h"

#include "bundles/AssetBundleConstant.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "foundation/StringExtensions.h"

#include <iterator>
#include <sstream>

namespace ZVK {

#if defined(__ANDROID__)
const std::string AssetBundleManager::PlatformFolder = "Android";
#elif defined(__APPLE__)
const std::string AssetBundleManager::PlatformFolder = "iOS";
#elif defined(_WIN32)
const std::string AssetBundleManager::PlatformFolder = "StandaloneWindows";
#else
const std::string AssetBundleManager::PlatformFolder = "StandaloneLinux";
#endif

namespace {
constexpr double ManifestPause = 5;  // seconds between two tries
}

void AssetBundleManager::Initialize(const std::string& url) {
    _assetBundleUrl = url + (url.ends_with('/') ? "" : "/") + PlatformFolder;
    _versionChecker = std::make_shared<AssetBundleVersionChecker>(*_http, *_cache, *this, _assetBundleUrl);
}

void AssetBundleManager::Tick() {
    if (!_versionChecker) return;
    if (!_versionChecker->IsDone) {
        auto checker = _versionChecker;  // its listeners may begin a new check
        return checker->Check();
    }
    if (!_versionChecker->IsUptoDate) return;  // a download goes on
    if (!_hasManifest) return LoadManifest();
    for (const auto& operation : _loadOperations) {
        operation->Check();
        if (operation->Bundle) _loadedBundles.push_back(operation->Bundle);
    }
    std::erase_if(_loadOperations, [](const auto& operation) { return operation->IsDone || operation->IsAborted; });
}

// ---- What there is

void AssetBundleManager::LoadManifest() {
    if (!_manifestLoad) {
        if (_clock->Seconds() < _nextManifestLoad) return;
        _nextManifestLoad = _clock->Seconds() + ManifestPause;
        _manifestLoad = Request(PlatformFolder, false);
    }
    _manifestLoad->Check();
    if (!_manifestLoad->IsDone && !_manifestLoad->IsAborted) return;
    auto bundle = std::exchange(_manifestLoad, nullptr)->Bundle;
    if (const AssetBundle::Asset* manifest = bundle ? bundle->Find(MANIFEST_NAME) : nullptr)
        ReadManifest(manifest->Bytes);
}

// A line for each bundle: its name, and the names of those that it depends on.
void AssetBundleManager::ReadManifest(std::string_view text) {
    std::istringstream lines{std::string(text)};
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::vector<std::string> names{std::istream_iterator<std::string>(words), {}};
        std::erase_if(names, [](const std::string& name) { return !BundleCache::IsSafe(name); });
        if (!names.empty()) _dependencies[names.front()] = {names.begin() + 1, names.end()};
    }
    _hasManifest = true;
}

std::vector<std::string> AssetBundleManager::GetAllBundlesWithTag(std::string_view tag) const {
    std::vector<std::string> names;
    if (auto tags = _content->Load<AssetBundleTags>("assetbundle-tag"))
        for (const auto& entry : tags->bundles)
            if (entry.tag == tag) names.push_back(entry.bundleName);
    return names;
}

bool AssetBundleManager::IsLocalBundle(std::string_view name) const {
    return std::ranges::count(GetAllBundlesWithTag(AssetBundleConstant::LOCAL_BUNDLE_TAG), ToLower(name)) > 0;
}

std::unique_ptr<AssetBundleBatchLoader> AssetBundleManager::PreloadAllBundle() {
    return std::make_unique<AssetBundleBatchLoader>(*this, _versionChecker);
}

std::unique_ptr<AssetBundleBatchLoader> AssetBundleManager::PreloadAllBundleWithTag(const std::string& tag) {
    return std::make_unique<AssetBundleBatchLoader>(*this, _versionChecker, tag);
}

// ---- Loading

std::shared_ptr<AssetBundleWebRequestOperation> AssetBundleManager::Request(const std::string& name, bool isKeptOnly) {
    const AssetBundleVersionInfo* version = _versionChecker->VersionDict.Find(name);
    return std::make_shared<AssetBundleWebRequestOperation>(*_http, *_clock, *_cache, name,
        _assetBundleUrl + "/" + name, version ? std::optional(*version) : std::nullopt, isKeptOnly);
}

AssetBundleManager::Operations AssetBundleManager::LoadBundleAsync(const std::string& name) {
    Operations operations;
    AddOperation(name, operations);
    return operations;
}

void AssetBundleManager::AddOperation(const std::string& name, Operations& operations) {
    auto isKnown = [&](const auto& operation) { return operation->BundleName == name; };
    if (std::any_of(operations.begin(), operations.end(), isKnown)) return;
    operations.push_back(Load(name));
    for (const std::string& dependency : _dependencies.ValueOr(name, {})) AddOperation(dependency, operations);
}

std::shared_ptr<AssetBundleLoadOperation> AssetBundleManager::Load(const std::string& name) {
    if (!_dependencies.Contains(name)) {
        auto none = std::make_shared<AssetBundleLoadOperation>(name);
        none->IsDone = true;
        return none;
    }
    if (auto bundle = GetLoadedBundle(name)) return std::make_shared<AssetBundleLoadOperation>(std::move(bundle));
    for (const auto& operation : _loadOperations)
        if (ToLower(operation->BundleName) == ToLower(name)) return operation;
    std::shared_ptr<AssetBundleLoadOperation> operation;
    if (IsLocalBundle(name)) {
        operation = std::make_shared<AssetBundleLoadOperation>(name);
        auto bytes = _content->Read("AssetBundles/" + PlatformFolder + "/" + name);
        if (bytes) operation->Bundle = AssetBundle::Read(name, std::move(*bytes));
        operation->IsDone = true;
    } else {
        operation = Request(name, false);
    }
    _loadOperations.push_back(operation);
    return operation;
}

std::shared_ptr<const AssetBundle> AssetBundleManager::GetLoadedBundle(std::string_view name) const {
    for (const auto& bundle : _loadedBundles)
        if (ToLower(bundle->Name()) == ToLower(name)) return bundle;
    return nullptr;
}

void AssetBundleManager::UnloadAssetBundle(const std::string& name, bool unloadDependencies) {
    auto bundle = GetLoadedBundle(name);
    if (!bundle) return;
    std::erase(_loadedBundles, bundle);
    if (unloadDependencies)
        for (const std::string& dependency : _dependencies.ValueOr(bundle->Name(), {}))
            UnloadAssetBundle(dependency, false);
}

void AssetBundleManager::UnloadAllAssetBundles(const std::vector<std::string>& excluded) {
    std::erase_if(_loadedBundles, [&](const auto& bundle) { return !std::ranges::count(excluded, bundle->Name()); });
}

void AssetBundleManager::AbortAllLoadOperations() {
    for (const auto& operation : _loadOperations) operation->Abort();
    _loadOperations.clear();
}

}  // namespace ZVK

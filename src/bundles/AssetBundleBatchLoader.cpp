#include "bundles/AssetBundleBatchLoader.h"

#include "bundles/AssetBundleLoadOperation.h"
#include "bundles/AssetBundleManager.h"

namespace ZVK {

AssetBundleBatchLoader::AssetBundleBatchLoader(AssetBundleManager& manager,
    std::shared_ptr<AssetBundleVersionChecker> versionChecker, std::optional<std::string> tag)
    : _manager(manager), _versionChecker(std::move(versionChecker)), _bundleTag(std::move(tag)) {}

AssetBundleBatchLoader::~AssetBundleBatchLoader() = default;

std::vector<std::string> AssetBundleBatchLoader::BundlesToLoad() const {
    std::vector<std::string> names = _versionChecker->OutOfDateBundles;
    // The game may have needed some since they were compared.
    std::erase_if(names, [&](const std::string& name) { return _versionChecker->IsKept(name); });
    if (!_bundleTag) return names;
    std::vector<std::string> tagged = _manager.GetAllBundlesWithTag(*_bundleTag);
    std::erase_if(names, [&](const std::string& name) { return !std::ranges::count(tagged, name); });
    return names;
}

uint64_t AssetBundleBatchLoader::CalculatedSizeTotal() const {
    uint64_t size = 0;
    for (const std::string& name : BundlesToLoad()) size += _versionChecker->VersionDict.at(name).Size;
    return size;
}

bool AssetBundleBatchLoader::HasNoRoom() const {
    return std::any_of(
        _activeOps.begin(), _activeOps.end(), [](const auto& operation) { return operation->HasNoRoom(); });
}

void AssetBundleBatchLoader::StartLoading() {
    for (std::string& name : BundlesToLoad()) _assetQueue.push_back(std::move(name));
    _sizeTotal = CalculatedSizeTotal();
}

void AssetBundleBatchLoader::Continue() {
    if (IsFinished()) return;
    for (; _activeOps.size() < MaxActiveDownload && !_assetQueue.empty(); _assetQueue.pop_front())
        _activeOps.push_back(_manager.Request(_assetQueue.front(), true));
    for (const auto& operation : _activeOps) {
        operation->Check();
        if (operation->IsAborted) return Abort();
    }
    std::erase_if(_activeOps, [this](const auto& operation) {
        if (operation->IsDone) _sizeDone += _versionChecker->VersionDict.at(operation->BundleName).Size;
        return operation->IsDone;
    });
    uint64_t size = _sizeDone;
    for (const auto& operation : _activeOps) size += static_cast<uint64_t>(operation->ProgressSize());
    _sizeDownloaded = std::clamp(size, _sizeDownloaded, _sizeTotal);  // what had to begin anew was counted before
    if (!_activeOps.empty() || !_assetQueue.empty()) return;
    _isDownloadDone = true;
    OnDone();
    _versionChecker->Finish();
}

void AssetBundleBatchLoader::Abort() {
    _isDownloadAborted = true;
    for (const auto& operation : _activeOps) operation->Abort();
    OnAborted();
}

void AssetBundleBatchLoader::Retry() {
    if (std::ranges::any_of(_activeOps, [](const auto& operation) { return operation->IsReplaced(); })) {
        _manager.BYPASS_POPUP = true;  // the player has just agreed
        return _versionChecker->Retry();
    }
    _isDownloadAborted = false;
    for (const auto& operation : _activeOps)
        if (operation->IsAborted) operation->Resend();
}

}  // namespace ZVK

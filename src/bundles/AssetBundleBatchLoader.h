#pragma once

#include "bundles/AssetBundleVersionChecker.h"

#include <deque>
#include <optional>

namespace ZVK {

class AssetBundleWebRequestOperation;

// Downloads all that is out of date into the cache, a few bundles at a time. One that fails stops the others, until
// somebody asks to go on; what has arrived by then stays.
class AssetBundleBatchLoader {
public:
    static constexpr size_t MaxActiveDownload = 5;

    // With a tag, only the bundles that carry it.
    AssetBundleBatchLoader(AssetBundleManager& manager, std::shared_ptr<AssetBundleVersionChecker> versionChecker,
        std::optional<std::string> tag = {});
    ~AssetBundleBatchLoader();

    void StartLoading();
    void Continue();  // a step of the download
    // Goes on after an abort. When the server has new bundles by now, they are compared anew instead.
    void Retry();

    bool IsFinished() const { return _isDownloadDone || _isDownloadAborted; }
    float Progress() const { return static_cast<float>(SizeDownloaded()) / static_cast<float>(_sizeTotal); }
    uint64_t SizeDownloaded() const { return _sizeDownloaded; }  // never less than before
    uint64_t SizeTotal() const { return _sizeTotal; }
    uint64_t CalculatedSizeTotal() const;  // known before it starts
    bool HasNoRoom() const;                // on the device, which is why it was aborted

    Callback<> OnDone, OnAborted;

private:
    std::vector<std::string> BundlesToLoad() const;
    void Abort();

    AssetBundleManager& _manager;
    std::shared_ptr<AssetBundleVersionChecker> _versionChecker;
    std::optional<std::string> _bundleTag;
    std::deque<std::string> _assetQueue;
    std::vector<std::shared_ptr<AssetBundleWebRequestOperation>> _activeOps;
    uint64_t _sizeTotal = 0, _sizeDownloaded = 0, _sizeDone = 0;  // bytes
    bool _isDownloadDone = false, _isDownloadAborted = false;
};

}  // namespace ZVK

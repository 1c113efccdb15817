#pragma once

#include "bundles/AssetBundleManager.h"

#include <deque>

namespace ZVK {

// Why an asset couldn't be had.
enum class BundleError {
    EMPTY_NAME = 0,
    CAST_FAILED = 2,  // it is of another kind
    BUNDLE_NOT_FOUND = 3,
    ASSET_NOT_FOUND = 4,
    SUBASSET_NOT_FOUND = 5
};
ENUM_NAMES(BundleError, EMPTY_NAME, CAST_FAILED, BUNDLE_NOT_FOUND, ASSET_NOT_FOUND, SUBASSET_NOT_FOUND)

// Brings the bundles of assets that somebody waits for, with all that they depend on. Each load is answered once, after
// the services and components of a frame; where the answers take long, since pictures are unpacked in them, the rest
// waits for the next frame.
class AssetBundleWorker : public Service, public ILateTickable {
public:
    static constexpr size_t MAX_LOAD_JOB = 300;  // others wait, and begin one in a frame

    using Bundle = std::shared_ptr<const AssetBundle>;
    // `done` gets a bundle that has such an asset, or, with `isAtlas`, pictures of such an atlas.
    void Load(const std::string& bundle, const std::string& asset, bool isAtlas, Callback<Bundle> done,
        Callback<BundleError> failed);
    // For a change of scenes. Whoever still waits is told that there is nothing.
    void ClearJob();
    void LateTick() override;

private:
    struct AssetLoadJob {
        std::string BundleName, AssetName;
        bool IsAtlas;
        Callback<Bundle> OnLoaded;
        Callback<BundleError> OnLoadFailed;
        AssetBundleManager::Operations BundleLoadOps;  // the bundle's own first
    };
    void Answer(const AssetLoadJob& job) const;

    Inject<AssetBundleManager> _manager;
    std::vector<AssetLoadJob> _loadJobs;
    std::deque<AssetLoadJob> _endedJobs;  // to be answered
    std::deque<AssetLoadJob> _loadQueue;
};

}  // namespace ZVK

#pragma once

#include "bundles/AssetBundleBatchLoader.h"
#include "bundles/AssetBundleLoadOperation.h"
#include "engine/Record.h"

namespace Engine {
class Content;
}

namespace ZVK {

// Bundles by tag, as in "assetbundle-tag.json".
struct AssetBundleTags {
    struct Entry {
        std::string bundleName, tag;
        RECORD(Entry, bundleName, tag)
    };
    std::vector<Entry> bundles;
    RECORD(AssetBundleTags, bundles)
};

// Knows all bundles: those that come with the client, those that were downloaded, and those that the server has. It
// keeps what is loaded in memory until somebody unloads it; whoever holds a bundle, or something from it, keeps that.
class AssetBundleManager : public Service, public ITickable {
public:
    // The folder of this platform's bundles. The manifest, which lists them with what each depends on, is called so
    // too.
    static const std::string PlatformFolder;
    static constexpr char MANIFEST_NAME[] = "assetbundlemanifest";

    bool BYPASS_POPUP = false;   // the next download begins without a question
    bool BYPASS_UPDATE = false;  // the next check finds nothing out of date

    // Begins a new check against the server, at the address of all platforms' folders.
    void Initialize(const std::string& url);
    void Tick() override;

    bool IS_VERSION_UPTODATE() const {
        return _versionChecker && _versionChecker->IsDone && _versionChecker->IsUptoDate;
    }
    bool IS_INITIALIZED() const { return _hasManifest && IS_VERSION_UPTODATE(); }  // bundles can be loaded
    AssetBundleVersionChecker& VERSION_CHECKER() { return *_versionChecker; }

    std::unique_ptr<AssetBundleBatchLoader> PreloadAllBundle();
    std::unique_ptr<AssetBundleBatchLoader> PreloadAllBundleWithTag(const std::string& tag);

    std::vector<std::string> GetAllBundlesWithTag(std::string_view tag) const;
    bool IsLocalBundle(std::string_view name) const;
    bool HasBundle(std::string_view name) const { return IS_INITIALIZED() && _dependencies.Contains(name); }

    // The bundle, followed by all that it depends on.
    using Operations = std::vector<std::shared_ptr<AssetBundleLoadOperation>>;
    Operations LoadBundleAsync(const std::string& name);
    std::shared_ptr<AssetBundleWebRequestOperation> Request(const std::string& name, bool isKeptOnly);

    std::shared_ptr<const AssetBundle> GetLoadedBundle(std::string_view name) const;  // in any case
    void UnloadAssetBundle(const std::string& name, bool unloadDependencies);
    void UnloadAllAssetBundles(const std::vector<std::string>& excluded = {});
    void AbortAllLoadOperations();

private:
    void LoadManifest();
    void ReadManifest(std::string_view text);
    void AddOperation(const std::string& name, Operations& operations);
    std::shared_ptr<AssetBundleLoadOperation> Load(const std::string& name);

    Inject<Http> _http;
    Inject<Clock> _clock;
    Inject<Content> _content;
    Inject<BundleCache> _cache;
    std::string _assetBundleUrl;  // of the platform's folder
    std::shared_ptr<AssetBundleVersionChecker> _versionChecker;
    std::shared_ptr<AssetBundleLoadOperation> _manifestLoad;
    double _nextManifestLoad = 0;
    bool _hasManifest = false;
    Dictionary<std::string, std::vector<std::string>> _dependencies;  // of every bundle
    std::vector<std::shared_ptr<const AssetBundle>> _loadedBundles;
    Operations _loadOperations;
};

}  // namespace ZVK

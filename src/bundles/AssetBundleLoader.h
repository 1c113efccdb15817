#pragma once

#include "bundles/AssetBundleWorker.h"
#include "engine/Pictures.h"
#include "engine/Sound.h"
#include "foundation/LoadingSignals.h"
#include "foundation/SpriteLoader.h"

#include <variant>

namespace Engine {
class Image;
class Layouts;
class SceneObject;
}  // namespace Engine

namespace ZVK {

// The way to everything that lies in bundles, by the names of bundle and asset:
//
//     _assets->LoadSprite("zivi/zivi_012_icon", "CI_012", On([this](Sprite icon) { … }));
//
// Each load is answered once, by one of its callbacks, as long as their owner lives.
class AssetBundleLoader : public Service {
public:
    using Failed = Callback<BundleError>;
    using Text = std::shared_ptr<const std::string>;

    // Whether what was loaded once stays in memory.
    bool EnableCaching = false;
    void ClearCache() { _cache.clear(); }
    // A few pictures may stay for the next scene, which often shows them again; many would fill the memory.
    void EndScene();
    void RemoveAssetCache(const std::string& bundle, const std::string& asset) {
        _cache.erase(CreateCachePath(bundle, asset));
    }
    void ClearWorkerJob() { _worker->ClearJob(); }

    // A whole picture. `pivot` is the point that stands at its position; characters stand on their feet.
    void LoadSprite(const std::string& bundle, const std::string& asset, Callback<Sprite> done, Failed failed = {},
        Vector2 pivot = {0.5f, 0.5f});
    void LoadSprite(const std::string& bundle, const std::string& asset, Ref<Image> image, Failed failed = {});
    void LoadSprite(std::string_view path, Ref<Image> image, Failed failed = {});  // "bundle.asset"
    void LoadSpriteCharacter(
        const std::string& bundle, const std::string& asset, Callback<Sprite> done, Failed failed = {}) {
        LoadSprite(bundle, asset, std::move(done), std::move(failed), {0.5f, 1});
    }
    // The cells of a sheet, row by row from the lower left one.
    void LoadSpritesheetCharacter(const std::string& bundle, const std::string& asset, int cellWidth, int cellHeight,
        Callback<std::vector<Sprite>> done, Failed failed = {});
    // A picture of an atlas; null when the atlas has none of that name.
    void LoadSpriteFromAtlas(
        const std::string& bundle, const std::string& atlas, const std::string& asset, Callback<Sprite> done);
    void LoadAudioClip(const std::string& bundle, const std::string& asset, Callback<std::shared_ptr<SoundClip>> done,
        Failed failed = {});
    void LoadTextAsset(const std::string& bundle, const std::string& asset, Callback<Text> done, Failed failed = {});
    // Builds the asset, a layout, below `parent`. Nothing happens when the parent has ended by then.
    void AddChild(Ref<SceneObject> parent, const std::string& bundle, const std::string& asset,
        Callback<SceneObject*> done, Failed failed = {});

    static std::vector<Sprite> Slice(const std::shared_ptr<Texture>& sheet, int cellWidth, int cellHeight);

private:
    using Asset = std::variant<std::shared_ptr<Texture>, std::shared_ptr<SoundClip>, Text>;
    static std::string CreateCachePath(const std::string& bundle, const std::string& asset) {
        return bundle + "." + asset;
    }
    template <class T>
    void Load(const std::string& bundle, const std::string& asset, Callback<T> done, Failed failed);
    Asset Read(const AssetBundle::Asset& asset) const;

    Inject<AssetBundleWorker> _worker;
    Inject<Graphics> _graphics;
    Inject<Layouts> _layouts;
    std::unordered_map<std::string, Asset> _cache;
};

// The first path whose file is called so, ending left out; null when there is none.
const std::string* GetPathFor(const std::vector<std::string>& paths, std::string_view assetName);

// Pictures from the bundles that there are, and baked ones in place of the others.
class BundleSpriteLoader : public BakedSpriteLoader {
public:
    void LoadSprite(const std::string& bundle, const std::string& asset, Callback<Sprite> done) override;
    void LoadSpriteFromAtlas(
        const std::string& bundle, const std::string& atlas, const std::string& asset, Callback<Sprite> done) override;

private:
    Inject<AssetBundleManager> _manager;
    Inject<AssetBundleLoader> _loader;
};

}  // namespace ZVK

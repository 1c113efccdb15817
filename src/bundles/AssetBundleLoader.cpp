#include "bundles/AssetBundleLoader.h"

#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/widgets/Image.h"

namespace ZVK {

namespace {

Sprite MakeSprite(std::shared_ptr<Texture> texture, const Rect& source, Vector2 pivot) {
    auto picture = std::make_shared<Picture>();
    picture->Pixels = std::move(texture);
    picture->Source = source;
    picture->Size = source.Size();
    picture->Pivot = pivot;
    return picture;
}

Sprite MakeSprite(std::shared_ptr<Texture> texture, Vector2 pivot) {
    Rect whole{0, 0, static_cast<float>(texture->Width), static_cast<float>(texture->Height)};
    return MakeSprite(std::move(texture), whole, pivot);
}

}  // namespace

void AssetBundleLoader::EndScene() {
    constexpr int64_t mostPixels = 16 << 20;
    int64_t pixels = 0;
    for (const auto& [path, asset] : _cache)
        if (auto texture = std::get_if<std::shared_ptr<Texture>>(&asset); texture && *texture)
            pixels += int64_t{(*texture)->Width} * (*texture)->Height;
    if (pixels > mostPixels) ClearCache();
}

AssetBundleLoader::Asset AssetBundleLoader::Read(const AssetBundle::Asset& asset) const {
    if (asset.Kind == "png" || asset.Kind == "jpg" || asset.Kind == "svg") return _graphics->LoadTexture(asset.Bytes);
    if (asset.Kind == "ogg" || asset.Kind == "wav") return SoundClip::Read(std::string(asset.Bytes));
    return std::make_shared<const std::string>(asset.Bytes);
}

template <class T>
void AssetBundleLoader::Load(const std::string& bundle, const std::string& asset, Callback<T> done, Failed failed) {
    auto answer = [done, failed](const Asset& loaded) {
        const T* wanted = std::get_if<T>(&loaded);
        if (wanted && *wanted) return done(*wanted);
        failed(BundleError::CAST_FAILED);
    };
    std::string key = CreateCachePath(bundle, asset);
    auto known = _cache.find(key);
    if (EnableCaching && known != _cache.end()) return answer(Asset(known->second));
    auto take = [this, key, asset, answer](const AssetBundleWorker::Bundle& found) {
        Asset loaded = Read(*found->Find(asset));
        if (EnableCaching) _cache.emplace(key, loaded);
        answer(loaded);
    };
    _worker->Load(bundle, asset, false, On(take), failed);
}

void AssetBundleLoader::LoadSprite(
    const std::string& bundle, const std::string& asset, Callback<Sprite> done, Failed failed, Vector2 pivot) {
    auto take = [done, pivot](std::shared_ptr<Texture> texture) { done(MakeSprite(std::move(texture), pivot)); };
    Load<std::shared_ptr<Texture>>(bundle, asset, On(take), std::move(failed));
}

void AssetBundleLoader::LoadSprite(
    const std::string& bundle, const std::string& asset, Ref<Image> image, Failed failed) {
    auto show = [image](const Sprite& sprite) {
        if (image) image->Shown = sprite;
    };
    LoadSprite(bundle, asset, Callback<Sprite>{this, show}, std::move(failed));
}

void AssetBundleLoader::LoadSprite(std::string_view path, Ref<Image> image, Failed failed) {
    size_t dot = std::min(path.find('.'), path.size());
    std::string_view asset = path.substr(std::min(dot + 1, path.size()));
    LoadSprite(std::string(path.substr(0, dot)), std::string(asset.substr(0, asset.find('.'))), std::move(image),
        std::move(failed));
}

void AssetBundleLoader::LoadSpritesheetCharacter(const std::string& bundle, const std::string& asset, int cellWidth,
    int cellHeight, Callback<std::vector<Sprite>> done, Failed failed) {
    auto take = [=](const std::shared_ptr<Texture>& sheet) { done(Slice(sheet, cellWidth, cellHeight)); };
    Load<std::shared_ptr<Texture>>(bundle, asset, On(take), std::move(failed));
}

std::vector<Sprite> AssetBundleLoader::Slice(const std::shared_ptr<Texture>& sheet, int cellWidth, int cellHeight) {
    auto fit = [](int side, int cell) { return cell > 0 ? side / cell : 0; };
    // Some sheets are kept smaller than they were drawn.
    while (
        fit(sheet->Width, cellWidth) * fit(sheet->Height, cellHeight) == 0 && std::max(cellWidth, cellHeight) > 255) {
        cellWidth /= 2;
        cellHeight /= 2;
    }
    std::vector<Sprite> cells;
    int columns = fit(sheet->Width, cellWidth), rows = fit(sheet->Height, cellHeight);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            cells.push_back(MakeSprite(sheet,
                {static_cast<float>(column * cellWidth), static_cast<float>(sheet->Height - (row + 1) * cellHeight),
                    static_cast<float>(cellWidth), static_cast<float>(cellHeight)},
                {0.5f, 1}));
    return cells;
}

void AssetBundleLoader::LoadSpriteFromAtlas(
    const std::string& bundle, const std::string& atlas, const std::string& asset, Callback<Sprite> done) {
    auto take = [=, this](const AssetBundleWorker::Bundle& found) {
        const AssetBundle::Asset* picture = found->Find(atlas + "/" + asset);
        auto texture = picture ? _graphics->LoadTexture(picture->Bytes) : nullptr;
        if (!texture) Log::Warning("Asset:{} not found", asset);
        done(texture ? MakeSprite(texture, {0.5f, 0.5f}) : nullptr);
    };
    auto fail = [done](BundleError error) {
        Log::Warning("{}", NameOf(error));
        done(nullptr);
    };
    _worker->Load(bundle, atlas, true, On(take), On(fail));
}

void AssetBundleLoader::LoadAudioClip(
    const std::string& bundle, const std::string& asset, Callback<std::shared_ptr<SoundClip>> done, Failed failed) {
    Load(bundle, asset, std::move(done), std::move(failed));
}

void AssetBundleLoader::LoadTextAsset(
    const std::string& bundle, const std::string& asset, Callback<Text> done, Failed failed) {
    Load(bundle, asset, std::move(done), std::move(failed));
}

void AssetBundleLoader::AddChild(Ref<SceneObject> parent, const std::string& bundle, const std::string& asset,
    Callback<SceneObject*> done, Failed failed) {
    auto build = [=, this](const Text& layout) {
        if (!parent) return;
        if (SceneObject* made = _layouts->BuildText(bundle + "/" + asset, *layout, *parent)) return done(made);
        failed(BundleError::CAST_FAILED);
    };
    Load<Text>(bundle, asset, On(build), failed);
}

const std::string* GetPathFor(const std::vector<std::string>& paths, std::string_view assetName) {
    for (const std::string& path : paths) {
        std::string_view file = std::string_view(path).substr(path.find_last_of("/\\") + 1);
        size_t dot = file.rfind('.');
        if (dot != file.npos && file.substr(0, dot) == assetName) return &path;
    }
    return nullptr;
}

void BundleSpriteLoader::LoadSprite(const std::string& bundle, const std::string& asset, Callback<Sprite> done) {
    if (!_manager->HasBundle(bundle)) return BakedSpriteLoader::LoadSprite(bundle, asset, std::move(done));
    _loader->LoadSprite(bundle, asset, done, On([done](BundleError) { done(nullptr); }));
}

void BundleSpriteLoader::LoadSpriteFromAtlas(
    const std::string& bundle, const std::string& atlas, const std::string& asset, Callback<Sprite> done) {
    if (_manager->HasBundle(bundle))
        _loader->LoadSpriteFromAtlas(bundle, atlas, asset, std::move(done));
    else
        BakedSpriteLoader::LoadSpriteFromAtlas(bundle, atlas, asset, std::move(done));
}

}  // namespace ZVK

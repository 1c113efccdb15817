#include "foundation/SpriteLoader.h"

#include "foundation/StringExtensions.h"

namespace ZVK {

namespace {

std::string PictureOf(const std::string& bundle, const std::string& asset) {
    if (asset.starts_with("CI_") || asset.starts_with("AC_")) return "hero/" + ToLower(asset.substr(3)) + "/token";
    if (bundle.starts_with("equip_icons/")) return "equip/" + asset;
    if (bundle == "items") return "item/" + asset;
    return bundle + "/" + asset;
}

}  // namespace

void BakedSpriteLoader::LoadSprite(const std::string& bundle, const std::string& asset, Callback<Sprite> done) {
    std::string id = PictureOf(bundle, asset);
    done(_pictures->Has(id) ? _pictures->Get(id) : nullptr);
}

}  // namespace ZVK

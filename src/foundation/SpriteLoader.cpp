#include "foundation/SpriteLoader.h"

#include "foundation/StringExtensions.h"

namespace ZVK {

namespace {

std::string PictureOf(const Pictures& pictures, const std::string& bundle, const std::string& asset) {
    if (asset.size() > 3 && asset[2] == '_') {
        std::string hero = "hero/" + ToLower(asset.substr(3));
        std::string_view kind = std::string_view(asset).substr(0, 2);
        if (kind == "CI" || kind == "AC") return hero + "/token";
        if (kind == "CP") return hero + "/card";
        if (kind == "CD") return hero;
        if (kind == "CG") return hero.substr(0, hero.rfind('_'));
        if (kind == "IL") return "hero/" + ToLower(asset) + "/illustration";
    }
    if (bundle.starts_with("equip_icons/")) return "equip/" + asset;
    if (bundle == "items") return "item/" + asset;
    if (bundle.starts_with("vn/"))
        return (pictures.Has("place" + bundle.substr(2)) ? "place" : "hero") + bundle.substr(2);
    return bundle + "/" + asset;
}

}  // namespace

void BakedSpriteLoader::LoadSprite(const std::string& bundle, const std::string& asset, Callback<Sprite> done) {
    std::string id = PictureOf(*_pictures, bundle, asset);
    done(_pictures->Has(id) ? _pictures->Get(id) : nullptr);
}

}  // namespace ZVK

#pragma once

#include "engine/Pictures.h"
#include "records/HeroDefinitions.h"
#include "records/Heroes.h"

#include <variant>

namespace Engine {
class Layouts;
class SceneObject;
}  // namespace Engine

namespace ZVK {

class AssetBundleLoader;
class AssetBundleManager;
struct ISpriteLoader;
class PlayerHeroes;
class PlayerMemory;
enum class BundleError;

namespace Hero {
class HeroDataLibrary;
class HeroFrontDetail;
}  // namespace Hero

using namespace Engine;

// Whose picture is wanted: the asset id of a skin, a hero of the catalogue in its default skin, or one of the player's
// in what it wears.
using HeroLook = std::variant<std::string, const Hero::HeroFrontData*, const Shared::HeroRosterData*>;

// The pictures of heroes, from downloaded bundles or, for heroes without one, from what the build baked. Each load is
// answered once, perhaps at once; one without a hero isn't. A worn skin that can't be had gives way to the hero's
// default skin, and only when that fails too, `failed` is called.
//
//     _heroSprites->LoadIconSprite(roster.get(), On([this](Sprite icon) { _icon->SetSprite(icon); }));
class HeroSpriteManager : public Service {
public:
    using Done = Callback<Sprite>;
    using Failed = Callback<BundleError>;

    void LoadIconSprite(const HeroLook& of, Done done, Failed failed = {});
    void LoadPotraitSprite(const HeroLook& of, Done done, Failed failed = {});
    void LoadGachaLSprite(const HeroLook& of, Done done, Failed failed = {});  // of summons, large and small
    void LoadGachaSSprite(const HeroLook& of, Done done, Failed failed = {});
    void LoadIllustration(const std::string& assetId, Done done, Failed failed = {});
    void LoadChronicleBanner(const std::string& bannerName, Done done, Failed failed = {});
    // For the hero's own screen: standing, and attacking where there is such a picture.
    void LoadDetailSprites(const HeroLook& of, Callback<std::vector<Sprite>> done, Failed failed = {});
    // Builds the hero's figure for battles below `parent`.
    void LoadBattleCharacter(
        Ref<SceneObject> parent, const HeroLook& of, Callback<SceneObject*> done, Failed failed = {});

    // The asset id of a hero's icon: of its illustration, if the player wants to see those. Empty for an unknown hero.
    std::string CurrentIconSprite(const Shared::HeroRosterData* roster) const;

private:
    using Load = std::function<void(const std::string& assetId, Failed failed)>;
    using WornAssetId = std::string (HeroSpriteManager::*)(const Shared::HeroRosterData*) const;
    struct Kind {
        const char *Bundle, *Asset;
        WornAssetId Worn;  // of one of the player's heroes
    };
    void LoadPicture(const HeroLook& of, const Kind& kind, Done done, Failed failed);
    void LoadLook(const HeroLook& of, WornAssetId worn, const Load& load, Failed failed);
    void LoadSprite(const std::string& bundle, const std::string& asset, Done done, const Failed& failed);
    const Hero::HeroFrontDetail* FindDetail(const Shared::HeroRosterData* roster) const;
    std::string CurrentVisual(const Shared::HeroRosterData* roster) const;
    std::string CurrentIllustration(const Shared::HeroRosterData* roster) const;  // or visual

    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerMemory> _playerMemory;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<ISpriteLoader> _sprites;
    Inject<AssetBundleManager> _bundles;
    Inject<AssetBundleLoader> _loader;
    Inject<Layouts> _layouts;
};

}  // namespace ZVK

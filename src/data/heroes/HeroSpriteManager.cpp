#include "data/heroes/HeroSpriteManager.h"

#include "bundles/AssetBundleConstant.h"
#include "bundles/AssetBundleLoader.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "engine/Format.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "foundation/SpriteLoader.h"
#include "foundation/StringExtensions.h"

namespace ZVK {

using namespace AssetBundleConstant;

namespace {

constexpr int DetailSize = 1024;  // of a picture in the sheet of the hero's screen
constexpr const char* BakedCharacter = "battle/character";

std::string BundleOf(std::string_view format, std::string_view assetId) { return Format(format, ToLower(assetId)); }

}  // namespace

const Hero::HeroFrontDetail* HeroSpriteManager::FindDetail(const Shared::HeroRosterData* roster) const {
    const auto* detail = _playerHeroes->HeroFrontDetails.Find(roster->RosterId);
    return detail ? detail->get() : nullptr;
}

std::string HeroSpriteManager::CurrentIconSprite(const Shared::HeroRosterData* roster) const {
    if (!roster) {
        Log::Error("RosterData Null");
        return {};
    }
    const auto* detail = FindDetail(roster);
    return detail ? detail->GetAssetIdWithPriority(_playerMemory->Setting.IllustAsIconSetting) : "";
}

std::string HeroSpriteManager::CurrentVisual(const Shared::HeroRosterData* roster) const {
    const auto* detail = FindDetail(roster);
    return detail ? detail->CurrentSkinVisualAssetId : "";
}

std::string HeroSpriteManager::CurrentIllustration(const Shared::HeroRosterData* roster) const {
    const auto* detail = FindDetail(roster);
    return detail ? detail->GetAssetIdWithPriority(true) : "";
}

void HeroSpriteManager::LoadLook(const HeroLook& of, WornAssetId worn, const Load& load, Failed failed) {
    if (auto assetId = std::get_if<std::string>(&of)) return load(*assetId, failed);
    if (auto hero = std::get_if<const Hero::HeroFrontData*>(&of)) {
        if (!*hero) return Log::Error("HeroData Null");
        return load((*hero)->DefaultSkinAssetId, failed);
    }
    const auto* roster = std::get<const Shared::HeroRosterData*>(of);
    if (!roster) return Log::Error("RosterData Null");
    const Hero::HeroFrontData* hero = _heroes->TryGetHeroFrontData(roster->HeroId);
    std::string assetId = (this->*worn)(roster);
    if (assetId.empty()) return LoadLook(hero, worn, load, failed);
    load(assetId, On([=, this](BundleError) { LoadLook(hero, worn, load, failed); }));
}

void HeroSpriteManager::LoadSprite(
    const std::string& bundle, const std::string& asset, Done done, const Failed& failed) {
    BundleError problem = _bundles->HasBundle(bundle) ? BundleError::ASSET_NOT_FOUND : BundleError::BUNDLE_NOT_FOUND;
    _sprites->LoadSprite(bundle, asset, On([=](Sprite sprite) { sprite ? done(sprite) : failed(problem); }));
}

void HeroSpriteManager::LoadPicture(const HeroLook& of, const Kind& kind, Done done, Failed failed) {
    auto load = [=, this](const std::string& assetId, const Failed& otherwise) {
        LoadSprite(BundleOf(kind.Bundle, assetId), Format(kind.Asset, assetId), done, otherwise);
    };
    LoadLook(of, kind.Worn, load, failed);
}

void HeroSpriteManager::LoadIconSprite(const HeroLook& of, Done done, Failed failed) {
    LoadPicture(of, {ZiviIcon, "CI_{0}", &HeroSpriteManager::CurrentIconSprite}, done, failed);
}
void HeroSpriteManager::LoadPotraitSprite(const HeroLook& of, Done done, Failed failed) {
    LoadPicture(of, {ZiviBattle, "CP_{0}", &HeroSpriteManager::CurrentIllustration}, done, failed);
}
void HeroSpriteManager::LoadGachaLSprite(const HeroLook& of, Done done, Failed failed) {
    LoadPicture(of, {ZiviGacha, "CG_{0}_L", &HeroSpriteManager::CurrentVisual}, done, failed);
}
void HeroSpriteManager::LoadGachaSSprite(const HeroLook& of, Done done, Failed failed) {
    LoadPicture(of, {ZiviGacha, "CG_{0}_S", &HeroSpriteManager::CurrentVisual}, done, failed);
}

void HeroSpriteManager::LoadIllustration(const std::string& assetId, Done done, Failed failed) {
    // Named like "IL_Pyra_01", where the bundle has only the hero's name.
    if (assetId.size() <= 6) return failed(BundleError::BUNDLE_NOT_FOUND);
    LoadSprite(BundleOf(ZiviIllustration, assetId.substr(3, assetId.size() - 6)), assetId, done, failed);
}

void HeroSpriteManager::LoadChronicleBanner(const std::string& bannerName, Done done, Failed failed) {
    LoadSprite(CHRONICLE_BANNER, bannerName, done, failed);
}

void HeroSpriteManager::LoadDetailSprites(const HeroLook& of, Callback<std::vector<Sprite>> done, Failed failed) {
    auto load = [=, this](const std::string& assetId, const Failed& otherwise) {
        Failed tell = On([=](BundleError problem) {
            Log::Warning("Can't find : {} CD", assetId);
            otherwise(problem);
        });
        std::string bundle = BundleOf(ZiviIcon, assetId), asset = "CD_" + assetId;
        if (_bundles->HasBundle(bundle))
            _loader->LoadSpritesheetCharacter(bundle, asset, DetailSize, DetailSize, done, tell);
        else
            LoadSprite(bundle, asset, On([=](Sprite whole) { done({whole}); }), tell);
    };
    LoadLook(of, &HeroSpriteManager::CurrentIllustration, load, failed);
}

void HeroSpriteManager::LoadBattleCharacter(
    Ref<SceneObject> parent, const HeroLook& of, Callback<SceneObject*> done, Failed failed) {
    auto load = [=, this](const std::string& assetId, const Failed& otherwise) {
        bool isLocal = assetId.empty() || _bundles->IsLocalBundle(BundleOf(ZiviBattle, assetId));
        std::string bundle = isLocal ? BattleCharLocal : BattleChar,
                    asset = Format(BATTLE_CHAR_ASSET_NAME_FORMAT, assetId);
        if (_bundles->HasBundle(bundle)) return _loader->AddChild(parent, bundle, asset, done, otherwise);
        if (!parent) return;
        if (SceneObject* made = _layouts->Build(BakedCharacter, *parent)) return done(made);
        otherwise(BundleError::BUNDLE_NOT_FOUND);
    };
    LoadLook(of, &HeroSpriteManager::CurrentVisual, load, failed);
}

}  // namespace ZVK

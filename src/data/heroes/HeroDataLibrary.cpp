#include "data/heroes/HeroDataLibrary.h"

#include "data/requests/HeroRequests.h"
#include "engine/Log.h"
#include "foundation/LocalizationManager.h"

#include <algorithm>

namespace ZVK::Hero {

std::string DisplayName(const HeroFrontData& hero) {
    const HeroData& data = hero.HeroData;
    return Localize("HERO", data.HeroId + "_NAME", data.Name);
}

void HeroDataLibrary::Initialize() {
    _signalManager->SubscribeOnce<MasterDataVersionCheckedSignal>(this, &HeroDataLibrary::LoadHeroes, Retroactive);
}

void HeroDataLibrary::LoadHeroes() {
    _requestManager->GetAllHeroes(On([this](auto reply) {
        if (!reply->IsSuccess) return;
        LoadPresets();
        _availableHeroes = reply->Heroes;
        LoadVisualData();
    }));
}

void HeroDataLibrary::LoadPresets() {
    for (const auto& hero : _heroesPreset->HeroList) _heroes[hero->HeroData.HeroId] = hero;
    for (const auto& skin : _skinsPreset->AllHeroSkinPreset)
        if (!_skins.Contains(skin->AssetId)) _skins[skin->AssetId] = skin;
}

void HeroDataLibrary::LoadVisualData() {
    _requestManager->GetAllHeroVisualData(On([this](auto reply) {
        if (!reply->IsSuccess) return;
        for (const auto& visual : reply->VisualData) {
            if (_visualData.Contains(visual->AssetId))
                Log::Error("Duplicate AssetId {} Detected", visual->AssetId);
            else
                _visualData[visual->AssetId] = visual;
        }
        _signalManager->Fire(HeroDataLoadedSignal());
    }));
}

const HeroFrontData* HeroDataLibrary::TryGetHeroFrontData(std::string_view heroId) const {
    const auto* hero = _heroes.Find(heroId);
    return hero ? hero->get() : nullptr;
}

const HeroSkinPreset* HeroDataLibrary::GetHeroSkinData(std::string_view assetId) const {
    if (const auto* skin = _skins.Find(assetId)) return skin->get();
    Log::Error("HeroSkin Preset AssetId {} not found", assetId);
    return nullptr;
}

const Shared::HeroVisualDataModel* HeroDataLibrary::GetHeroVisualData(
    std::string_view assetId, bool debugIfNotFound) const {
    if (const auto* visual = _visualData.Find(assetId)) return visual->get();
    if (debugIfNotFound) Log::Error("HeroVisualDataModel AssetId '{}' Not Found", assetId);
    return nullptr;
}

std::vector<int> HeroDataLibrary::Rarities() const {
    std::vector<int> rarities;
    for (const auto& [id, hero] : _heroes)
        if (!std::ranges::count(rarities, hero->HeroData.Star)) rarities.push_back(hero->HeroData.Star);
    return rarities;
}

size_t HeroDataLibrary::CollectableCount() const {
    return static_cast<size_t>(
        std::ranges::count_if(_availableHeroes, [](const auto& hero) { return !hero->HeroId.starts_with("5"); }));
}

}  // namespace ZVK::Hero

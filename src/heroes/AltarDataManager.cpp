#include "heroes/AltarDataManager.h"

#include "data/mudras/Mudras.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/requests/HeroRequests.h"
#include "engine/Log.h"
#include "foundation/GameState.h"
#include "foundation/RecordRules.h"
#include "foundation/StartupSignals.h"
#include "heroes/HeroFeatures.h"
#include "integrations/analytics/AnalyticDataManager.h"

#include <algorithm>

namespace ZVK {

using namespace Shared;

// ---- The tables

void AltarDataManager::Initialize() {
    _signalManager->SubscribeOnce<InitialLoadDoneSignal>(this, &AltarDataManager::LoadTables, Retroactive);
}

void AltarDataManager::LoadTables() {
    auto takeGains = [this](std::shared_ptr<AltarRewardResponse> reply) {
        if (!reply->IsSuccess) return;
        for (const auto& row : reply->AltarRewards) {
            AltarGainData gain{row->Rarity};
            for (const auto& reward : row->Reward.Rewards) {
                if (auto currency = dynamic_cast<const CurrencyRewardItem*>(reward.get()))
                    gain.CurrencyGained[currency->Type] += reward->Amount;
                else if (auto item = dynamic_cast<const GameItemRewardItem*>(reward.get()))
                    gain.ItemGained[item->ItemId] += reward->Amount;
            }
            _gains.push_back(std::move(gain));
        }
        _signalManager->Fire(SacrificeLoadedSignal());
    };
    auto takeRecipes = [this](std::shared_ptr<GetFusionResponse> reply) {
        if (!reply->IsSuccess) return;
        _recipes = reply->Recipes;
        std::ranges::stable_sort(_recipes, std::greater(), &FusionDataModel::Rarity);
        _signalManager->Fire(FusionLoadedSignal());
    };
    _requestManager->SacrificeGain(On(takeGains));
    _requestManager->GetFusion(On(takeRecipes));
}

// ---- The recipe in hand

void AltarDataManager::SetFusionMaterialData(Recipe recipe) {
    _goal = std::move(recipe);
    _sets.clear();
    if (_goal)
        for (const auto& material : _goal->Materials) _sets.push_back({material});
}

void AltarDataManager::SetFusionMaterialHeroes(const Material& material, Heroes heroes) {
    for (FusionMaterialSet& set : _sets)
        if (set.FusionMaterialData.get() == &material) set.HeroMaterialList = heroes;
}

void AltarDataManager::DropLostHeroes() {
    for (FusionMaterialSet& set : _sets)
        std::erase_if(set.HeroMaterialList, [this](const auto& hero) { return !IsAtHome(hero->RosterId); });
}

AltarDataManager::Heroes AltarDataManager::GetHeroMaterialList(const Material& material) const {
    for (const FusionMaterialSet& set : _sets)
        if (set.FusionMaterialData.get() == &material) return set.HeroMaterialList;
    return {};
}

std::shared_ptr<HeroRosterData> AltarDataManager::GetCurrentMainMaterial() const {
    return _sets.empty() || _sets.front().HeroMaterialList.empty() ? nullptr : _sets.front().HeroMaterialList.front();
}

// ---- Who can serve

bool AltarDataManager::IsAtHome(const std::string& rosterId) const {
    return _playerHeroes->HeroRosterDictionary.Contains(rosterId) &&
           !std::ranges::count(_lent->LentRosterIds(), rosterId);
}

bool AltarDataManager::HasGrownMudra(const std::string& rosterId) const {
    auto mudra = _playerBag->GetMudra(rosterId);
    return mudra && Item::GetLevel(*mudra) > 1;
}

bool AltarDataManager::IsInParty(const std::string& rosterId) const {
    return std::ranges::count(_playerMemory->GetPartyMember(Battle::BattleType::Campaign), rosterId) > 0;
}

AltarDataManager::Heroes AltarDataManager::GetPlayerRosterWithFilter(const Material& material) const {
    Heroes fitting;
    for (const auto& owned : _playerHeroes->HeroRosters())
        if (const Hero::HeroFrontData* hero = _heroDataLibrary->TryGetHeroFrontData(owned->HeroId)) {
            if (Fits(material, owned->HeroId, hero->HeroData.Star, hero->HeroData.Faction)) fitting.push_back(owned);
        } else {
            Log::Error("HeroId {} Is Not Registered On HeroLibrary", owned->HeroId);
        }
    return fitting;
}

AltarDataManager::Heroes AltarDataManager::GetFilteredPlayerRosterWithoutDuplicate(const Material& material) const {
    Heroes fitting = GetPlayerRosterWithFilter(material);
    for (const FusionMaterialSet& other : _sets)
        if (other.FusionMaterialData.get() != &material)
            std::erase_if(fitting, [&](const auto& hero) { return std::ranges::count(other.HeroMaterialList, hero); });
    return fitting;
}

bool AltarDataManager::IsPlayerHasEnoughMaterial(const FusionDataModel& recipe) const {
    std::vector<SpecificMaterial> heroes;
    std::vector<RarityMaterial> kinds;
    auto add = [](auto& merged, const auto& material, auto isSame) {
        auto known = std::ranges::find_if(merged, isSame);
        if (known == merged.end())
            merged.push_back(material);
        else
            known->Amount += material.Amount;
    };
    for (const auto& material : recipe.Materials) {
        if (auto hero = dynamic_cast<const SpecificMaterial*>(material.get()))
            add(heroes, *hero, [hero](const auto& known) { return known.HeroId == hero->HeroId; });
        else if (auto kind = dynamic_cast<const RarityMaterial*>(material.get()))
            add(kinds, *kind,
                [kind](const auto& known) { return known.Rarity == kind->Rarity && known.Faction == kind->Faction; });
    }

    Heroes used;
    for (const SpecificMaterial& hero : heroes) {
        Heroes fitting = GetPlayerRosterWithFilter(hero);
        if (static_cast<int>(fitting.size()) < hero.Amount) return false;
        used.insert(used.end(), fitting.begin(), fitting.begin() + hero.Amount);
    }
    return std::ranges::all_of(kinds, [&](const RarityMaterial& kind) {
        auto isFree = [&used](const auto& hero) { return !std::ranges::count(used, hero); };
        return std::ranges::count_if(GetPlayerRosterWithFilter(kind), isFree) >= kind.Amount;
    });
}

// ---- Fusing

void AltarDataManager::FuseZivi(Answer<FusionResponse> done) {
    if (!_goal) return Log::Error("Null Current Fusion Goal");
    std::vector<std::string> ingredients, names;  // the heroes are gone when the reply comes
    for (const FusionMaterialSet& set : _sets)
        for (const auto& hero : set.HeroMaterialList) {
            ingredients.push_back(hero->RosterId);
            if (auto data = _heroDataLibrary->TryGetHeroFrontData(hero->HeroId))
                names.push_back(PlayerHeroes::NameForAnalytics(*data));
        }
    auto goal = _heroDataLibrary->TryGetHeroFrontData(_goal->HeroId);
    auto track = [=, this](std::shared_ptr<FusionResponse> reply) {
        if (reply->IsSuccess) {
            for (const std::string& name : names) _analytics->TrackHeroModify_Retire(name);
            if (goal) _analytics->TrackHeroModify_Fusion(PlayerHeroes::NameForAnalytics(*goal));
        }
        done(reply);
    };
    _playerHeroes->FuseZivi(_goal->HeroId, ingredients, On(track));
}

}  // namespace ZVK

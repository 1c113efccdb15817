#pragma once

#include "data/requests/Endpoint.h"
#include "foundation/SignalManager.h"
#include "records/HeroMessages.h"

namespace ZVK {

class AnalyticDataManager;
struct AltarRequestManager;
struct IHeroFrontLibrary;
struct ILentHeroes;
class PlayerBag;
class PlayerHeroes;
class PlayerMemory;

struct SacrificeLoadedSignal : ISignal {};
struct FusionLoadedSignal : ISignal {};

// What retiring a hero of a rarity yields.
struct AltarGainData {
    int Rarity = 0;
    Dictionary<Shared::CurrencyType, int32_t> CurrencyGained;
    Dictionary<std::string, int32_t> ItemGained;
};

// The place of one material of the recipe that the player prepares, and the heroes put there.
struct FusionMaterialSet {
    std::shared_ptr<Shared::FusionMaterial> FusionMaterialData;
    std::vector<std::shared_ptr<Shared::HeroRosterData>> HeroMaterialList;
};

// The altar, where heroes are retired, and new ones are made of several. It knows the recipes, and keeps the one that
// the player prepares. Materials are told apart by their records, not by what stands in them.
class AltarDataManager : public Service, public IInitializable {
public:
    using Recipe = std::shared_ptr<Shared::FusionDataModel>;
    using Material = Shared::FusionMaterial;
    using Heroes = std::vector<std::shared_ptr<Shared::HeroRosterData>>;

    void Initialize() override;

    const std::vector<AltarGainData>& AltarGainDataList() const { return _gains; }
    const std::vector<Recipe>& FusionRecipeList() const { return _recipes; }  // the rarest first

    // The recipe in hand; null drops it. Its first material is the main one, whose level goes on to the new hero.
    void SetFusionMaterialData(Recipe recipe);
    void ResetFusionData() { SetFusionMaterialData(nullptr); }
    const Recipe& CurrentFusionGoal() const { return _goal; }
    const std::vector<FusionMaterialSet>& FusionMaterialSetList() const { return _sets; }

    void SetFusionMaterialHeroes(const Material& material, Heroes heroes);
    void DropLostHeroes();  // those who aren't at home any more
    Heroes GetHeroMaterialList(const Material& material) const;
    // Null until one is chosen.
    std::shared_ptr<Shared::HeroRosterData> GetCurrentMainMaterial() const;
    // The player's heroes that can serve as a material, and those of them that no other place holds already.
    Heroes GetPlayerRosterWithFilter(const Material& material) const;
    Heroes GetFilteredPlayerRosterWithoutDuplicate(const Material& material) const;

    bool IsAtHome(const std::string& rosterId) const;       // neither gone nor lent
    bool HasGrownMudra(const std::string& rosterId) const;  // which is lost with the hero
    bool IsInParty(const std::string& rosterId) const;      // that of the campaign
    // Whether the player has the heroes for it, however busy they are.
    bool IsPlayerHasEnoughMaterial(const Shared::FusionDataModel& recipe) const;
    void FuseZivi(Answer<FusionResponse> done);

private:
    void LoadTables();

    Inject<SignalManager> _signalManager;
    Inject<AltarRequestManager> _requestManager;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerBag> _playerBag;
    Inject<PlayerMemory> _playerMemory;
    Inject<ILentHeroes> _lent;
    Inject<AnalyticDataManager> _analytics;
    std::vector<AltarGainData> _gains;
    std::vector<Recipe> _recipes;
    Recipe _goal;
    std::vector<FusionMaterialSet> _sets;
};

}  // namespace ZVK

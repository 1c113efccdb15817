#include "../data/PlayerWorld.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "heroes/AltarDataManager.h"
#include "heroes/LevelUpDataManager.h"

#include <algorithm>

using namespace ZVK;
using namespace ZVK::Shared;

namespace {

using Roster = AltarDataManager::Heroes;

template <class T>
std::shared_ptr<T> Material(auto value, int amount) {
    auto material = std::make_shared<T>();
    if constexpr (std::is_same_v<T, SpecificMaterial>)
        material->HeroId = value;
    else
        std::tie(material->Rarity, material->Faction) = value;
    material->Amount = amount;
    return material;
}

// Players begin with five heroes "050", and with enough to raise them.
struct HeroRulesTest : PlayerWorld {
    HeroRulesTest()
        : PlayerWorld([](Server::Tables& tables) {
              auto& heroes = tables.NewPlayer.Heroes.Heroes;
              std::erase_if(heroes, [](const auto& hero) { return hero->HeroId == "050"; });
              for (int i = 0; i < 5; ++i) {
                  heroes.push_back(std::make_shared<HeroRosterData>());
                  heroes.back()->HeroId = "050";
                  heroes.back()->Level = 1;
              }
              for (auto type : {CurrencyType::Gold, CurrencyType::XP, CurrencyType::Soul})
                  tables.NewPlayer.Currency.Currencies[type] = 1000000;
          }) {}
    AltarDataManager& Altar() { return Get<AltarDataManager>(); }
};

TEST_F(HeroRulesTest, RaisingAHeroCostsWhatTheTablesSay) {
    Login();
    auto& costs = Get<LevelUpDataManager>();
    auto hero = Get<PlayerHeroes>().HeroRosters().front();
    int gold = Player().GetCurrency(CurrencyType::Gold), level = hero->Level;
    Wait<HeroLevelUpResponse>([&](auto done) { Get<PlayerHeroes>().LevelUpHero(hero->RosterId, done, 3); });
    ASSERT_EQ(hero->Level, level + 3);
    EXPECT_EQ(Get<PlayerHeroes>().HeroFrontDetails.at(hero->RosterId)->Equipments().size(), 4u);
    float expected = 0;
    for (int i = level; i < hero->Level; ++i) expected += costs.LevelUpCost().at(static_cast<size_t>(i)).GoldCost;
    EXPECT_EQ(gold - Player().GetCurrency(CurrencyType::Gold), expected);
    EXPECT_LE(hero->Level, costs.RankUpCost().at(static_cast<size_t>(hero->Rank)).LevelLimit);
}

TEST_F(HeroRulesTest, ANewHeroIsMadeOfFourOthers) {
    Login();
    EXPECT_FALSE(Altar().AltarGainDataList().empty());
    const auto& recipes = Altar().FusionRecipeList();
    EXPECT_TRUE(std::ranges::is_sorted(recipes, std::greater(), &FusionDataModel::Rarity));
    auto recipe = *std::ranges::find(recipes, "083", &FusionDataModel::HeroId);
    ASSERT_TRUE(Altar().IsPlayerHasEnoughMaterial(*recipe));

    Altar().SetFusionMaterialData(recipe);
    EXPECT_EQ(Altar().GetCurrentMainMaterial(), nullptr);
    std::string last;
    for (const auto& material : recipe->Materials) {
        Roster fitting = Altar().GetFilteredPlayerRosterWithoutDuplicate(*material);
        EXPECT_EQ(fitting.size(), material == recipe->Materials[0] ? 5u : 4u);  // nobody serves twice
        fitting.resize(static_cast<size_t>(material->Amount));
        Altar().SetFusionMaterialHeroes(*material, fitting);
        last = fitting.back()->RosterId;
    }
    Get<PlayerMemory>().SetPartyMember(Battle::BattleType::Campaign, {"", last});
    size_t before = Get<PlayerHeroes>().HeroRosters().size();
    auto fused = Wait<FusionResponse>([&](auto done) { Altar().FuseZivi(done); });
    EXPECT_TRUE(fused->IsSuccess);
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosters().size(), before - 3);
    ASSERT_EQ(std::ranges::count(Get<PlayerHeroes>().HeroRosters(), "083", &HeroRosterData::HeroId), 1);
    auto made = *std::ranges::find(Get<PlayerHeroes>().HeroRosters(), "083", &HeroRosterData::HeroId);
    EXPECT_EQ(Get<PlayerMemory>().GetPartyMember(Battle::BattleType::Campaign)[1], made->RosterId);
    EXPECT_FALSE(Altar().IsPlayerHasEnoughMaterial(*recipe));

    Altar().ResetFusionData();
    ExpectErrorLine("Null Current Fusion Goal");
    Altar().FuseZivi({});
}

TEST_F(HeroRulesTest, MaterialsAreCountedTogether) {
    Login();
    const Hero::HeroData& copy = Get<Hero::HeroDataLibrary>().TryGetHeroFrontData("050")->HeroData;
    std::pair alike(copy.Star, copy.Faction);
    int others = static_cast<int>(Altar().GetPlayerRosterWithFilter(*Material<RarityMaterial>(alike, 1)).size()) - 5;
    struct {
        std::vector<std::shared_ptr<FusionMaterial>> Materials;
        bool IsEnough;
    } cases[] = {
        {{}, true},
        {{Material<SpecificMaterial>("050", 2), Material<SpecificMaterial>("050", 3)}, true},
        {{Material<SpecificMaterial>("050", 3), Material<SpecificMaterial>("050", 3)}, false},
        // Whom a recipe names can't stand for his kind, too.
        {{Material<SpecificMaterial>("050", 3), Material<RarityMaterial>(alike, 2 + others)}, true},
        {{Material<SpecificMaterial>("050", 3), Material<RarityMaterial>(alike, 3 + others)}, false},
    };
    for (const auto& [materials, isEnough] : cases) {
        FusionDataModel recipe;
        recipe.Materials = materials;
        EXPECT_EQ(Altar().IsPlayerHasEnoughMaterial(recipe), isEnough) << materials.size();
    }
}

}  // namespace

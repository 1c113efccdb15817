#include "World.h"
#include "data/campaign/CampaignDataManager.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemCollectionService.h"
#include "data/items/ItemExtensions.h"
#include "engine/Json.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StartupSignals.h"
#include "simulation/SkillDataLibrary.h"

using namespace ZVK;
using Hero::EquipSlotType;

namespace {

struct CatalogueTest : World {
    CatalogueTest() {
        Presets = [](Container& container) {
            container.BindInstance<const AllHeroesPreset>(ReadJson<AllHeroesPreset>(R"({"HeroList": [
                {"HeroData": {"HeroId": "001", "Name": "Old Ki", "Star": 3, "Skills": ["s"]}},
                {"HeroData": {"HeroId": "502", "Name": "Wisp", "Star": 5}, "DefaultSkinAssetId": "wisp"},
                {"HeroData": {"HeroId": "001", "Name": "Ki", "Star": 3, "Skills": ["s"], "PrimaryStatus":
                    {"Health": 1000, "Attack": 100, "Defense": 50, "Speed": 10}}}]})"));
            container.BindInstance<const AllSkillsPreset>(ReadJson<AllSkillsPreset>(R"({"SkillList": [
                {"SkillId": "s", "Type": "Permanent", "PermanentMods": [{"Stat": "Health", "Value": 10}]}]})"));
        };
        Start();
        Get<SignalManager>().Fire(GameValidationDoneSignal());
        EXPECT_TRUE(RunUntil([this] {
            return Get<SignalManager>().IsInHistory<HeroDataLoadedSignal>() &&
                   Get<SignalManager>().IsInHistory<ItemDataLoadedSignal>();
        }));
    }
};

TEST_F(CatalogueTest, HeroesAndItemsAreFound) {
    auto& heroes = Get<Hero::HeroDataLibrary>();
    auto& items = Get<Item::ItemDataLibrary>();
    EXPECT_EQ(heroes.TryGetHeroFrontData("001")->HeroData.Name, "Ki");
    EXPECT_EQ(heroes.GetAllData().begin()->first, "001");
    EXPECT_EQ(heroes.TryGetHeroFrontData(""), nullptr);
    EXPECT_EQ(heroes.Rarities(), (std::vector{3, 5}));

    EXPECT_EQ(items.GetItemEquipment(EquipSlotType::Body, 5)->ItemId, "ARM05");
    EXPECT_EQ(items.GetItemEquipment("TCK001"), nullptr);
    EXPECT_EQ(items.GetItemStats("WPN01", -1).at(Hero::StatType::Attack), -12);
    EXPECT_EQ(items.GetItemStats("WPN01").size(), 9u);
    EXPECT_TRUE(items.GetSpecializedItemStat(EquipSlotType::Head, "WPN01").empty());
    EXPECT_EQ(items.GetSpecializedItemStat(EquipSlotType::Weapon, "WPN01").size(), 2u);

    Shared::RewardDataModel reward;
    reward.Rewards = {std::make_shared<Shared::CurrencyRewardItem>(Shared::CurrencyType::Gold, 100),
        std::make_shared<Shared::GameItemRewardItem>(), std::make_shared<Shared::GameItemRewardItem>()};
    static_cast<Shared::GameItemRewardItem&>(*reward.Rewards[1]).ItemId = "SHA0001";
    static_cast<Shared::GameItemRewardItem&>(*reward.Rewards[2]).ItemId = "UNKNOWN";
    auto named = Item::GetItemsFromRewards(items, reward);
    EXPECT_EQ(named.at("Gold")->Name, "Gold");
    EXPECT_EQ(named.at("SHA0001")->ItemId, "SHA0001");
    EXPECT_EQ(named.size(), 2u);
}

TEST_F(CatalogueTest, ASegmentThatIsNotThereStandsForTheOneBefore) {
    auto& campaign = Get<CampaignDataManager>();
    ASSERT_TRUE(RunUntil([&] { return campaign.IsDataReady(); }));
    struct {
        const char *Asked, *Previous, *Current, *Next;
    } cases[] = {{"1", "", "1", "2"}, {"12", "11", "12", ""}, {"13", "11", "12", ""}, {"2147483647", "11", "12", ""},
        {"0", "", "", ""}, {"-1", "", "", ""}, {"x", "", "", ""}};
    auto idOf = [](const Shared::SegmentDataModel* segment) { return segment ? segment->SegmentId : ""; };
    for (const auto& [asked, previous, current, next] : cases) {
        SCOPED_TRACE(asked);
        auto found = campaign.GetThreeSegment("1", asked);
        EXPECT_EQ(idOf(found.Previous), previous);
        EXPECT_EQ(idOf(found.Current), current);
        EXPECT_EQ(idOf(found.Next), next);
    }
    EXPECT_TRUE(campaign.HasStoryFinished("4"));
    EXPECT_FALSE(campaign.HasStoryFinished("3"));
}

TEST_F(CatalogueTest, CurrenciesHaveNamesInEveryLanguage) {
    auto& names = Get<ItemCollectionService>();
    for (Language language : {Language::ID, Language::EN}) {
        Get<LocalizationManager>().SetLanguage(language);
        for (const auto& value : EnumInfoOf(Shared::CurrencyType()).Values) {
            auto type = static_cast<Shared::CurrencyType>(value.Number);
            for (const std::string& text : {names.GetCurrencyName(type), names.GetCurrencyDescription(type)})
                EXPECT_TRUE(!text.empty() && text != ItemCollectionService::Missing) << value.Name;
        }
    }
    EXPECT_EQ(names.GetGeneralName("FCP"), "Ladder Points");
    EXPECT_EQ(names.GetGeneralName("fcp"), "STRING_NOT_EXIST");
    EXPECT_EQ(names.GetGeneralDescription("fcp"), "");
}

TEST_F(CatalogueTest, AHeroIsBuiltUpToItsLimits) {
    auto hero = Get<Hero::FrontDetailBuilder>().Build("001", 75);
    EXPECT_EQ(hero->Level(), 60);
    EXPECT_EQ(hero->Rank(), 3);
    EXPECT_EQ(hero->PrimaryStat().Health, 1100);  // the locked skill's change counts too
    EXPECT_EQ(Get<Hero::FrontDetailBuilder>().Build("nobody", 1), nullptr);
}

TEST_F(CatalogueTest, EquipmentCountsWithItsSetAndComesOffWithoutATrace) {
    auto owned = std::make_shared<Shared::HeroRosterData>();
    owned->HeroId = "001";
    owned->Level = 60;
    owned->Rank = 3;
    owned->Equipments[EquipSlotType::Weapon] = "WPN01";
    auto hero = Get<Hero::FrontDetailBuilder>().Build(owned);
    EXPECT_EQ(hero->PrimaryStat().Attack, 112);

    std::vector<std::string> removed;
    auto& equiper = Get<Hero::FrontDetailEquiper>();
    std::string before = WriteJson(hero->HeroDetail->BattleStat);
    for (int i = 0; i < 5; ++i) {
        hero->SetBonusClassStats({{Hero::StatusModifierType::CriticalRate, 2.3f}});  // goes with the next change
        equiper.EquipMany(*hero, {"WPN02", "ARM02", "CAP01", "BOT01"}, removed);
        // Four pieces of one set: 5% health, 5% attack and 3 speed more.
        EXPECT_EQ(hero->PrimaryStat().Health, 1155 + 154 + 40 + 30);
        EXPECT_EQ(hero->PrimaryStat().Attack, 104 + 26 + 4);  // 1.05 is a little less in single precision
        EXPECT_EQ(hero->PrimaryStat().Speed, 10 + 3 + 2);
        EXPECT_EQ(owned->Equipments.at(EquipSlotType::Body), "ARM02");
        equiper.UnequipMany(*hero, {"ARM02", "CAP01", "BOT01", "TCK001"}, removed);
        equiper.EquipOne(*hero, EquipSlotType::Weapon, "WPN01", removed);
    }
    EXPECT_EQ(WriteJson(hero->HeroDetail->BattleStat), before);
    removed.resize(5);
    EXPECT_EQ(removed, (std::vector<std::string>{"WPN01", "ARM02", "CAP01", "BOT01", "WPN02"}));

    // What is made for one class has a bonus beside its own statistics.
    equiper.UnequipOne(*hero, EquipSlotType::Weapon, "WPN01", removed);
    Hero::SecondaryStatus plain = hero->SecondaryStat();
    equiper.EquipMany(*hero, {"WPN06R", "ARM06T", "CAP06H", "BOT06R"}, removed);
    EXPECT_EQ(hero->SecondaryStat().CriticalRate - plain.CriticalRate, 6 + 8);
    EXPECT_EQ(hero->SecondaryStat().Block - plain.Block, 6 + 12);
    EXPECT_EQ(hero->SecondaryStat().ReduceDamage - plain.ReduceDamage, 8);
    EXPECT_EQ(hero->SecondaryStat().Precision - plain.Precision, 10);
}

}  // namespace

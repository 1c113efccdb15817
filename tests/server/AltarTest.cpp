#include "Fixture.h"
#include "data/records/HeroMessages.h"

namespace {

using namespace Shared;

struct AltarTest : ServerTest {
    // Three of the tank, so that two of them can become the wizard.
    AltarTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              auto& heroes = tables.NewPlayer.Heroes.Heroes;
              heroes[0]->Level = 7;
              heroes[0]->Equipments[ZVK::Hero::EquipSlotType::Weapon] = "WPN01";
              heroes = {heroes[0], heroes[0], heroes[0], heroes[1]};
              auto tank = std::make_shared<SpecificMaterial>();
              tank->HeroId = "9001";
              tank->Amount = 2;
              auto recipe = std::make_shared<FusionDataModel>();
              recipe->HeroId = "9002";
              recipe->Materials = {tank};
              tables.Fusions = {recipe};
          }) {}

    std::string Id = NewPlayer();
    std::vector<std::string> Heroes() {
        std::vector<std::string> ids;
        auto player = Player(Id);
        for (auto& hero : player->Heroes.Heroes) ids.push_back(hero->RosterId);
        return ids;
    }
};

TEST_F(AltarTest, GivesSoulsAndReturnsWhatTheHeroWore) {
    auto heroes = Heroes();
    int32_t before = Held(Id, CurrencyType::Soul);
    EXPECT_TRUE(Ask<BaseResponse>("LockHero", LockHeroMessage{Id, heroes[0]}));
    EXPECT_EQ(Refused("Sacrifice", SacrificeMessage{Id, {heroes[0]}}), 10508);
    EXPECT_EQ(Refused("Sacrifice", SacrificeMessage{Id, {heroes[1], heroes[1]}}), 10103);
    EXPECT_EQ(Refused("Sacrifice", SacrificeMessage{Id, heroes}), 10511);
    auto reply = Ask<SacrificeResponse>("Sacrifice", SacrificeMessage{Id, {heroes[1], heroes[2]}});
    ASSERT_TRUE(reply && reply->Rewards);
    EXPECT_EQ(reply->Rewards->Rewards.at(0)->Amount, 24);  // 12 for three stars
    EXPECT_EQ(Held(Id, CurrencyType::Soul), before + 24);
    EXPECT_EQ(Held(Id, "WPN01"), 2);
    EXPECT_EQ(Heroes(), (std::vector{heroes[0], heroes[3]}));
}

TEST_F(AltarTest, AFusedHeroGoesOnWhereTheFirstWas) {
    auto heroes = Heroes();
    EXPECT_EQ(Refused("Fusion", FusionMessage{Id, "9002", {heroes[0], heroes[3]}}), 10513);
    EXPECT_EQ(Refused("Fusion", FusionMessage{Id, "9002", {heroes[0]}}), 10513);
    auto reply = Ask<BaseResponse>("Fusion", FusionMessage{Id, "9002", {heroes[0], heroes[2]}});
    ASSERT_TRUE(reply && reply->Get<PaymentAttachment>() && reply->Get<RewardsAttachment>());
    EXPECT_EQ(reply->Get<PaymentAttachment>()->Payment.Rewards.size(), 2u);
    auto made = std::dynamic_pointer_cast<HeroRewardItem>(reply->Get<RewardsAttachment>()->Rewards.Rewards.at(0));
    EXPECT_EQ(made->Hero->Level, 7);
    EXPECT_EQ(Heroes(), (std::vector{heroes[1], heroes[3], made->Hero->RosterId}));
}

struct SummonTest : ServerTest {
    SummonTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              tables.NewPlayer.Inventory.Items = {{"TCK001", 10}};
              tables.NewPlayer.Currency.Currencies = {{CurrencyType::Premium, 100}};
              auto only = std::make_shared<HeroIncluder>();
              only->IncludedHero = {"9001", "9002"};
              auto chances = std::make_shared<RarityFilter>();
              chances->Chances = {{3, 0.9f}, {5, 0.1f}};
              auto promise = std::make_shared<GuarantedRaritiesOnCertainType>();
              promise->Type = SummonDrawType::Tenfold;
              promise->Rarities = {5};
              promise->RarityTaken = 1;
              auto spirit = std::make_shared<SpiritPointRewardAction>();
              spirit->Point = 2;
              auto banner = std::make_shared<SummonDataModel>();
              banner->SummonId = "BANNER";
              banner->Limit = std::make_shared<OneTimeOnlyLimit>();
              banner->PipelineActions = {only, chances, promise, spirit};
              banner->Costs = {
                  {2, SummonDrawType::Tenfold, std::make_shared<GameItemRewardItem>("TCK001", 10)},
                  {1, SummonDrawType::Tenfold, std::make_shared<CurrencyRewardItem>(CurrencyType::Premium, 100)}};
              tables.Summons = {banner};
          }) {}
};

TEST_F(SummonTest, TenHeroesComeWithTheOnePromised) {
    std::string id = NewPlayer();
    auto rates = Ask<GetSummonRateResponse>("SummoningRates", GetSummonRatesMessage{id, "BANNER"});
    ASSERT_TRUE(rates && rates->Rates.size() == 2);
    EXPECT_FLOAT_EQ(rates->Rates[0].Rate, 0.9f);

    EXPECT_EQ(Refused("SummoningRequest", SummoningRequestMessage{id, "BANNER", SummonDrawType::Single}), 10103);
    auto reply =
        Ask<SummonHeroResult>("SummoningRequest", SummoningRequestMessage{id, "BANNER", SummonDrawType::Tenfold});
    ASSERT_TRUE(reply && reply->HeroRoster.size() == 10);
    for (int i = 0; i < 10; ++i) EXPECT_EQ(reply->HeroRoster[i]->HeroId, i < 9 ? "9001" : "9002") << i;
    EXPECT_TRUE(reply->ShouldRefresh);
    auto player = Player(id);
    EXPECT_EQ(player->Heroes.Heroes.back()->RosterId, reply->HeroRoster.back()->RosterId);
    EXPECT_EQ(player->SpiritPoint, 20);
    EXPECT_EQ(player->Inventory.Items.size(), 0u);  // tickets go before diamonds
    EXPECT_EQ(player->Currency.Currencies[CurrencyType::Premium], 100);
    EXPECT_TRUE(Ask<GetSummonResponse>("SummoningGetAvail", GetAvailableSummonMessage{id})->Summons.empty());
}

}  // namespace

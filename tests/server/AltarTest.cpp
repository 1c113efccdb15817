#include "Fixture.h"
#include "foundation/RecordRules.h"
#include "records/EventMessages.h"
#include "records/HeroMessages.h"
#include "records/ItemMessages.h"
#include "records/ModeMessages.h"
#include "records/QuestMessages.h"

namespace {

using namespace Shared;

struct AltarTest : ServerTest {
    // Three of the tank, so that two of them can become the wizard.
    AltarTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              auto& heroes = tables.NewPlayer.Heroes.Heroes;
              heroes[0]->Level = 100;
              heroes[0]->Rank = 3;
              tables.NewPlayer.Campaign.ChapterId = 11;  // far enough for mudras
              for (auto type : {CurrencyType::Gold, CurrencyType::Seal})
                  tables.NewPlayer.Currency.Currencies[type] = 10'000'000;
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
    EXPECT_EQ(Refused("Sacrifice", SacrificeMessage{Id, heroes}), 10103);
    auto reply = Ask<SacrificeResponse>("Sacrifice", SacrificeMessage{Id, {heroes[1], heroes[2]}});
    ASSERT_TRUE(reply && reply->Rewards);
    EXPECT_EQ(reply->Rewards->Rewards.at(0)->Amount, 24);  // 12 for three stars
    EXPECT_EQ(Held(Id, CurrencyType::Soul), before + 24);
    EXPECT_EQ(Held(Id, "WPN01"), 2);
    EXPECT_EQ(Heroes(), (std::vector{heroes[0], heroes[3]}));
}

TEST_F(AltarTest, AMilestoneCountsWhoIsGone) {
    auto heroes = Heroes();
    EXPECT_TRUE(Ask<BaseResponse>("Sacrifice", SacrificeMessage{Id, {heroes[0], heroes[1], heroes[2]}}));
    EXPECT_EQ(Refused("ClaimMilestone", ClaimMilestoneMessage{Id, "hero-level-100"}), 0);
}

TEST_F(AltarTest, AFusedHeroGoesOnWhereTheFirstWas) {
    auto heroes = Heroes();
    EXPECT_EQ(Refused("Fusion", FusionMessage{Id, "9002", {heroes[0], heroes[3]}}), 10513);
    EXPECT_EQ(Refused("Fusion", FusionMessage{Id, "9002", {heroes[0]}}), 10513);
    EXPECT_TRUE(Ask<BaseResponse>("UnlockMudra", UnlockMudraMessage{Id, heroes[0]}));
    CompleteRoomBattleMessage battle;
    battle.PlayerId = Id;
    battle.EventId = "paper-orchard-dungeon";
    battle.RoomId = "orchard-1";
    battle.Formation = {heroes[1], heroes[0]};
    EXPECT_EQ(Refused("DungeonRoomBattleComplete", battle), 0);
    auto seasons = Ask<GetActiveSeasonsResponse>("FightClubGet", GetActiveSeasonMessage());
    JoinFightClubMessage club;
    static_cast<UpdateFormationMessage&>(club) = {Id, seasons->ActiveSeasons.front()->SeasonId, 0, {"", heroes[0]}};
    EXPECT_EQ(Refused("FightClubJoin", club), 0);
    auto reply = Ask<BaseResponse>("Fusion", FusionMessage{Id, "9002", {heroes[0], heroes[2]}});
    ASSERT_TRUE(reply && reply->Get<PaymentAttachment>() && reply->Get<RewardsAttachment>());
    EXPECT_EQ(reply->Get<PaymentAttachment>()->Payment.Rewards.size(), 2u);
    auto made = std::dynamic_pointer_cast<HeroRewardItem>(reply->Get<RewardsAttachment>()->Rewards.Rewards.at(0));
    EXPECT_EQ(made->Hero->Level, 100);
    EXPECT_EQ(made->Hero->Rank, 3);
    EXPECT_EQ(Heroes(), (std::vector{heroes[1], heroes[3], made->Hero->RosterId}));
    auto mudras = Ask<GetPlayerMudrasResponse>("GetPlayerMudras", GetPlayerMudrasMessage{Id})->Mudras;
    ASSERT_EQ(mudras.size(), 1u);
    EXPECT_EQ(mudras[0]->HeroRosterId, made->Hero->RosterId);
    auto dungeon = Ask<EnterDungeonResponse>("DungeonEnter", EnterDungeonMessage{Id, battle.EventId});
    EXPECT_EQ(dungeon->PlayerDungeon->Formation, (std::vector{heroes[1], made->Hero->RosterId}));
    auto record = Ask<GetPlayerFightClubResponse>("FightClubPlayerGet", GetPlayerFightClubMessage{Id, club.SeasonId})
                      ->PlayerFightClub;
    const auto& guard = ZVK::GetInfo<PlayerDefenseFormation>(record->Items)->Formation.Items;
    EXPECT_EQ(dynamic_cast<HeroRosterReferenceItem&>(*guard.at(1)).RosterId, made->Hero->RosterId);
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
              banner->Costs = {{2, SummonDrawType::Tenfold, std::make_shared<GameItemRewardItem>("TCK001", 10)},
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
    EXPECT_EQ(reply->HeroRoster.front()->Level, 1);
    auto player = Player(id);
    EXPECT_EQ(player->Heroes.Heroes.back()->RosterId, reply->HeroRoster.back()->RosterId);
    EXPECT_EQ(player->SpiritPoint, 20);
    EXPECT_EQ(player->Inventory.Items.size(), 0u);  // tickets go before diamonds
    EXPECT_EQ(player->Currency.Currencies[CurrencyType::Premium], 100);
    EXPECT_TRUE(Ask<GetSummonResponse>("SummoningGetAvail", GetAvailableSummonMessage{id})->Summons.empty());
}

TEST_F(ServerTest, WhomABannerNamesMayCome) {
    std::string id = NewPlayer();
    auto open = Ask<GetSummonResponse>("SummoningGetAvail", GetAvailableSummonMessage{id});
    int focused = 0;
    for (const auto& banner : open->Summons) {
        auto focus = ZVK::GetInfo<FocusBannerFilter>(banner->PipelineActions);
        if (!focus) continue;
        ++focused;
        auto rates = Ask<GetSummonRateResponse>("SummoningRates", GetSummonRatesMessage{id, banner->SummonId});
        for (const std::string& hero : focus->Contents)
            EXPECT_EQ(std::ranges::count(rates->Rates, hero, &HeroRate::HeroId), 1) << banner->SummonId << hero;
    }
    EXPECT_GT(focused, 0);
}

// A banner of the name "open" or "closed" for each limit, at 19:00 on a Friday where the game is at home.
struct SummonLimitTest : ServerTest {
    SummonLimitTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              auto stranger = std::make_shared<HeroDataModel>(*tables.Heroes.back());
              stranger->HeroId = "9003";
              tables.Heroes.push_back(stranger);
              for (const auto& hero : tables.Heroes) hero->Name = "Hero " + hero->HeroId;
              tables.NewPlayer.Inventory.Items = {{"TCK001", 3}};
              tables.NewPlayer.Heroes.Capacity = 3;
              tables.NewPlayer.Campaign.ChapterId = 1;
              tables.NewPlayer.Campaign.SegmentId = 4;
              tables.Summons = *ReadJson<std::vector<std::shared_ptr<SummonDataModel>>>(R"([
                {"SummonId": "open", "Limit": {"$type": "OpenCloseLimited", "Start": "2026-05-01T00:00:00Z", "End": "2026-05-02T00:00:00Z"}},
                {"SummonId": "closed", "Limit": {"$type": "OpenCloseLimited", "Start": "2026-04-01T00:00:00Z", "End": "2026-05-01T00:00:00Z"}},
                {"SummonId": "open", "Limit": {"$type": "SelectDayLimited", "Days": ["Friday"]}},
                {"SummonId": "closed", "Limit": {"$type": "SelectDayLimited", "Days": ["Saturday"]}},
                {"SummonId": "open", "Limit": {"$type": "TimeOfDayLimited", "Start": "18:00:00", "End": "20:00:00"}},
                {"SummonId": "closed", "Limit": {"$type": "TimeOfDayLimited", "Start": "10:00:00", "End": "13:00:00"}},
                {"SummonId": "open", "Limit": {"$type": "RotatingTimeLimit", "Start": "2026-04-30T00:00:00Z", "Duration": 24, "Index": 1, "Rotation": 3}},
                {"SummonId": "closed", "Limit": {"$type": "RotatingTimeLimit", "Start": "2026-04-30T00:00:00Z", "Duration": 24, "Index": 2, "Rotation": 3}},
                {"SummonId": "open", "Limit": {"$type": "PlayerDataMinChapterProgression", "ChapterId": "1", "SegmentId": "4"}},
                {"SummonId": "closed", "Limit": {"$type": "PlayerDataMaxChapterProgression", "ChapterId": "0", "SegmentId": "18"}},
                {"SummonId": "closed", "Limit": {"$type": "CostAffordabilityLimit"}},
                {"SummonId": "closed", "Limit": {"$type": "MultipleLimits", "Limits": [{"$type": "NoLimit"}, {"$type": "AlwaysHideLimit"}]}},
                {"SummonId": "first", "Limit": {"$type": "NoLimit"},
                 "PipelineActions": [
                   {"$type": "HeroIncluder", "IncludedHero": ["9001", "9002", "9003"]},
                   {"$type": "RarityFilter", "Chances": [{"Value": 3, "Chance": 0.9}, {"Value": 5, "Chance": 0.1}]},
                   {"$type": "GuarantedRaritiesOnFirstSummon", "Rarity": 5, "DrawType": "Single", "Valid": true}],
                 "Costs": [{"Priority": 1, "Type": "Single", "CostItem": {"$type": "GameItemRewardItem", "ItemId": "TCK001", "Amount": 1}}]}
              ])");
          }) {}
};

TEST_F(SummonLimitTest, BannersAreOpenInTheirTime) {
    auto reply = Ask<GetSummonResponse>("SummoningGetAvail", GetAvailableSummonMessage{NewPlayer()});
    ASSERT_TRUE(reply);
    EXPECT_EQ(std::ranges::count(reply->Summons, "open", &SummonDataModel::SummonId), 5);
    EXPECT_EQ(std::ranges::count(reply->Summons, "closed", &SummonDataModel::SummonId), 0);
}

TEST_F(SummonLimitTest, TheFirstIsPromisedAndWhoFindsNoPlaceWaitsInTheInbox) {
    std::string id = NewPlayer();
    auto draw = [&] {
        return Ask<SummonHeroResult>("SummoningRequest", SummoningRequestMessage{id, "first", SummonDrawType::Single});
    };
    auto first = draw(), second = draw();
    ASSERT_TRUE(first && second);
    EXPECT_EQ(first->HeroRoster[0]->HeroId, "9003");  // the other one of five stars is there already
    EXPECT_EQ(second->HeroRoster[0]->HeroId, "9001");
    EXPECT_EQ(second->Updates->Rewards.size(), 1u);  // only the price
    EXPECT_EQ(Player(id)->Heroes.Heroes.size(), 3u);
    auto inbox = Ask<GetMailResponse>("GetMail", GetMailMessage{id})->PlayerMail->Mails;
    auto hero = std::dynamic_pointer_cast<HeroRewardItem>(inbox.front()->Reward.Rewards.at(0));
    ASSERT_TRUE(hero);
    EXPECT_EQ(hero->Hero->HeroId, "9001");
    EXPECT_EQ(inbox.front()->Title, "Hero 9001 is at the door");
    draw();
    inbox = Ask<GetMailResponse>("GetMail", GetMailMessage{id})->PlayerMail->Mails;
    EXPECT_NE(inbox.front()->MailId, inbox.back()->MailId);  // by which each is fetched
}

}  // namespace

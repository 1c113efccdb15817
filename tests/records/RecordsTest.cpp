#include "engine/Json.h"
#include "records/CampaignMessages.h"
#include "records/FriendMessages.h"
#include "records/ModeMessages.h"
#include "records/PlayerMessages.h"
#include "records/Records.h"
#include "records/StoreMessages.h"
#include "records/SystemMessages.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <set>

using namespace ZVK;
using namespace ZVK::HttpRequest;
using namespace ZVK::Shared;

struct RecordsTest : testing::Test {
    static void SetUpTestSuite() { AddRecords(); }
    // Nothing in these texts may be left out.
    Engine::JsonReading Strict{.Warn = [](std::string_view problem) { ADD_FAILURE() << problem; }};
};

// As the server writes it, by hand.
TEST_F(RecordsTest, ReadsAReplyWithItsAttachments) {
    auto reply = Engine::ReadJson<GetPlayerResponse>(R"({
        "Attachments": [
            {"$type": "Quarn.GameServer.Responses.LevelUpAttachment, zvk.gameserver", "CurrentPlayerLevel": 6,
             "LevelUpRewards": {"6": {"Rewards": [
                {"$type": "ZVK.Shared.CurrencyRewardItem, zvk.shared", "Amount": 50, "EnumType": 1, "Type": 2},
                {"$type": "ZVK.Shared.HeroRewardItem, zvk.shared", "Amount": 1, "EnumType": 4,
                 "Hero": {"HeroId": "050", "Level": 1, "RosterId": "r9", "Rank": 0, "Skin": null,
                          "ObtainedTime": "2024-05-01T13:45:10Z", "Equipments": {"Head": "EQ1"}}}]}},
             "NextRewards": null}],
        "IsSuccess": true, "ErrorCode": 0, "ErrorDesc": null, "StatusCode": 0,
        "Player": {
            "PlayerId": "p1", "Exp": 9000000000, "Currency": {"Currencies": {"Gold": 7, "Seal": 1}},
            "Parties": {"PartyList": {"Arena": {"RosterIds": ["r1"]}}},
            "PassiveIncome": {"ExtraElements": {"x": [1]}, "ResidualSeconds": 0.5,
                              "Incomes": [{"$type": "ZVK.Shared.ItemPassiveIncome, zvk.shared", "ItemId": "I1"}]},
            "IsDeveloperAccount": null, "Tower": null}})",
        Strict);
    ASSERT_TRUE(reply && reply->Player);
    const PlayerDataModel& player = *reply->Player;
    EXPECT_EQ(player.Exp, 9'000'000'000);
    EXPECT_EQ(player.Currency.Currencies.at(CurrencyType::Seal), 1);
    EXPECT_EQ(player.Parties.PartyList.at(PartyType::Arena).RosterIds.at(0), "r1");
    EXPECT_EQ(dynamic_cast<ItemPassiveIncome&>(*player.PassiveIncome.Incomes.at(0)).ItemId, "I1");
    EXPECT_FALSE(player.IsDeveloperAccount);

    auto levelUp = reply->Get<LevelUpAttachment>();
    ASSERT_TRUE(levelUp);
    EXPECT_FALSE(levelUp->NextRewards);
    auto& rewards = levelUp->LevelUpRewards.at(6).Rewards;
    EXPECT_EQ(dynamic_cast<CurrencyRewardItem&>(*rewards.at(0)).Type, CurrencyType::Premium);
    EXPECT_EQ(dynamic_cast<HeroRewardItem&>(*rewards.at(1)).Hero->Equipments.at(Hero::EquipSlotType::Head), "EQ1");
    EXPECT_FALSE(reply->Get<RewardsAttachment>());
}

TEST_F(RecordsTest, WritesBodiesAsTheServerWantsThem) {
    EXPECT_EQ(Engine::WriteJson(CampaignBattleResultMessage{.PlayerId = "p"}),
        R"({"PlayerId":"p","IsWin":false,"CombatPoint":0,"Formation":[],"BattleSeed":0,"SkillInputs":null})");
    EXPECT_EQ(Engine::WriteJson(SearchPlayerRequestMessage{.PlayerId = "p", .Name = ""}),
        R"({"PlayerId":"p","Name":"","FriendCode":null})");
    EXPECT_EQ(Engine::WriteJson(ServerStatusMessage{.PlayerId = "p"}), R"({"Environtment":null,"PlayerId":"p"})");
    EXPECT_EQ(Engine::WriteJson(CouldBuyPremiumMessage{"p", "s", "i"}),
        R"({"PlayerId":"p","StoreId":"s","StoreItemId":"i","Receipt":"CouldBuy","StoreType":null})");
    EXPECT_EQ(Engine::WriteJson(BuySkinItemMessage{"p", "s", "r", "t"}),
        R"({"playerId":"p","skinStoreItemId":"s","receipt":"r","storeType":"t"})");
    EXPECT_EQ(
        Engine::WriteJson(FightClubBattleResultMessage{.Won = true, .BattleSeed = 0, .SkillInputs = {{{0, 6}, {}}}}),
        R"({"Won":true,"BattleSeed":0,"PlayerId":"","OpponentId":"","SeasonId":"","LadderPoint":null,)"
        R"("SkillInputs":[[0,6],[]]})");
}

// The stored tables name the class of every record, so that the derived ones come back as themselves.
TEST_F(RecordsTest, RowsOfATableKeepTheirClass) {
    std::vector<std::shared_ptr<ItemDataModel>> items(2);
    auto lootbox = std::make_shared<ItemLootbox>();
    lootbox->MaxOpen = 10;
    lootbox->Contents = {{0.5f, {std::make_shared<CurrencyRewardItem>(CurrencyType::Soul, 3)}}};
    items = {lootbox, std::make_shared<AvatarDataModel>()};
    std::string text = Engine::WriteJson(items, Engine::TypeNames::Always);
    EXPECT_TRUE(text.starts_with(R"([{"$type":"ZVK.Shared.ItemLootbox, zvk.shared","ShardKey":"",)")) << text;

    auto read = Engine::ReadJson<std::vector<std::shared_ptr<ItemDataModel>>>(text, Strict);
    ASSERT_TRUE(read);
    auto& contents = dynamic_cast<ItemLootbox&>(*read->at(0)).Contents;
    EXPECT_EQ(dynamic_cast<CurrencyRewardItem&>(*contents.at(0).Value.at(0)).Type, CurrencyType::Soul);
    EXPECT_FALSE(read->at(0)->IsHidden());
    EXPECT_TRUE(read->at(1)->IsHidden());
}

// A record that no table lists loses its own fields where it stands for its family.
TEST(Records, AreAllInTheirTables) {
    std::set<std::string_view> listed;
    for (auto table : RecordTables())
        for (auto record : table->Records)
            for (auto info = &record(); info; info = info->Base ? &info->Base() : nullptr) listed.insert(info->Name);

    std::regex record(R"( *RECORD(?:_\w+)?\((\w+).*)");
    for (auto& entry : std::filesystem::directory_iterator(SOURCE_DIR "/src/records")) {
        std::ifstream file(entry.path());
        bool isShared = false;
        for (std::string line; entry.path().extension() == ".h" && std::getline(file, line);) {
            std::smatch name;
            if (line.find("namespace") != line.npos) isShared = line == "namespace ZVK::Shared {";
            if (!isShared || !std::regex_match(line, name, record)) continue;
            EXPECT_TRUE(listed.count(name[1].str())) << name[1];
        }
    }
}

TEST(Attachments, OneOfEachClass) {
    BaseZvkResponse reply;
    auto first = std::make_shared<PlayerExpUpdateAttachment>(), second = std::make_shared<PlayerExpUpdateAttachment>();
    reply.AddAttach(std::make_shared<RewardsAttachment>());
    reply.AddAttach(first);
    reply.AddAttach(second);
    EXPECT_EQ(reply.Get<PlayerExpUpdateAttachment>(), first);
    reply.AddAttach(second, true);
    EXPECT_EQ(reply.Get<PlayerExpUpdateAttachment>(), second);
    EXPECT_TRUE(reply.RemoveAttached<RewardsAttachment>());
    EXPECT_FALSE(reply.RemoveAttached<RewardsAttachment>());
    EXPECT_EQ(reply.Attachments.size(), 1u);
}

TEST(Rewards, ARefillCostsMoreEachTime) {
    ProgressiveRefillCost refill;
    refill.Modifiers = {0.5f, 1.0f};
    EXPECT_EQ(GetCostAmount(&refill, 3), 0);
    refill.Cost = std::make_shared<CurrencyRewardItem>(CurrencyType::Premium, 10);
    for (auto [refills, max, price] : std::vector<std::tuple<int, std::optional<int>, int>>{
             {0, {}, 10}, {1, {}, 15}, {3, {}, 35}, {3, 1, 15}, {3, 0, 10}, {3, -1, 10}}) {
        refill.Max = max;
        EXPECT_EQ(GetCostAmount(&refill, refills), price) << refills << " of " << max.value_or(99);
    }
    EXPECT_EQ(GetCostAmount(nullptr, 1), 0);
}

TEST(Store, ItemsAreOnSaleInTheirTime) {
    auto at = [](int64_t seconds) { return Engine::DateTime::FromUnixSeconds(seconds); };
    PremiumStoreItem item;
    EXPECT_FALSE(item.IsActive(at(15)));
    auto range = std::make_shared<PremiumStoreItemActiveRangeTime>();
    range->StartDate = at(10);
    range->EndDate = at(20);
    item.ActiveTime = range;
    for (auto [now, isActive] : {std::pair(9, false), {10, true}, {19, true}, {20, false}})
        EXPECT_EQ(item.IsActive(at(now)), isActive) << now;
}

TEST(SpecialOffers, RunUntilTheirDaysAreOver) {
    auto date = [](std::string_view text) { return *Engine::DateTime::Parse(text); };
    SpecialOfferDayDuration days;
    days.Days = {DayOfWeek::Saturday, DayOfWeek::Friday, DayOfWeek::Sunday};
    // The game's days begin at 17:00 UTC; 2024-05-03 is a Friday.
    for (auto [now, hours] : {std::pair("2024-05-02T16:59:00Z", 0.), {"2024-05-02T17:00:00Z", 48.},
             {"2024-05-03T05:00:00Z", 36.}, {"2024-05-04T16:00:00Z", 1.}, {"2024-05-04T17:00:00Z", 24.}})
        EXPECT_EQ(days.TimeLeft(date(now)).TotalHours(), hours) << now;

    SpecialOfferDateRangeDuration range;
    range.StartTime = date("2024-05-01T00:00:00Z");
    range.EndTime = date("2024-05-02T00:00:00Z");
    EXPECT_EQ(range.TimeLeft(date("2024-05-01T18:00:00Z")).TotalHours(), 6);
    EXPECT_EQ(range.TimeLeft(date("2024-05-02T00:00:01Z")).TotalHours(), 0);
}

TEST(FightClub, BundledRulesAreAskedLikeSingleOnes) {
    auto faction = std::make_shared<FactionArenaRestriction>();
    faction->Faction = Hero::FactionType::Moon;
    MultipleArenaRestriction rules;
    rules.Restrictions = {faction, std::make_shared<NoDuplicatesArenaRestriction>()};
    auto parts = rules.Unbundled();
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_EQ(dynamic_cast<const IFormationFactionRestriction&>(*parts[0]).Faction, Hero::FactionType::Moon);
    EXPECT_TRUE(dynamic_cast<const IFormationNoDuplicatesRestriction*>(parts[1]));
    EXPECT_EQ(faction->Unbundled().at(0), parts[0]);
}

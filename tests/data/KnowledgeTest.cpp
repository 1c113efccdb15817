#include "PlayerWorld.h"
#include "Victory.h"
#include "data/errands/ErrandDataManager.h"
#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerBag.h"
#include "data/player/PlayerLevelUpManager.h"
#include "data/player/PlayerProgress.h"
#include "data/player/PlayerTasks.h"
#include "data/requests/HttpRequestWorker.h"
#include "data/requests/StoreRequests.h"
#include "engine/Json.h"
#include "items/BlacksmithDataManager.h"
#include "quests/mail/MailClaims.h"
#include "records/CampaignMessages.h"
#include "store/general/GeneralStorePurchases.h"

#include <filesystem>

using namespace ZVK;
using namespace ZVK::Shared;

namespace {

// Somebody who can do everything.
void GiveAll(Server::Tables& tables) {
    PlayerDataModel& player = tables.NewPlayer;
    using enum CurrencyType;
    for (CurrencyType type : {Gold, Soul, Premium, XP, Seal}) player.Currency.Currencies[type] = 1'000'000;
    for (const auto& item : tables.Items) player.Inventory.Items[item->ItemId] = 50;
    player.Inventory.Items["SHA0083"] = 50;
    player.Heroes.Heroes.clear();
    for (const char* id : {"050", "050", "050", "050", "038", "028", "024", "016", "036"}) {
        auto& hero = *player.Heroes.Heroes.emplace_back(std::make_shared<HeroRosterData>());
        hero.HeroId = id;
        hero.Level = tables.RankUpCost(hero.Rank)->Level - 1;
    }
    tables.MudraConditions.ChapterNeeded = tables.MudraConditions.LevelNeeded = 0;
    for (const auto& level : tables.PlayerLevels) level->Cost = 1;
}

struct KnowledgeTest : PlayerWorld {
    KnowledgeTest() : PlayerWorld(GiveAll) {}

    using Lines = std::map<std::string, std::string>;  // each value by its path
    static void Tell(const std::string& path, const JsonValue& value, Lines& lines) {
        // Clocks differ, and screens ask for these whenever they show them.
        for (const char* name : {"/LastCheck", "/SpeedUpAt", "/Exp", "/PassiveIncome", "/Quest/Quests", "/MVP"})
            if (path.ends_with(name)) return;
        for (const auto& member : value.Members) Tell(path + "/" + member.Name, member.Value, lines);
        for (size_t i = 0; i < value.Items.size(); ++i) {
            const JsonValue* id = value.Items[i].Find("RosterId");  // the order of heroes is the client's own
            Tell(path + "/" + (id ? id->Text : std::to_string(i)), value.Items[i], lines);
        }
        bool isNothing = value.Text.empty() && value.Number == 0;
        if (!isNothing) lines[path] = value.ToJson();
    }
    template <class T>
    static void Tell(const std::string& path, const T& record, Lines& lines) {
        Tell(path, JsonValue::Parse(WriteJson(record)), lines);
    }

    Lines Known() {
        Lines lines;
        Tell("player", Player().Player(), lines);
        for (const auto& [id, hero] : Get<PlayerHeroes>().HeroFrontDetails) {
            Tell(id + "/primary", hero->PrimaryStat(), lines);
            Tell(id + "/secondary", hero->SecondaryStat(), lines);
            lines[id] = Format("level {}, rank {}, {}", hero->Level(), hero->Rank(), hero->CurrentSkinVisualAssetId);
            for (const auto& [slot, item] : hero->Equipments()) lines[id] += " " + item;
            if (auto mudra = Get<PlayerBag>().GetMudra(id)) Tell(id + "/mudra", *mudra, lines);
            if (Get<PlayerHeroes>().IsHeroLocked(id)) lines[id] += " locked";
        }
        lines["experience"] = std::to_string(Get<PlayerLevelUpManager>().Experience());
        return lines;
    }

    template <class Reply>
    std::shared_ptr<Reply> Do(const std::function<void(Answer<Reply>)>& act) {
        auto reply = Wait<Reply>(act);
        EXPECT_TRUE(reply && reply->IsSuccess) << typeid(Reply).name() << (reply ? ": " + reply->ErrorDesc : "");
        return reply;
    }
    void Settle() {
        for (int i = 0; i < 3; ++i) {
            App->Frame(0.01);
            ASSERT_TRUE(RunUntil([&] { return !Get<HttpRequestWorker>().IsBusy(); }));
        }
    }
    std::vector<std::string> Called(std::string_view heroId) {
        std::vector<std::string> ids;
        for (const auto& hero : Get<PlayerHeroes>().HeroRosters())
            if (hero->HeroId == heroId) ids.push_back(hero->RosterId);
        return ids;
    }
};

// Whatever the player does, the client knows then what one that has just been started would.
TEST_F(KnowledgeTest, IsThatOfAFreshClient) {
    DataFolder = testing::TempDir() + "knowledge";
    std::filesystem::remove_all(DataFolder);
    Login();
    auto& heroes = Get<PlayerHeroes>();
    auto& bag = Get<PlayerBag>();
    auto& progress = Get<PlayerProgress>();
    auto& tasks = Get<PlayerTasks>();
    auto& items = Get<Item::ItemDataLibrary>();
    const std::string hero = Called("050").front();

    // Their replies bring all balances, which would hide what went wrong before.
    Victory victory = WinSegment(*this);
    Do<CampaignBattleResultResponse>(
        [&](auto done) { progress.BattleResult(victory.Result, victory.Formation, done); });
    Do<HeroLevelUpResponse>([&](auto done) { heroes.LevelUpHero(hero, done); });
    Do<HeroRankUpResponse>([&](auto done) { heroes.RankUpHero(hero, done); });

    Do<UnlockMudraResponse>([&](auto done) { bag.UnlockMudra(hero, done); });
    Do<LevelupMudraResponse>([&](auto done) { bag.LevelupMudra(hero, false, done); });
    Do<LevelupMudraResponse>([&](auto done) { bag.LevelupMudra(hero, true, done); });
    for (const char* id : {"WPN01", "WPN02", "CAP01"})
        Do<SetHeroEquipmentResponse>(
            [&](auto done) { heroes.EquipHero(hero, items.GetItemEquipment(id)->EquipSlot, id, done); });
    Do<BulkEquipResponse>([&](auto done) { heroes.AutoEquip(Called("038")[0], {"WPN01", "", "CAP01", ""}, done); });
    const ItemSkin* skin = nullptr;
    for (const auto& owned : heroes.HeroRosters())
        for (const ItemSkin* its : items.GetCompatibleSkin(owned->HeroId))
            if (!std::exchange(skin, its))
                Do<BaseZvkResponse>([&](auto done) { heroes.EquipHeroSkin(owned->RosterId, its->ItemId, done); });
    Do<LockHeroResponse>([&](auto done) { heroes.LockHero(Called("028")[0], done); });
    Do<IncreaseHeroCapacityResponse>([&](auto done) { heroes.BuyZiviCapacity(150, done); });

    for (const char* id : {"CHG01", "CHX01", "CHE01", "SPC01", "SHA0083"})
        Do<UseItemResponse>([&](auto done) { bag.UseItem(id, 1, done); });
    for (const auto& [id, item] : items.ItemDataDict())
        if (dynamic_cast<const ItemLootbox*>(item.get()))
            Do<OpenLootboxResponse>([&](auto done) { bag.Open(id, 2, done); });
    Do<SellBagResponse>([&](auto done) { bag.SellBag("WPN03", 50, done); });
    Get<BlacksmithDataManager>().CurrentTargetCraftItemEquipment = items.GetItemEquipment("WPN02");
    Do<BlacksmithCraftResponse>([&](auto done) { Get<BlacksmithDataManager>().Craft(2, done); });

    auto material = Called("050");
    material.resize(4);
    Do<FusionResponse>([&](auto done) { heroes.FuseZivi("083", material, done); });
    Do<SacrificeResponse>([&](auto done) { heroes.SacrificeZivi({Called("038")[0], Called("083")[0]}, done); });
    EXPECT_FALSE(heroes.IsNewZivi("083"));  // she came and went since the server told of them

    Do<AcceptDailyRewardResponse>([&](auto done) { progress.AcceptDailyRequest(done); });
    Do<ClaimPassiveIncomeResponse>([&](auto done) { progress.ClaimPassiveIncome(done); });
    for (int i = 0; i < 2; ++i) Do<ResetErrandResponse>([&](auto done) { tasks.ResetErrand(done); });
    Do<GetPlayerQuestStatusResponse>([&](auto done) { tasks.UpdateQuestStatus(done); });
    Do<ClaimQuestResponse>([&](auto done) { tasks.ClaimAllQuestPoint("DAILY", done); });

    auto store = Do<GetStoreResponse>([&](auto done) { Get<StoreRequestManager>().Get({Player().PlayerId()}, done); });
    int answers = 0;
    Get<GeneralStorePurchases>().Buy(store->Store->Items[0]->StoreItemId, {&Player(), [&] { ++answers; }});
    ASSERT_TRUE(RunUntil([&] { return answers == 1; }));
    auto cost =
        Do<ResetCostResponse>([&](auto done) { Get<StoreRequestManager>().ResetCost({Player().PlayerId()}, done); });
    Get<GeneralStorePurchases>().ResetStore(cost->Amount, "", {&Player(), [&](bool) { ++answers; }});
    Get<MailClaims>().CollectAll({&Player(), [&](MailClaim, const RewardItems&) { ++answers; }});
    ASSERT_TRUE(RunUntil([&] { return answers == 3; }));

    Settle();
    Get<PlayerLevelUpManager>().GiveRewards();  // as the popup does
    Lines known = Known();
    Player().ReloadData(Player().PlayerId(), {&Player(), [&] { ++answers; }});
    ASSERT_TRUE(RunUntil([&] { return answers == 4; }));
    Settle();
    for (bool isRestarted : {false, true}) {
        if (isRestarted) Login();
        Lines fresh = Known();
        for (const auto& [path, value] : fresh) EXPECT_EQ(known[path], value) << path;
        for (const auto& [path, value] : known) EXPECT_EQ(value, fresh[path]) << path;
    }
}

}  // namespace

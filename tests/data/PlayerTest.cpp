#include "PlayerWorld.h"
#include "Victory.h"
#include "data/campaign/CampaignDataManager.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/PlayerLevelUpManager.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerOffers.h"
#include "data/player/PlayerProgress.h"
#include "engine/Device.h"
#include "engine/Settings.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationManager.h"
#include "records/CampaignMessages.h"
#include "records/ErrorCodes.h"

#include <filesystem>

using namespace ZVK;
using namespace ZVK::Shared;

namespace {

using PlayerTest = PlayerWorld;

TEST_F(PlayerTest, WhoeverHasChosenNoLanguageKeepsTheDevices) {
    Presets = [](Container& container) {
        static_cast<SimulatedDevice*>(container.Find<Device>())->LanguageCode = "id";
        InstallFront(container);
    };
    Login();
    EXPECT_EQ(Get<LocalizationManager>().CurrentLanguage(), Language::ID);
    EXPECT_EQ(Get<PlayerMemory>().Setting.LanguageSetting, Language::ID);
}

TEST_F(PlayerTest, AGuestWinsABattleAndIsThereAgainTheNextDay) {
    DataFolder = testing::TempDir() + "player";
    std::filesystem::remove_all(DataFolder);
    Login();
    std::string id = Player().PlayerId();
    EXPECT_TRUE(Player().Player().PlayerInfo.Name.starts_with("Lumen "));
    int gold = Player().GetCurrency(CurrencyType::Gold);
    std::string chapter = Player().Player().Campaign.CurrentChapter,
                segment = Player().Player().Campaign.CurrentSegment;

    Victory victory = WinSegment(*this);
    auto won = Wait<CampaignBattleResultResponse>(
        [&](auto done) { Get<PlayerProgress>().BattleResult(victory.Result, victory.Formation, done); });
    EXPECT_TRUE(won->IsSuccess);
    EXPECT_GT(Player().GetCurrency(CurrencyType::Gold), gold);
    EXPECT_TRUE(Get<PlayerProgress>().HasSurpassedSegment(chapter, segment));
    gold = Player().GetCurrency(CurrencyType::Gold);

    Login();
    EXPECT_EQ(Player().PlayerId(), id);
    EXPECT_EQ(Player().GetCurrency(CurrencyType::Gold), gold);
    EXPECT_TRUE(Get<PlayerProgress>().HasSurpassedSegment(chapter, segment));
    EXPECT_EQ(Game.Requests("GetAllCampaign"), 1);
    EXPECT_EQ(Game.Requests("GetItem"), 1);
}

TEST_F(PlayerTest, WhoeverChangesDevicesGoesOnAsHeWas) {
    DataFolder = testing::TempDir() + "devices";
    std::filesystem::remove_all(DataFolder);
    Login();
    Victory victory;
    for (int i = 0; i < 5 && victory.Formation.empty(); ++i) {  // stories come first
        victory = WinSegment(*this);
        Wait<CampaignBattleResultResponse>(
            [&](auto done) { Get<PlayerProgress>().BattleResult(victory.Result, victory.Formation, done); });
    }
    ASSERT_FALSE(victory.Formation.empty());
    Wait<RecordTutorialResponse>([&](auto done) { Get<PlayerProgress>().RecordTutorial("Errand", 12, done); });

    // What only the other device knows.
    Get<LocalSettingsUtility>().SaveTutorial(3);
    Get<PlayerMemory>().SetLastWonCampaignParty({"somebody else's"});
    Login();
    EXPECT_EQ(Get<PlayerProgress>().TutorialCompletedCount(), 12);
    EXPECT_EQ(Get<PlayerMemory>().GetLastWonCampaignParty(), victory.Formation);
}

TEST_F(PlayerTest, ABattleIsPaidOnceWhateverTheServerDoes) {
    using Server::Mood;
    for (Mood mood : {Mood::Slow, Mood::Silent, Mood::Refusing, Mood::Cut, Mood::Nonsense}) {
        SCOPED_TRACE(static_cast<int>(mood));
        Login();
        int before = Player().GetCurrency(CurrencyType::Gold);
        size_t done = Player().Player().Campaign.CompletedCampaign.size();
        Victory victory = WinSegment(*this);
        // A player answers every popup, and tries again what was refused.
        std::shared_ptr<CampaignBattleResultResponse> won;
        auto fight = [&] {
            won = nullptr;
            Get<PlayerProgress>().BattleResult(victory.Result, victory.Formation,
                {&Player(), [&won](std::shared_ptr<CampaignBattleResultResponse> reply) { won = reply; }});
        };
        Game.SetMood(mood, 1);
        fight();
        ASSERT_TRUE(RunUntil(
            [&] {
                if (Ok) std::exchange(Ok, {})();
                if (won && !won->IsSuccess) fight();
                return won && won->IsSuccess;
            },
            0.05));

        int after = Player().GetCurrency(CurrencyType::Gold);
        EXPECT_GT(after, before);
        bool isReloaded = false;
        Get<SignalManager>().Subscribe<PlayerDataUpdatedSignal>(&Player(), [&] { isReloaded = true; });
        Player().ReloadPlayerData();
        ASSERT_TRUE(RunUntil([&] { return isReloaded; }));
        EXPECT_EQ(Player().GetCurrency(CurrencyType::Gold), after);
        EXPECT_EQ(Player().Player().Campaign.CompletedCampaign.size(), done + 1);
    }
}

// What a new level brings is on screen what a freshly loaded client would show, whatever comes between.
struct LevelTest : PlayerWorld {
    LevelTest()
        : PlayerWorld([](Server::Tables& tables) {
              auto item = std::make_shared<GameItemRewardItem>();
              item->ItemId = "W01";
              item->Amount = 2;
              for (auto& level : tables.PlayerLevels) {
                  level->Cost = 1;
                  level->Reward.Rewards = {std::make_shared<CurrencyRewardItem>(CurrencyType::Premium, 7), item};
              }
          }) {}
};

TEST_F(LevelTest, RewardsOfALevelAreCreditedOnce) {
    Login();
    auto& levels = Get<PlayerLevelUpManager>();
    auto has = [&] {
        return std::tuple(Player().GetCurrency(CurrencyType::Premium), Player().GetItemCount("W01"),
            Player().Player().Level, levels.Experience());
    };
    auto reload = [&] {
        bool isReloaded = false;
        Get<SignalManager>().SubscribeOnce<PlayerDataUpdatedSignal>(&Player(), [&] { isReloaded = true; });
        Player().ReloadPlayerData();
        ASSERT_TRUE(RunUntil([&] { return isReloaded; }));
    };
    for (bool isReloadedBetween : {false, true}) {
        Victory victory = WinSegment(*this);
        auto won = Wait<CampaignBattleResultResponse>(
            [&](auto done) { Get<PlayerProgress>().BattleResult(victory.Result, victory.Formation, done); });
        ASSERT_TRUE(won->IsSuccess);
        ASSERT_TRUE(levels.IsLevelUpRewardExists());
        EXPECT_EQ(Player().Player().Level, levels.Pending().Level);  // the first evening celebrates it only at its end
        if (isReloadedBetween)
            reload();
        else
            Get<SignalManager>().Fire(PlayerDataUpdatedSignal());  // as a purchase does
        levels.GiveRewards();
        auto shown = has();
        reload();
        EXPECT_EQ(shown, has());
    }
}

TEST_F(LevelTest, WhoRoseFurtherElsewhereStaysThere) {
    Login();
    auto& levels = Get<PlayerLevelUpManager>();
    for (bool isLoaded : {false, true}) {
        Victory victory = WinSegment(*this);
        Wait<CampaignBattleResultResponse>(
            [&](auto done) { Get<PlayerProgress>().BattleResult(victory.Result, victory.Formation, done); });
        ASSERT_TRUE(levels.IsLevelUpRewardExists());
        auto elsewhere = std::make_shared<PlayerDataModel>(Player().Player());
        elsewhere->Level = 90;
        if (isLoaded)
            Player().ReloadData(elsewhere);
        else
            Player().Player().Level = 90;
        EXPECT_EQ(levels.IsLevelUpRewardExists(), !isLoaded);
        levels.GiveRewards();
        EXPECT_EQ(Player().Player().Level, 90);
    }
}

TEST_F(PlayerTest, TheDailyRewardIsClaimedOnce) {
    Login();
    auto& daily = Get<DailyBonusDataManager>();
    ASSERT_FALSE(daily.PlayerhasClaimedThisDay());
    auto week = daily.GetWeeklyLoginData(9);
    ASSERT_EQ(week.size(), 7u);
    EXPECT_EQ(week.front().Day, 8);
    week = daily.GetWeeklyLoginData(30);  // after the calendar's last day
    ASSERT_EQ(week.size(), 7u);
    EXPECT_NE(week.at(0).Description, week.at(1).Description);

    bool isClaimed = false;
    daily.ClaimDailyLoginBonus({&daily, [&] { isClaimed = true; }}, {});
    ASSERT_TRUE(RunUntil([&] { return isClaimed; }));
    EXPECT_TRUE(daily.PlayerhasClaimedThisDay());
}

TEST_F(PlayerTest, WhatIsRefusedAfterEachLoadDoesntLoadHimForEver) {
    Login();
    auto& signals = Get<SignalManager>();
    RequestFailedSignal outdated;
    outdated.ErrorCode = ErrorCodes::PlayerOutdated;
    signals.Subscribe<PlayerDataReloadedSignal>(&signals, [&] { signals.Fire(outdated); });
    for (int round : {1, 2}) {
        int before = Game.Requests("GetPlayer");
        signals.Fire(outdated);
        double since = App->Get<Time>().UnscaledNow;
        RunUntil([&] { return App->Get<Time>().UnscaledNow > since + 40; }, 0.1);
        EXPECT_EQ(Game.Requests("GetPlayer"), before + 3) << round;
    }
}

TEST_F(PlayerTest, RewardsGoWhereTheyBelong) {
    Login();
    auto item = std::make_shared<GameItemRewardItem>();
    item->ItemId = "W01";
    item->Amount = 2;
    int experience = static_cast<int>(Player().Player().Exp), gold = Player().GetCurrency(CurrencyType::Gold);
    Player().AddRewards({std::make_shared<CurrencyRewardItem>(CurrencyType::PlayerXP, 5),
        std::make_shared<CurrencyRewardItem>(CurrencyType::Gold, -3), item});
    EXPECT_EQ(Player().Player().Exp, experience + 5);
    EXPECT_EQ(Player().GetCurrency(CurrencyType::Gold), gold - 3);
    EXPECT_EQ(Player().GetItemCount("W01"), 2);
    Player().RemoveItems("W01", 5);
    EXPECT_FALSE(Player().InventoryItems().Contains("W01"));

    Player().Player().Store.PurchaseList = {{"premium", "offer.x10"}, {"premium", "offer.x1"}, {"premium", "x1-again"}};
    EXPECT_EQ(Get<PlayerOffers>().PurchaseCount("x1"), 1);

    Get<PlayerMemory>().SetPartyMember(Battle::BattleType::Tower, {"a", "b"});
    EXPECT_EQ(Get<PlayerMemory>().GetPartyMember(Battle::BattleType::Tower),
        (std::vector<std::string>{"a", "b", "", "", "", ""}));
}

}  // namespace

#include "../items/ItemWorld.h"
#include "data/errands/ErrandDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "data/requests/QuestRequests.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/widgets/Button.h"
#include "foundation/GameClock.h"
#include "foundation/NotificationSignals.h"
#include "hub/HubFeatures.h"
#include "quests/errands/ErrandMenuUiHandler.h"
#include "quests/errands/ErrandRules.h"
#include "views/ZiviListView.h"

namespace ZVK {

using namespace Shared;

// Three errands: one for anybody, which takes no time, one for two heroes, of whom one is of the water, and one for
// five.
struct ErrandTest : ItemWorld {
    static std::shared_ptr<ErrandDataModel> Errand(const char* id, int slot, int minutes) {
        auto errand = std::make_shared<ErrandDataModel>();
        errand->ErrandId = errand->Title = id;
        errand->Tier = 1;
        errand->Slot = slot;
        errand->Time = minutes;
        errand->Rewards.Rewards = {std::make_shared<CurrencyRewardItem>(CurrencyType::Gold, 100)};
        auto need = std::make_shared<RarityErrandRequirement>();
        need->Amount = slot;
        need->Rarity = 3;
        errand->Requirements = {need};
        return errand;
    }
    ErrandTest()
        : ItemWorld({}, {{CurrencyType::Premium, 100}}, [](Server::Tables& tables) {
              tables.NewPlayer.Campaign.CurrentChapter = "3";
              tables.NewPlayer.Campaign.ChapterId = 3;
              auto pair = Errand("Pair", 2, 90);
              auto water = std::make_shared<FactionErrandRequirement>();
              water->Amount = 1;
              water->Type = Hero::FactionType::Water;
              pair->Requirements.push_back(water);
              tables.Errands = {Errand("Stroll", 1, 0), pair, Errand("March", 5, 60)};
              tables.ErrandLevels = {{.Level = 2, .Solo = 1}};
          }) {}
    void SetUp() override {
        ItemWorld::SetUp();
        Visit(MainTabScreen::City);
        ASSERT_TRUE(Hand.Tap("Entries/Errands"));
        ASSERT_TRUE(Hand.WaitFor("Errands/Scroll/Cards/Card"));
        Hand.Wait(0.5);
    }
    SceneObject* Card(std::string_view name) {
        for (SceneObject* card : Cells("Errands/Scroll/Cards"))
            if (card->Find("Name")->Get<Text>()->Value() == name) return card;
        return nullptr;
    }
    void Tap(std::string_view errand, std::string_view button) {
        Hand.TapAt(Card(errand)->Find(button)->ScreenArea().Center());
        Hand.Wait(0.5);
    }
    bool Is(std::string_view errand, std::string_view state) { return Card(errand)->Find(state)->IsActive(); }
    void TapHero(std::string_view heroId) {
        for (SceneObject* card : Cells("Errand/Panel/Scroll/Cards"))
            if (card->Get<ZiviListView>()->Id() == heroId && !card->Find("Altar")->IsActive())
                return Hand.TapAt(card->ScreenArea().Center());
        ADD_FAILURE() << "nobody is called " << heroId;
    }
    std::string RosterId(std::string_view heroId) {
        for (const auto& hero : Get<PlayerHeroes>().HeroRosters())
            if (hero->HeroId == heroId) return hero->RosterId;
        return "";
    }
    bool CanTap(std::string_view button) { return Hand.Find(button)->Get<Button>()->IsInteractable(); }
};

TEST_F(ErrandTest, HeroesGoComeBackAndArePaid) {
    // The board is new since yesterday's visit, but there is nothing to claim.
    Get<LocalSettingsUtility>().SaveDate("PROGRESSIVE_NOTIF_ERRAND", *DateTime::Parse("2024-04-30T20:00:00Z"));
    Get<ErrandDataManager>().OnNewErrandUpdateSuccess();
    EXPECT_FALSE(CanTap("Errands/Claim"));
    Tap("Pair", "Offered/Go");
    TapHero("050");
    TapHero("050");
    EXPECT_FALSE(Hand.Find("Buttons/Go"));  // nobody of the water
    TapHero("038");                         // there is no place left, so the last one makes room
    ASSERT_TRUE(Hand.Tap("Buttons/Go"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Is("Pair", "Running"); }));
    Hand.Wait(0.5);

    Tap("Stroll", "Offered/Go");
    TapHero("038");  // is away
    EXPECT_FALSE(Hand.Find("Buttons/Go"));
    TapHero("028");
    ASSERT_TRUE(Hand.Tap("Buttons/Go"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Is("Stroll", "Completed"); }));
    Hand.Wait(0.5);

    // For ninety minutes, less what has passed.
    Tap("Pair", "Running/Hurry");
    ASSERT_TRUE(Hand.Tap("ErrandSpending/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Is("Pair", "Completed"); }));
    EXPECT_EQ(Shown("Errands/Purses/Gems/Value"), "72");

    ASSERT_TRUE(Hand.Tap("Errands/Claim"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Is("Pair", "Claimed") && Is("Stroll", "Claimed"); }));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), 200);
    EXPECT_EQ(TakeTold(), (Lines{"popup.errand_level_up"}));
    EXPECT_FALSE(CanTap("Errands/Claim"));

    // What lies over the board stays until he closes it.
    for (const char* button : {"Notice/Panel/Buttons/Yes", "Offered/Go", "Errand/Panel/Paper/Close", "Bar/Change",
             "ErrandSpending/Panel/Buttons/No", "Bar/Level", "ErrandLevel/Panel/Buttons/Ok", "Errands/Back"}) {
        ASSERT_TRUE(Hand.Tap(button)) << button;
        Hand.Wait(1);
    }
    EXPECT_EQ(Shown("Currencies/Gold/Value"), "200");
}

TEST_F(ErrandTest, WhoLooksOnSeesThemComeBackAndTheirRewardExpire) {
    auto& record = *Data().Player().Errand.Errands.emplace_back(std::make_shared<ErrandPerformed>());
    record.ErrandId = "Pair";
    record.StartTime = Get<GameClock>().UtcNow() + TimeSpan::FromSeconds(2);
    Get<ErrandDataManager>().OnNewErrandUpdateSuccess();
    EXPECT_TRUE(Is("Pair", "Running"));
    Hand.Wait(3);
    EXPECT_TRUE(Is("Pair", "Completed"));
    record.SpeedUpAt = Get<GameClock>().UtcNow() - TimeSpan::FromHours(24) + TimeSpan::FromSeconds(2);
    Get<ErrandDataManager>().OnNewErrandUpdateSuccess();
    EXPECT_TRUE(CanTap("Errands/Claim"));
    Hand.Wait(3);
    EXPECT_TRUE(Is("Pair", "Expired"));
    EXPECT_FALSE(CanTap("Errands/Claim"));
}

// Only those are paid who were back when the server first heard of it.
TEST_F(ErrandTest, WhoComesBackBeforeTheAnswerIsPaidLater) {
    for (auto [errand, heroes] : {std::pair("Stroll", Lines{"028"}), {"Pair", {"038", "050"}}}) {
        Tap(errand, "Offered/Go");
        for (const std::string& hero : heroes) TapHero(hero);
        ASSERT_TRUE(Hand.Tap("Buttons/Go"));
        Hand.Wait(1);
    }
    ASSERT_TRUE(Is("Stroll", "Completed"));
    Game.SetMood(Server::Mood::Cut, 1);
    ASSERT_TRUE(Hand.Tap("Errands/Claim"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    ASSERT_TRUE(Hand.WaitFor("Buttons/Yes", 60));
    Later(TimeSpan::FromMinutes(90));
    ASSERT_TRUE(Hand.Tap("Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Is("Stroll", "Claimed") && Is("Pair", "Completed"); }));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));  // he has reached a level
    Hand.Wait(1);
    TakeTold();
    ASSERT_TRUE(Hand.Tap("Completed/Claim"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Is("Pair", "Claimed"); }));
    EXPECT_EQ(Data().GetCurrency(CurrencyType::Gold), 200);
    EXPECT_EQ(TakeTold(), Lines{});
}

TEST_F(ErrandTest, TheBackKeyGivesUpTheHeroesFirst) {
    auto& heroes = Get<PlayerHeroes>();
    auto lost = std::make_shared<HeroRosterData>(
        **std::ranges::find(heroes.HeroRosters(), "038", [](const auto& hero) { return hero->HeroId; }));
    lost->RosterId = "only here";
    lost->Level = 30;  // stands first
    heroes.UpdateHeroDetail(lost);
    Tap("March", "Offered/Go");
    EXPECT_TRUE(Hand.Find("Places/5"));
    EXPECT_FALSE(Hand.Find("Places/6"));
    TapHero("038");
    TapHero("038");
    EXPECT_TRUE(Hand.Find("Places/2/Hero"));
    Data().ReloadPlayerData();  // the server knows of one only
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Places/1/Hero"); }));
    EXPECT_TRUE(Hand.Find("Places/2/Hero"));
    FinishRequests(*Client);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Places/2/Hero"));
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Errand/Panel"));

    // The way back leads to the city, whence he came, and whoever is out will be told of.
    int delay = 0;
    auto& signals = Get<SignalManager>();
    signals.Subscribe<ScheduleNotificationsSignal>(
        &signals, [&](const ScheduleNotificationsSignal& signal) { delay = signal.DelayTime; });
    Tap("Pair", "Offered/Go");
    TapHero("050");
    TapHero("038");
    Game.SetMood(Server::Mood::Refusing);  // he can try again
    ExpectErrorLine("Start Errand Failed");
    ASSERT_TRUE(Hand.Tap("Buttons/Go"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Buttons/Go"));
    Hand.Wait(1);
    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitFor("Entries/Errands"));
    EXPECT_FALSE(Hand.Find("Entries/Errands/Badge"));
    EXPECT_NEAR(delay, 90 * 60, 10 * 60);  // the server's clock stands still

    // Once they are back there is something to claim, and nothing is left to be told.
    bool isCancelled = false;
    signals.Subscribe<CancelScheduledNotificationSignal>(&signals,
        [&](const CancelScheduledNotificationSignal& signal) { isCancelled = signal.Name == "errand_complete"; });
    int waiting = 0;
    Later(TimeSpan::FromMinutes(90));
    Get<Scenes>().Active()->GetContainer()->Find<HubFeatures>()->GetNotification(
        HubFeature::Errand, {&signals, [&](int count) { waiting = count; }});
    EXPECT_EQ(waiting, 1);
    ASSERT_TRUE(Hand.Tap("Entries/Errands"));
    ASSERT_TRUE(Hand.WaitFor("Errands/Scroll/Cards/Card"));
    Hand.Wait(0.5);
    Hand.PressBack();
    EXPECT_TRUE(isCancelled);
}

TEST_F(ErrandTest, OtherErrandsAreFreeOnceADay) {
    for (int left : {100, 50}) {
        EXPECT_EQ(Hand.Find("Change/Free") != nullptr, left == 100);
        ASSERT_TRUE(Hand.Tap("Bar/Change"));
        ASSERT_TRUE(Hand.Tap("ErrandSpending/Panel/Buttons/Yes"));
        Hand.Wait(1);
        EXPECT_EQ(Data().GetCurrency(CurrencyType::Premium), left);
    }
    Data().RemoveCurrencies(CurrencyType::Premium, 20);
    ASSERT_TRUE(Hand.Tap("Bar/Change"));
    ASSERT_TRUE(Hand.Tap("ErrandSpending/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    EXPECT_EQ(TakeTold(), (Lines{"popup.insufficient_resource_unclaimed"}));
    EXPECT_FALSE(Hand.Find("ErrandSpending/Panel"));
    EXPECT_EQ(Game.Requests("ResetErrand"), 2);
}

TEST_F(ErrandTest, ABoardThatDoesntComeIsAskedForAgain) {
    Get<ErrandDataManager>().ReplaceUnstarted({});
    Game.SetMood(Server::Mood::Refusing);
    Get<SignalManager>().Fire(PlayerDataReloadedSignal());
    ASSERT_TRUE(Hand.WaitFor("Errands/NoAnswer"));
    Game.SetMood(Server::Mood::Fine);
    int before = Game.Requests("GetErrand");
    Hand.Wait(4);
    EXPECT_EQ(Game.Requests("GetErrand"), before);
    EXPECT_TRUE(Hand.Find("Errands/NoAnswer"));
    Hand.Wait(8);
    EXPECT_EQ(Game.Requests("GetErrand"), before + 1);
    EXPECT_FALSE(Hand.Find("Errands/NoAnswer"));
}

TEST_F(ErrandTest, ABoardThatHasComeMeanwhileIsNotAskedForAgain) {
    int before = Game.Requests("GetErrand");
    Get<ErrandDataManager>().OnNewErrandUpdateFailed();
    Get<SignalManager>().Fire(PlayerDataReloadedSignal());
    Hand.Wait(8);
    EXPECT_EQ(Game.Requests("GetErrand"), before + 1);
}

TEST_F(ErrandTest, NothingIsClaimedWithoutTheBoard) {
    auto stroll = std::make_shared<ErrandPerformed>();
    stroll->ErrandId = "Elsewhere";
    stroll->StartTime = Get<GameClock>().UtcNow() - TimeSpan::FromHours(1);
    Data().Player().Errand.Errands.push_back(stroll);
    Get<SignalManager>().Fire(PlayerDataUpdatedSignal());
    EXPECT_FALSE(CanTap("Errands/Claim"));
    stroll->ErrandId = "Stroll";
    Get<SignalManager>().Fire(PlayerDataUpdatedSignal());
    EXPECT_TRUE(CanTap("Errands/Claim"));
    Get<ErrandDataManager>().ReloadData();
    Get<SignalManager>().Fire(PlayerDataUpdatedSignal());
    EXPECT_FALSE(CanTap("Errands/Claim"));
    EXPECT_FALSE(CanTap("Bar/Change"));
}

TEST_F(ErrandTest, YesterdaysBoardIsAskedForAnew) {
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("Entries/Errands"));
    Hand.Wait(0.5);
    int before = Game.Requests("GetErrand");
    for (double hours : {8, 2, 24}) {  // from noon: until 20:00, past 21:00, and the next day
        Later(TimeSpan::FromHours(hours));
        WaitForServer();  // a new day's record comes first, or the board would be asked for with it, too
        ASSERT_TRUE(Hand.Tap("Entries/Errands"));
        ASSERT_TRUE(Hand.WaitFor("Errands/Scroll/Cards/Card"));
        WaitForServer();
        before += hours != 8;
        EXPECT_EQ(Game.Requests("GetErrand"), before);
        ASSERT_TRUE(Hand.Tap("Errands/Back"));
        ASSERT_TRUE(Hand.WaitFor("Entries/Errands"));
        Hand.Wait(0.5);
    }
}

TEST_F(ErrandTest, OneThatWasBegunElsewhereIsNotOfferedAgain) {
    Tap("Stroll", "Offered/Go");
    bool isBegun = false;
    Get<ErrandRequestManager>().StartErrand(
        {Data().PlayerId(), "Stroll", {RosterId("028")}}, {&Get<SignalManager>(), [&](auto) { isBegun = true; }});
    ASSERT_TRUE(Hand.WaitUntil([&] { return isBegun; }));
    TapHero("038");
    ExpectErrorLine("Start Errand Failed");
    ASSERT_TRUE(Hand.Tap("Buttons/Go"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), Lines{"popup.errand_gone"});
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("Errand/Panel"));
    EXPECT_TRUE(Is("Stroll", "Completed"));
}

TEST_F(ErrandTest, ABoardThatWasChangedElsewhereIsAskedForAnew) {
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("Entries/Errands"));
    Get<ErrandDataManager>().ReplaceUnstarted({Errand("Pair", 2, 90)});
    bool isBegun = false;
    Get<ErrandRequestManager>().StartErrand(
        {Data().PlayerId(), "Stroll", {RosterId("028")}}, {&Get<SignalManager>(), [&](auto) { isBegun = true; }});
    ASSERT_TRUE(Hand.WaitUntil([&] { return isBegun; }));
    Data().ReloadPlayerData();
    Hand.Wait(1);
    ASSERT_TRUE(Hand.Tap("Entries/Errands"));
    Hand.Wait(1);
    ASSERT_TRUE(Card("Stroll"));
    EXPECT_TRUE(Is("Stroll", "Completed"));
}

// For somebody who does as he is told.
struct ErrandLessonTest : ItemWorld {
    ErrandLessonTest()
        : ItemWorld({}, {}, [](Server::Tables& tables) {
              tables.NewPlayer.Campaign.CurrentSegment = "8";
              tables.NewPlayer.Campaign.SegmentId = 8;
          }) {}
};

TEST_F(ErrandLessonTest, LeadsToTheBoard) {
    Get<LocalSettingsUtility>().SaveTutorial(11);
    Visit(MainTabScreen::Campaign);
    auto isOver = [this] { return Get<PlayerProgress>().TutorialCompletedCount() == 12; };
    for (int i = 0; i < 30 && !isOver(); ++i) {
        Hand.Wait(0.7);
        if (const char* folder = std::getenv("PICTURES"))
            Hand.SavePicture(std::string(folder) + "/errand-" + std::to_string(i) + ".png");
        if (SceneObject* pointer = Hand.Find("Dialogue/Tap"))
            Hand.TapAt({pointer->WorldPosition().X, pointer->WorldPosition().Y});
        else
            Hand.TapAt({360, 800});
    }
    EXPECT_TRUE(isOver());
    EXPECT_TRUE(Hand.Find("Errand/Panel"));
}

// ---- Rules

TEST(ErrandRules, HurryCostsByTheWholeMinute) {
    for (auto [seconds, price] : std::initializer_list<std::pair<double, int>>{{90 * 60 + 20, 28}, {100 * 60, 31},
             {60 * 60, 18}, {50 * 60, 16}, {630, 3}, {120, 1}, {60, 1}, {59, 0}, {-5, 0}})
        EXPECT_EQ(SpeedupCost(TimeSpan::FromSeconds(seconds)), price) << seconds;
}

TEST(ErrandRules, ARewardWaitsForADay) {
    DateTime start = *DateTime::Parse("2026-12-23T10:00:00Z");
    ErrandPerformed record;
    record.StartTime = start;
    record.DurationInMinutes = 300;
    record.SpeedUpAt = start + TimeSpan::FromHours(2);
    EXPECT_EQ(StateOf(nullptr, start), ErrandState::Offered);
    EXPECT_EQ(StateOf(&record, start), ErrandState::Running);
    record.Complete = true;
    EXPECT_EQ(StateOf(&record, start + TimeSpan::FromHours(25.9)), ErrandState::Completed);
    EXPECT_EQ(StateOf(&record, start + TimeSpan::FromHours(26)), ErrandState::Expired);
    record.Claimed = true;
    EXPECT_EQ(StateOf(&record, start + TimeSpan::FromHours(26)), ErrandState::Claimed);
}

}  // namespace ZVK

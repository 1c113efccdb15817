#include "MenuWorld.h"
#include "data/player/PlayerProgress.h"
#include "data/player/PlayerTasks.h"
#include "data/requests/RequestSignals.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Device.h"
#include "engine/Format.h"
#include "engine/Lifecycle.h"
#include "engine/widgets/Image.h"
#include "foundation/GameClock.h"
#include "foundation/NotificationSignals.h"
#include "foundation/PlayerSignals.h"
#include "foundation/UiSignals.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuController.h"
#include "hub/TutorialMenuController.h"
#include "hub/daily/DisplayPlayerIncomeHandler.h"
#include "records/Attachments.h"
#include "story/CampaignPlayer.h"
#include "story/novel/FlowchartManager.h"
#include "views/NoticeTooltipUIHandler.h"

namespace ZVK {

namespace {

// Stands in for a screen that the main menu opens.
struct Feature : Service, IHubFeature {
    Ref<BaseUiHandler> Shown;
    bool CanOpen = true;
    int Waiting = 0;
    std::vector<std::string> Opened;

    BaseUiHandler* Screen() override { return Shown.get(); }
    void Prepare(Callback<bool> answer) override { answer(CanOpen); }
    void Open(const std::string& id) override {
        Opened.push_back(id);
        if (Shown) Shown->Show();
    }
    void GetNotification(Callback<int> answer) override { answer(Waiting); }
};

}  // namespace

struct HubTest : MenuWorld {
    std::map<HubFeature, std::unique_ptr<Feature>> Features;  // those that are there on the next visit
    Ref<MainMenuController> Hub;

    void SetUp() override {
        MenuWorld::SetUp();
        auto& signals = Get<SignalManager>();
        signals.Subscribe<ShowPopupSignal>(&signals, [this](const ShowPopupSignal& signal) {
            if (auto locked = dynamic_cast<const ShowLockedFeaturePopupSignal*>(&signal))
                Told.back() = NameOf(locked->TutorialMenuLock);
        });
        signals.Subscribe<MainMenuUpdateSignal>(&signals, [this](const MainMenuUpdateSignal& signal) {
            Told.push_back(std::string(NameOf(signal.Current)) + " from " + std::string(NameOf(signal.Previous)));
        });
        signals.Subscribe<ChangeMainMenuSignal>(
            &signals, [this](const ChangeMainMenuSignal& signal) { Told.push_back("now " + signal.ActionLabel); });
        signals.Subscribe<OpenSubMenuSignal>(&signals,
            [this](const OpenSubMenuSignal& signal) { Told.push_back("open " + std::string(NameOf(signal.SubMenu))); });
        // Features add themselves before the main menu's first frame.
        Get<Scenes>().Loaded.Add(
            {&signals, [this](Scene& scene) {
                 if (scene.Name() != "Main") return;
                 for (auto& [name, feature] : Features) {
                     feature->Shown = &scene.Find("Interface/Overlay")->AddChild("Feature").Add<BaseUiHandler>();
                     feature->Shown->Object().SetActive(false);
                     scene.GetContainer()->Find<HubFeatures>()->Add(name, feature.get());
                 }
             }});
    }
    void StandAt(int chapter, int segment) {
        auto& place = Player().Campaign;
        place.ChapterId = chapter;
        place.SegmentId = segment;
        place.CurrentChapter = std::to_string(chapter);
        place.CurrentSegment = std::to_string(segment);
    }
    void GainLevel() {
        auto levels = std::make_shared<LevelUpAttachment>();
        levels->CurrentPlayerLevel = 2;
        levels->LevelUpRewards[2];
        auto reply = std::make_shared<BaseZvkResponse>();
        reply->AddAttach(levels, true);
        Get<SignalManager>().Fire(ResponseReceivedSignal(reply));
    }
    void Visit() {
        Told.clear();
        Get<Scenes>().Load("Main");
        Hand.Wait(0.6);
        Hub = Get<Scenes>().Active()->GetAll<MainMenuController>().at(0);
    }
    bool IsSeen(std::string_view path) { return Hand.Find(path) != nullptr; }
    Story::FlowchartManager* Flowchart() {
        auto played = Get<Scenes>().Active()->GetAll<Story::FlowchartManager>();
        return played.empty() ? nullptr : played.back();
    }
    void PlayStory() {
        ASSERT_TRUE(Hand.Tap("Screen/Battle"));
        ASSERT_TRUE(Hand.WaitUntil([this] { return Flowchart(); }));
        Hand.Wait(0.5);
        Flowchart()->Finish();
        ASSERT_TRUE(Hand.WaitFor("Reward/Panel"));
    }
};

TEST_F(HubTest, TheFooterLeadsFromTabToTab) {
    StandAt(1, 8);
    Visit();
    EXPECT_TRUE(IsSeen("Campaign/Screen") && IsSeen("Header/Side") && IsSeen("Tabs/Campaign/Chosen"));
    EXPECT_EQ(TakeTold(), (Lines{"Campaign from Campaign", "now Campaign"}));

    ASSERT_TRUE(Hand.Tap("Tabs/City"));
    Hand.Wait(0.3);
    EXPECT_TRUE(IsSeen("City/Entries") && IsSeen("Tabs/City/Chosen"));
    EXPECT_FALSE(IsSeen("Campaign/Screen") || IsSeen("Header/Side") || IsSeen("Tabs/Campaign/Chosen"));
    EXPECT_EQ(TakeTold(), (Lines{"City from City"}));  // the footer is there before the old tab has faded
    Hand.Wait(0.6);
    EXPECT_EQ(TakeTold(), (Lines{"now City"}));
    for (bool isThere : {false, true}) {
        Hub->SetFooterMenuActiveState(isThere);
        Hand.Wait(0.05);
    }
    EXPECT_EQ(Hand.Find("Tabs/City/Chosen")->Opacity, 1) << "it rises only when it is chosen";

    Get<SignalManager>().Fire(ButtonClickedSignal());  // no two things open at once
    ASSERT_TRUE(Hand.Tap("Tabs/Campaign"));
    Hand.Wait(0.3);
    EXPECT_TRUE(IsSeen("City/Entries"));

    // Locked until 1-11 and 4-8.
    for (auto [button, lock] : {std::pair("Tabs/Friends", "FRIENDS"), {"Entries/Arena", "ARENA"}}) {
        ASSERT_TRUE(Hand.Tap(button));
        EXPECT_EQ(TakeTold(), Lines{lock});
        ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    }
    Get<Scenes>().Active()->GetContainer()->Find<HubFeatures>()->Add<Feature>(HubFeature::Errand, nullptr);
    ASSERT_TRUE(Hand.Tap("Entries/Errands"));  // not there yet
    EXPECT_EQ(TakeTold(), (Lines{"popup.feature_upcoming"}));
    EXPECT_TRUE(IsSeen("City/Entries"));

    Visit();  // the next visit goes on where this one ended
    EXPECT_TRUE(IsSeen("City/Entries"));
}

TEST_F(HubTest, APageIsThereBeforeTheLastOneHasFaded) {
    StandAt(5, 1);
    Visit();
    ASSERT_TRUE(Hand.Tap("Tabs/City"));
    Hand.Wait(0.05);
    EXPECT_TRUE(IsSeen("City/Entries") && IsSeen("Main/PageStill"));
    EXPECT_FALSE(IsSeen("Main/Campaign")) << "it would flash up when the city goes";
    ASSERT_TRUE(Hand.Tap("Tabs/Base"));
    Hand.Wait(0.05);
    EXPECT_TRUE(IsSeen("Base/Entries"));
    Hand.Wait(0.3);
    EXPECT_FALSE(IsSeen("Main/PageStill"));
}

TEST_F(HubTest, TheClockIsRightWhenTheDeviceWakes) {
    Visit();
    auto& clock = static_cast<ManualClock&>(Get<Clock>());
    auto shown = [this] { return Hand.Find("Screen/Clock")->Get<Text>()->Value(); };
    clock.Advance(TimeSpan::FromMinutes(90));
    auto now = clock.LocalNow().ToCalendar();
    Get<Lifecycle>().Paused(false);
    EXPECT_EQ(shown(), Format("{:02}:{:02}", now.Hour, now.Minute));
}

TEST_F(HubTest, EveryWayBackLeadsSomewhere) {
    StandAt(5, 1);
    struct Case {
        QuickMenu Landing;
        HubFeature Needed;
        std::string Seen;  // when it is there
        Lines Opened;
    };
    for (const Case& c : std::initializer_list<Case>{{QuickMenu::ARENA, HubFeature::FightClub, "City/Entries", {}},
             {QuickMenu::PREMIUMSHOP, HubFeature::PremiumShop, "City/Entries", {}},
             {QuickMenu::DAILYBONUS, HubFeature::Gift, "City/Entries", {}}}) {
        for (bool isThere : {false, true}) {
            SCOPED_TRACE(
                std::string(std::to_string(static_cast<int>(c.Landing))) + (isThere ? " there" : " not there"));
            Features.clear();
            if (isThere) {
                Features[c.Needed] = std::make_unique<Feature>();
                Features[HubFeature::ZiviList] = std::make_unique<Feature>();
            }
            auto& landing = Get<Landing>();
            landing.FooterIdx = MainTabScreen::City;
            landing.QuickMenu = c.Landing;
            Visit();
            EXPECT_TRUE(IsSeen(isThere ? c.Seen : "City/Entries"));
            EXPECT_EQ(landing.QuickMenu, QuickMenu::NONE);
            if (isThere) {
                EXPECT_EQ(Features[c.Needed]->Opened, c.Opened);
            }
        }
    }
}

TEST_F(HubTest, TheStoreIsAskedForOnceBeforeTheSideBarWasShown) {
    StandAt(5, 1);
    Get<Landing>().FooterIdx = MainTabScreen::City;
    Visit();
    WaitForServer();
    int before = Game.Requests("GetPremiumStore");
    Get<SignalManager>().Fire(UpdatePremiumStoreDataSignal());
    Hand.Wait(3);
    WaitForServer();
    EXPECT_LE(Game.Requests("GetPremiumStore"), before + 2);
}

TEST_F(HubTest, ADefeatLeadsToWhereHeroesAreSummoned) {
    StandAt(5, 1);
    Get<Landing>().QuickMenu = QuickMenu::GACHA;
    Visit();
    EXPECT_TRUE(IsSeen("Overlay/Summoning"));
    EXPECT_FALSE(IsSeen("Footer/Tabs"));
}

TEST_F(HubTest, AFeatureGetsTheScreenOnceItIsReady) {
    StandAt(5, 1);
    auto& arena = *(Features[HubFeature::FightClub] = std::make_unique<Feature>());
    arena.CanOpen = false;
    Visit();
    Get<Scenes>().Active()->GetContainer()->Find<HubFeatures>()->Add(HubFeature::FightClub,
        &arena);  // for the real one
    ASSERT_TRUE(Hand.Tap("Tabs/City"));
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    Hand.Wait(0.5);
    EXPECT_TRUE(IsSeen("City/Entries") && IsSeen("Footer/Tabs"));

    arena.CanOpen = true;
    TakeTold();
    ASSERT_TRUE(Hand.Tap("Entries/Arena"));
    Hand.Wait(0.5);
    EXPECT_TRUE(IsSeen("Overlay/Feature"));
    EXPECT_FALSE(IsSeen("City/Entries") || IsSeen("Footer/Tabs"));
    EXPECT_EQ(TakeTold(), (Lines{"open FightClub"}));

    arena.Shown->Hide();
    Hub->ShowMainMenu(MainTabScreen::City);
    EXPECT_TRUE(Hand.WaitFor("City/Entries") && IsSeen("Footer/Tabs"));
}

TEST_F(HubTest, ItsButtonsLeadToPagesAndBack) {
    StandAt(5, 1);
    Visit();
    for (auto [button, page] : {std::pair("Buttons/Episodes/Button", "Overlay/Episodes"), {"Gems/Plus", "Overlay/Shop"},
             {"Buttons/Daily/Button", "DailyBonus/Content"}}) {
        ASSERT_TRUE(Hand.Tap(button)) << button;
        ASSERT_TRUE(Hand.WaitFor(page)) << button;
        ASSERT_TRUE(Hand.Tap(std::string(page) + "/Back"));
    }
    ASSERT_TRUE(Hand.Tap("Buttons/Feedback/Button"));
    EXPECT_EQ(dynamic_cast<SimulatedDevice&>(Get<Device>()).OpenedUrls.size(), 1u);
}

TEST_F(HubTest, EachBattleShowsItsEnemiesFirst) {
    Visit();
    for (auto [segment, title, hasBoss] :
        {std::tuple(16, "The Guest Without Feet", true), {17, "Six Empty Hooks", false}}) {
        StandAt(0, segment);
        ASSERT_TRUE(Hand.Tap("Screen/Battle"));
        EXPECT_TRUE(Hand.WaitFor("Panel/Enemies/Cards/3/Card"));
        EXPECT_EQ(Shown("Panel/EpisodeTitle"), title);
        EXPECT_EQ(IsSeen("Panel/Boss/Card"), hasBoss);
        ASSERT_TRUE(Hand.Tap("BattlePopup/Panel/Paper/Close"));
        EXPECT_TRUE(Hand.WaitUntil([this] { return !IsSeen("BattlePopup/Panel"); }));
    }
}

TEST_F(HubTest, BadgesTellWhatWaits) {
    StandAt(1, 3);  // errands are locked until 1-8
    for (HubFeature name : {HubFeature::Gacha, HubFeature::Errand})
        (Features[name] = std::make_unique<Feature>())->Waiting = 2;
    for (const char* shard : {"SHA0046", "SHA0069"}) Get<PlayerDataManager>().AddItems(shard, 50);
    Visit();
    EXPECT_TRUE(Hand.WaitFor("Tabs/Base/Badge") && Hand.WaitFor("Mail/Badge"));  // the welcome letter
    EXPECT_TRUE(Hand.WaitFor("Quests/Badge"));                                   // the first visit of the day
    EXPECT_FALSE(IsSeen("Tabs/City/Badge") || IsSeen("Right/Handle/Badge"));

    ASSERT_TRUE(Hand.Tap("Right/Handle"));
    Hand.Wait(0.5);
    EXPECT_FALSE(IsSeen("Buttons/Mail"));
    ASSERT_TRUE(IsSeen("Right/Handle/Badge"));
    EXPECT_EQ(Hand.Find("Right/Handle/Badge/Number")->Get<Text>()->Value(), "3");
    for (const char* tab : {"Tabs/Base", "Tabs/Campaign"}) {
        ASSERT_TRUE(Hand.Tap(tab));
        Hand.Wait(1);
    }
    EXPECT_FALSE(IsSeen("Buttons/Mail")) << "it was folded in";
    ASSERT_TRUE(Hand.Tap("Right/Handle"));
    EXPECT_TRUE(Hand.WaitFor("Buttons/Mail"));
    EXPECT_FALSE(IsSeen("Right/Handle/Badge"));

    StandAt(1, 8);
    Visit();
    EXPECT_TRUE(IsSeen("Tabs/City/Badge"));

    StandAt(0, 2);  // the bag is locked until 0-3, quests until 0-4
    Visit();
    EXPECT_TRUE(Hand.WaitFor("Mail/Badge") && IsSeen("Quests/Lock") && IsSeen("Bag/Lock"));
    EXPECT_FALSE(IsSeen("Quests/Badge"));
}

TEST_F(HubTest, ANewPlayerGoesStraightIntoTheFirstBattle) {
    StandAt(0, 1);
    Get<Scenes>().Load("Main");
    EXPECT_TRUE(Hand.WaitUntil([this] {
        EXPECT_FALSE(IsSeen("Header/PlayerHud") || IsSeen("Footer/Tabs"));
        return Get<Scenes>().Active()->Name() == "Battle";
    }));
}

TEST_F(HubTest, NewLevelsWaitForTheLastOfTheFirstLessons) {
    StandAt(0, 5);
    Get<LocalSettingsUtility>().SaveTutorial(7);
    GainLevel();
    Visit();
    ASSERT_TRUE(Hand.WaitUntil([this] {
        EXPECT_FALSE(IsSeen("LevelUp/Panel"));
        if (!Hand.Tap("Screen/Chest", 0.1) && !Hand.Tap("Panel/Collect", 0.1)) Hand.TapAt({360, 800});
        WaitForServer();
        Hand.Wait(0.6);
        return IsSeen("FreePlay/Panel/Close");
    }));
    WaitForServer();
    EXPECT_FALSE(IsSeen("LevelUp/Panel"));
    ASSERT_TRUE(Hand.Tap("FreePlay/Panel/Close"));
    EXPECT_TRUE(Hand.WaitFor("LevelUp/Panel"));
}

TEST_F(HubTest, ALessonWaitsUntilTheMenuIsInSight) {
    StandAt(0, 5);
    Visit();
    Get<SignalManager>().Fire(ShowPopupSignal("popup.feature_upcoming"));
    Hand.Wait(0.5);
    Get<LocalSettingsUtility>().SaveTutorial(7);
    Get<Scenes>().Active()->GetContainer()->Find<TutorialMenuController>()->CheckTutorial();
    Hand.Wait(1);
    EXPECT_FALSE(Get<TutorialManager>().IsTutorialInProgress());
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Get<TutorialManager>().IsTutorialInProgress(); }));
}

TEST_F(HubTest, ARefusedStoryAsksOverItsLastPicture) {
    StandAt(0, 3);
    Visit();
    ASSERT_TRUE(Hand.Tap("Screen/Battle"));
    EXPECT_TRUE(Get<CampaignPlayer>().IsPlayingStory());  // or something could open below the curtain
    ASSERT_TRUE(Hand.WaitUntil([this] { return Flowchart(); }));
    Hand.Wait(0.5);
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    Flowchart()->Finish();
    EXPECT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
    EXPECT_EQ(Told.back(), "popup.segment_result_failed");
    EXPECT_TRUE(Hand.WaitFor("Reward/Panel"));
    EXPECT_NE(Shown("Position/Current/Ids"), "0-3");  // or the old page shines up when the popup goes
}

TEST_F(HubTest, AStoryIsFollowedByTheNextLesson) {
    Visit();
    PlayStory();
    StandAt(0, 4);
    Get<LocalSettingsUtility>().SaveTutorial(3);
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Get<TutorialManager>().IsTutorialInProgress(); }));
    EXPECT_TRUE(Hand.WaitFor("DailyBonus/Content"));
}

TEST_F(HubTest, AStoryIsFollowedByNewLevelsAndTheNextStory) {
    Visit();
    PlayStory();
    StandAt(1, 1);
    GainLevel();
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    ASSERT_TRUE(Hand.Tap("LevelUp/Panel/Buttons/Close"));
    ASSERT_TRUE(Hand.Tap("Screen/Battle"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Flowchart(); }));
}

TEST_F(HubTest, AFirstBattleThatDoesNotStartLeavesTheMenuLocked) {
    StandAt(0, 1);
    Get<LocalSettingsUtility>().SaveTutorial(0);
    Game.SetMood(Server::Mood::Refusing, -1);
    Get<Scenes>().Load("Main");
    ASSERT_TRUE(Hand.WaitUntil([this] {
        Hand.Tap("Notice/Panel/Buttons/Yes");
        return IsSeen("Footer/Tabs");
    }));
    EXPECT_TRUE(IsSeen("Tabs/Friends/Lock"));
}

TEST_F(HubTest, TheMenuFollowsACampaignThatWentOnElsewhere) {
    StandAt(1, 3);
    Visit();
    Feature errands, others;
    errands.Waiting = 2;
    auto features = Get<Scenes>().Active()->GetContainer()->Find<HubFeatures>();
    features->Add(HubFeature::Errand, &errands);
    features->Add(HubFeature::EventSelection, &others);
    StandAt(2, 1);
    Get<SignalManager>().Fire(PlayerDataReloadedSignal());
    Hand.Wait(0.1);
    EXPECT_EQ(Shown("Position/Current/Ids"), "2-1");
    EXPECT_FALSE(IsSeen("Tabs/Friends/Lock"));
    EXPECT_TRUE(Hand.WaitFor("Tabs/City/Badge")) << "a feature may ask the server first";
}

TEST_F(HubTest, ACampaignWithoutTheNextSegmentAsksForARestart) {
    StandAt(99, 1);
    Visit();
    ASSERT_TRUE(Hand.Tap("Screen/Battle"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return dynamic_cast<SimulatedDevice&>(Get<Device>()).Restarts == 1; }, 1));
}

TEST_F(HubTest, TheBackKeyAsksBeforeItEndsTheGame) {
    Visit();
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("HardQuestion/Panel"));
    Get<Scenes>().Active()->GetAll<DisplayPlayerIncomeHandler>().at(0)->Show();  // below the question
    Hand.Wait(0.5);
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("HardQuestion/Panel"));
    EXPECT_TRUE(Hand.Find("Income/Panel"));
    Hand.PressBack();
    Hand.Wait(0.5);
    Hand.PressBack();
    ASSERT_TRUE(Hand.Tap("Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Get<Lifecycle>().IsQuitting(); }, 1));
    EXPECT_EQ(Told.back(), "popup.close_app");
}

TEST_F(HubTest, ItsBadgesAskNothingOfThePlayerOnABadNetwork) {
    int asked = Game.Requests("GetMail");
    Game.SetMood(Server::Mood::Cut);
    Visit();
    EXPECT_TRUE(Hand.WaitUntil([&] { return Game.Requests("GetMail") > asked; }));
    Game.SetMood(Server::Mood::Fine);
    Hand.Wait(25);  // what they know is old by then
    asked = Game.Requests("GetMail");
    Game.SetMood(Server::Mood::Cut);
    ASSERT_TRUE(Hand.Tap("Tabs/Heroes"));
    Hand.Wait(1);
    ASSERT_TRUE(Hand.Tap("Tabs/Campaign"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return Game.Requests("GetMail") > asked; }));
    Hand.Wait(1);
    EXPECT_EQ(std::ranges::count(Told, "popup.request_retry"), 0);
    Game.SetMood(Server::Mood::Fine);
}

TEST_F(HubTest, TheDailyBonusButtonComesWithTheStory) {
    struct Case {
        int Chapter, Segment, Lessons;
        bool IsShown;
    };
    Visit();
    for (Case c : std::initializer_list<Case>{
             {0, 2, 0, false}, {0, 3, 0, true}, {0, 4, 2, false}, {0, 4, 3, true}, {0, 5, 0, true}, {1, 1, 0, true}}) {
        StandAt(c.Chapter, c.Segment);
        Get<LocalSettingsUtility>().SaveTutorial(c.Lessons);
        Hub->HideHeaderContainers();
        Hub->DisplayHeaderContainers();
        EXPECT_EQ(IsSeen("Buttons/Daily"), c.IsShown) << c.Chapter << "-" << c.Segment << ", " << c.Lessons;
        bool isFree = Get<PlayerProgress>().IsInFreePlay();
        EXPECT_EQ(Hand.Find("Gems/Plus/Face")->Get<Image>()->Tint.R == 1, isFree) << c.Chapter << "-" << c.Segment;
    }
}

TEST_F(HubTest, NewsAreNewOnceADay) {
    auto& clock = static_cast<ManualClock&>(Get<Clock>());
    clock.Offset = TimeSpan::FromHours(7);  // it is evening
    Visit();
    EXPECT_TRUE(IsSeen("News/Badge"));
    ASSERT_TRUE(Hand.Tap("News/Button"));
    EXPECT_EQ(dynamic_cast<SimulatedDevice&>(Get<Device>()).OpenedUrls.back(), "http://127.0.0.1:8640/pages/#news");
    EXPECT_FALSE(IsSeen("News/Badge"));
    Later(TimeSpan::FromHours(8));  // until three in the morning
    Visit();
    EXPECT_FALSE(IsSeen("News/Badge"));
    Later(TimeSpan::FromHours(1.1));
    Visit();
    EXPECT_TRUE(IsSeen("News/Badge"));
}

TEST_F(HubTest, WarnsOfMaintenanceTwoHoursAhead) {
    Visit();
    for (auto [minutes, isTold] : {std::pair{-1, false}, {1, true}, {119, true}, {121, false}}) {
        TakeTold();
        auto attached = std::make_shared<HttpRequest::MaintenanceNotifAttachment>();
        attached->MaintenanceTime = Get<GameClock>().UtcNow() + TimeSpan::FromMinutes(minutes);
        auto reply = std::make_shared<HttpRequest::BaseZvkResponse>();
        reply->Attachments.push_back(attached);
        Get<SignalManager>().Fire(ResponseReceivedSignal(reply));
        Hand.Wait(0.01);
        EXPECT_EQ(TakeTold(), isTold ? Lines{"popup.under_maintenance"} : Lines{}) << minutes;
    }
}

TEST_F(HubTest, ANewDayOnTheServerBeginsWithARestart) {
    Visit();
    auto ask = [&] {
        bool isAnswered = false;
        Get<PlayerTasks>().UpdateQuestStatus({&Get<SignalManager>(), [&](auto) { isAnswered = true; }});
        EXPECT_TRUE(Hand.WaitUntil([&] { return isAnswered; }));
        WaitForServer();  // it is told after two quiet seconds
        Hand.Wait(5);
        return std::ranges::count(TakeTold(), "popup.new_day");
    };
    EXPECT_EQ(ask(), 0);
    ServerTime = ServerTime + TimeSpan::FromDays(1);
    EXPECT_EQ(ask(), 1);
    EXPECT_EQ(ask(), 0);  // it is there already
    EXPECT_EQ(Hand.Find("Notice/Panel/Paper/Ribbon/Title")->Get<Text>()->Value(), "A new day");
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return dynamic_cast<SimulatedDevice&>(Get<Device>()).Restarts == 1; }, 1));
}

TEST_F(HubTest, GuestsAreRemindedToKeepTheirProgress) {
    struct {
        int Chapter, Segment, Lessons, Reminders;
    } days[] = {{1, 2, 100, 0}, {0, 5, 7, 0}, {1, 2, 100, 1}};  // on the second one somebody speaks
    for (const auto& day : days) {
        StandAt(day.Chapter, day.Segment);
        Get<LocalSettingsUtility>().SaveTutorial(day.Lessons);
        Visit();
        Hand.Wait(1);
        EXPECT_EQ(std::ranges::count(Told, "popup.bind_account_reminder"), day.Reminders);
        dynamic_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromHours(25));
    }
}

TEST_F(HubTest, RemindsOfTheHeroesLater) {
    std::vector<std::pair<std::string, int>> reminders;
    auto& signals = Get<SignalManager>();
    signals.Subscribe<ScheduleNotificationsSignal>(&signals, [&](const ScheduleNotificationsSignal& signal) {
        if (!signal.Name.starts_with("login")) return;
        EXPECT_EQ(signal.PersonalizedZiviIds.size(), Player().Heroes.Heroes.size());
        reminders.push_back({signal.Name, signal.DelayTime});
    });
    Visit();
    EXPECT_EQ(reminders, (std::vector<std::pair<std::string, int>>{
                             {"login_reminder_3_days", 259200}, {"login_reminder_7_days", 604800}}));
}

TEST_F(HubTest, ANoticeShowsAGroupOfTextsOrWhatItIsGiven) {
    auto& notice = Build<NoticeTooltipUIHandler>("hub/notice");
    notice.ShowTooltip("tooltip.inbox_empty", {}, -1);
    EXPECT_EQ(notice.Object().Find("Text")->Get<Text>()->Value(), "No mail");
    notice.ShowTooltip("Fast enough", {}, 1);
    EXPECT_EQ(notice.Object().Find("Text")->Get<Text>()->Value(), "Fast enough");
    Hand.Wait(0.8);
    notice.ShowTooltip("Fast enough", {}, 1);  // begins anew
    Hand.Wait(0.8);
    EXPECT_TRUE(notice.Object().IsActive());
    Hand.Wait(0.5);
    EXPECT_FALSE(notice.Object().IsActive());
}

}  // namespace ZVK

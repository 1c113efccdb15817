#include "../hub/MenuWorld.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Device.h"
#include "engine/widgets/Button.h"
#include "foundation/GameClock.h"
#include "heroes/summoning/BannerLists.h"
#include "heroes/summoning/GachaMenuUiHandler.h"
#include "heroes/summoning/GachaPopupUiHandler.h"
#include "heroes/summoning/GachaResultUiHandler.h"
#include "heroes/summoning/SummoningDataManager.h"
#include "heroes/summoning/SummoningExtensions.h"
#include "story/novel/FlowchartManager.h"
#include "views/ZiviListView.h"

#include <thread>

namespace ZVK {

using namespace Shared;

// The evening's banner would be there at some hours and not at others.
void TakeAwayTheEvening(Server::Tables& tables) {
    std::erase_if(tables.Summons, [](const auto& banner) { return banner->SummonId == "GCHDUSK"; });
}

// The summoning screen of a player with eleven tickets and room for two more heroes.
struct SummoningTest : MenuWorld {
    SummoningTest()
        : MenuWorld([](Server::Tables& tables) {
              TakeAwayTheEvening(tables);
              tables.NewPlayer.Inventory.Items = {{"TCK001", 11}};
              tables.NewPlayer.Currency.Currencies = {{CurrencyType::Premium, 100}};
              tables.NewPlayer.Heroes.Capacity = static_cast<int>(tables.NewPlayer.Heroes.Heroes.size()) + 2;
          }) {}

    void SetUp() override {
        MenuWorld::SetUp();
        Visit(MainTabScreen::Base);
    }
    bool OpenScreen() {
        return Hand.Tap("Base/Entries/Summoning") && Hand.WaitFor("Banner/Shown/Draws/Single/Button") &&
               (Hand.Wait(0.3), true);
    }
    size_t CountShown(std::string_view row) {
        SceneObject* cells = Hand.Find(row);
        return cells ? static_cast<size_t>(
                           std::ranges::count_if(cells->Children(), [](const auto& cell) { return cell->IsActive(); }))
                     : 0;
    }
};

TEST_F(SummoningTest, OneHeroComesOutOfTheLantern) {
    size_t heroes = Get<PlayerHeroes>().HeroRosters().size();
    ASSERT_TRUE(OpenScreen());
    EXPECT_EQ(Shown("Purses/Tickets/Purse/Value"), "11");
    EXPECT_FALSE(Hand.Find("Purses/Platinum"));  // the game has no such ticket
    for (const char* sign : {"Reveal/Lantern", "Reveal/Hint"}) {
        ASSERT_TRUE(Hand.Tap("Draws/Single/Button"));
        ASSERT_TRUE(Hand.WaitFor(sign));
        EXPECT_FALSE(Hand.Find("Reveal/Share"));
        Hand.TapAt({360, 700});  // the first time before it waits for that
        EXPECT_TRUE(Hand.WaitFor("Reveal/About/Name"));
        EXPECT_FALSE(Hand.Find("SummonResult"));
        Hand.PressBack();  // doesn't lead out of it
        Hand.Wait(4);
        Hand.TapAt({360, 700});
        ASSERT_TRUE(Hand.WaitFor("SummonResult/Scroll/Rows/Only/1/Root"));
        EXPECT_EQ(Get<PlayerHeroes>().HeroRosters().size(), ++heroes);
        ASSERT_TRUE(Hand.Tap("SummonResult/Welcome"));
        Hand.Wait(0.5);
    }
    EXPECT_EQ(Shown("Purses/Tickets/Purse/Value"), "9");
    EXPECT_EQ(Shown("Spirit/Points"), "2/100");
    EXPECT_TRUE(Told.empty());

    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitFor("Base/Entries"));
}

// Whoever leaves the smith's lesson for a summons would find nobody there otherwise.
TEST_F(SummoningTest, LessonsAboutOtherThingsHideNoBanner) {
    Get<TutorialManager>().BeginTutorial();
    EXPECT_TRUE(OpenScreen());
}

// By itself, once that is switched on. Those without a place wait in the inbox.
TEST_F(SummoningTest, TenHeroesFillTheScreenAndTheHouse) {
    ASSERT_TRUE(OpenScreen());
    ASSERT_TRUE(Hand.Tap("Draws/Ten/Button"));
    ASSERT_TRUE(Hand.Tap("Reveal/Auto"));
    ASSERT_TRUE(Hand.WaitFor("SummonResult/Scroll/Rows/First/3/Root", 90));
    Hand.Wait(1);
    EXPECT_EQ(CountShown("Rows/First"), 3u);
    EXPECT_EQ(CountShown("Rows/Row"), 4u);
    ASSERT_TRUE(Hand.Tap("SummonResult/Welcome"));
    ASSERT_TRUE(Hand.Tap("Buttons/Yes"));
    EXPECT_EQ(Told, std::vector<std::string>{"popup.gacha_result_exceed_zivi_capacity"});
    ASSERT_TRUE(Hand.WaitFor("Mail/Scroll/Content/Row"));
    auto& mails = Hand.Find("Mail/Scroll/Content")->Children();
    EXPECT_EQ(std::ranges::count_if(mails,
                  [](const auto& row) {
                      return row->IsActive() &&
                             row->Find("Title")->template Get<Text>()->Value().ends_with("at the door");
                  }),
        8);
}

TEST_F(SummoningTest, ARefusedListIsAskedForAgain) {
    Hand.Wait(0.5);
    Get<SummoningDataManager>().Reset();  // the badge has asked already
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    ASSERT_TRUE(Hand.Tap("Base/Entries/Summoning"));
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
    EXPECT_EQ(Told, std::vector<std::string>{"popup.summon_list_failed"});
    EXPECT_TRUE(Hand.WaitFor("Banner/Shown/Draws/Single/Button"));
}

TEST_F(SummoningTest, TheRarestStandsInTheMiddleAndStrangersAreMarked) {
    auto friendOfTheHouse = std::make_shared<HeroRosterData>();  // won since the start, in another way
    friendOfTheHouse->HeroId = "083";
    friendOfTheHouse->RosterId = "own";
    Get<PlayerHeroes>().UpdateHeroDetail(friendOfTheHouse);
    GachaResultUiHandler::Heroes heroes;
    for (const char* id : {"050", "038", "046", "041", "050", "083"}) {  // only the fourth has six stars
        heroes.push_back(std::make_shared<HeroRosterData>());
        heroes.back()->HeroId = id;
    }
    auto& results = *Get<Scenes>().Active()->GetAll<GachaResultUiHandler>().at(0);
    results.ShowGachaResult(GachaType::Summon, heroes, {});
    ASSERT_TRUE(Hand.WaitFor("Rows/Row/2/Root"));
    std::string places;
    for (const char* row : {"Rows/First", "Rows/Row"})
        for (const auto& cell : Hand.Find(row)->Children())
            if (cell->IsActive())
                places += cell->Get<GachaResultZiviViewUiHandler>()->Card().Id() +
                          (cell->Find("Root/New")->IsActive() ? "! " : " ");
    EXPECT_EQ(places, "050 041! 046! 038 050 083 ");
    results.ShowGachaResult(GachaType::Summon, {heroes.front()}, {});
    EXPECT_FALSE(Hand.Find("Rows/Row"));  // they have gone
}

TEST_F(SummoningTest, ALostReplyNeitherLosesNorDoublesASummon) {
    size_t heroes = Get<PlayerHeroes>().HeroRosters().size();
    ASSERT_TRUE(OpenScreen());
    WaitForServer();
    Game.SetMood(Server::Mood::Cut, 1);
    ASSERT_TRUE(Hand.Tap("Draws/Single/Button"));
    Hand.Find("Draws/Single/Button")->Get<Button>()->Clicked();  // a second tap, before anything holds it off
    ASSERT_TRUE(Hand.WaitUntil([this] { return Hand.Find("Reveal") || Hand.Tap("Buttons/Yes", 0); }, 60));
    ASSERT_TRUE(Hand.WaitFor("Reveal"));
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosters().size(), heroes + 1);
    EXPECT_EQ(Data().GetItemCount("TCK001"), 10);
    Data().ReloadPlayerData();
    Hand.Wait(1);
    EXPECT_EQ(Get<PlayerHeroes>().HeroRosters().size(), heroes + 1);
    EXPECT_EQ(Data().GetItemCount("TCK001"), 10);
}

TEST_F(SummoningTest, ACorrectionBringsOtherBanners) {
    ASSERT_TRUE(OpenScreen());
    WaitForServer();
    int asked = Game.Requests("SummoningGetAvail");
    Data().ReloadPlayerData();
    Hand.Wait(3);
    EXPECT_EQ(Game.Requests("SummoningGetAvail"), asked + 1);
}

TEST_F(SummoningTest, WhoComesTooLateSeesWhatIsStillLit) {
    ASSERT_TRUE(OpenScreen());
    Get<SummoningDataManager>().Summons()->front()->SummonId = "GCHOVER";
    int asked = Game.Requests("SummoningGetAvail");
    ASSERT_TRUE(Hand.Tap("Draws/Single/Button"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(Told.back(), "popup.summon_over");
    EXPECT_TRUE(Hand.WaitUntil([&] { return Game.Requests("SummoningGetAvail") > asked; }, 5));
}

TEST_F(SummoningTest, AStoryOnTheMainMenuBringsOtherBanners) {
    Visit(MainTabScreen::Campaign);
    Get<SummoningDataManager>().GetSummons(Data().PlayerId(), {});
    WaitForServer();
    int asked = Game.Requests("SummoningGetAvail");
    ASSERT_TRUE(Hand.Tap("Screen/Battle"));
    auto sets = [this] { return Get<Scenes>().Active()->GetAll<Story::FlowchartManager>(); };
    ASSERT_TRUE(Hand.WaitUntil([&] { return !sets().empty(); }));
    Hand.Wait(0.5);
    sets().back()->Finish();
    ASSERT_TRUE(Hand.Tap("Buttons/Collect"));
    ASSERT_TRUE(Hand.Tap("Tabs/Base"));
    ASSERT_TRUE(OpenScreen());
    EXPECT_GT(Game.Requests("SummoningGetAvail"), asked);
}

TEST_F(SummoningTest, OthersComeWhenABannersTimeIsOver) {
    auto& summoning = Get<SummoningDataManager>();
    bool areThere = false;
    summoning.GetSummons(Data().PlayerId(), {&summoning, [&](bool) { areThere = true; }});
    ASSERT_TRUE(Hand.WaitUntil([&] { return areThere; }));
    auto window = std::make_shared<OpenCloseLimited>();
    window->End = Get<GameClock>().UtcNow() + TimeSpan::FromSeconds(5);
    summoning.Summons()->front()->Limit = window;
    ASSERT_TRUE(OpenScreen());
    EXPECT_TRUE(Hand.Find("Banner/Shown/Ends"));
    auto& banners = *Get<Scenes>().Active()->GetAll<BigBannerHandler>().at(0);
    ASSERT_TRUE(Hand.Tap("Strip/Arrows/Right"));
    int asked = Game.Requests("SummoningGetAvail");
    EXPECT_TRUE(Hand.WaitUntil([&] { return Game.Requests("SummoningGetAvail") > asked; }, 10));
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Banner/Shown/Ends"));
    EXPECT_EQ(banners.ShownId(), "GCHSPIRIT");  // at which he looks

    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("Base/Entries"));
    ASSERT_TRUE(OpenScreen());
    EXPECT_EQ(banners.ShownId(), "GCHLANTERN");
}

// A player with tickets and no room, five minutes before the banner of one night gives way to the next.
struct BannerTurnTest : MenuWorld {
    BannerTurnTest()
        : MenuWorld([](Server::Tables& tables) {
              TakeAwayTheEvening(tables);
              tables.NewPlayer.Inventory.Items = {{"TCK001", 10}};
              tables.NewPlayer.Heroes.Capacity = static_cast<int>(tables.NewPlayer.Heroes.Heroes.size());
              for (const auto& banner : tables.Summons)
                  if (auto limits = std::dynamic_pointer_cast<MultipleLimits>(banner->Limit))
                      for (const auto& limit : limits->Limits)
                          if (auto turn = std::dynamic_pointer_cast<RotatingTimeLimit>(limit);
                              turn && turn->Rotation == 3)
                              turn->Start =
                                  ManualClock().Start + TimeSpan::FromMinutes(5) - TimeSpan::FromHours(turn->Duration);
          }) {}

    // By its event.
    void OpenBanner() {
        Visit(MainTabScreen::Campaign);
        ASSERT_TRUE(Hand.Tap("Buttons/Events/Button"));
        ASSERT_TRUE(Hand.WaitFor("Events/All/Cards/Card"));
        Hand.Wait(0.5);
        for (const auto& card : Hand.Find("Events/All/Cards")->Children())
            if (card->IsActive() && card->Find("Name")->Get<Text>()->Value() == "Night of Tides")
                Hand.TapAt(card->ScreenArea().Center());
        ASSERT_TRUE(Hand.WaitFor("Banner/Shown/Draws/Ten/Button"));
        Hand.Wait(0.5);
        ASSERT_EQ(Shown("Banner/Shown/Name"), "Night of Tides");
    }
    int Badge() {
        auto& menu = *Get<Scenes>().Active()->GetAll<GachaMenuUiHandler>().at(0);
        int badge = -1;
        menu.GetNotification({&menu, [&](int count) { badge = count; }});
        Hand.WaitUntil([&] { return badge >= 0; });
        return badge;
    }
};

TEST_F(BannerTurnTest, TheNextOneComesByItselfAndHasABadge) {
    OpenBanner();
    EXPECT_EQ(Badge(), 0);
    ServerTime = ServerTime + TimeSpan::FromMinutes(6);
    static_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromMinutes(4.5));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Shown("Banner/Shown/Name") == "Night of Kites"; }, 60));
    ASSERT_TRUE(Hand.Tap("Draws/Single/Button"));  // meant for the one before
    Hand.Wait(1);
    EXPECT_EQ(Game.Requests("SummoningRequest"), 0);

    // Also after something has changed about the player.
    Get<LocalSettingsUtility>().SaveList("PROGRESSIVE_NOTIF_GACHA", {"GCHTIDES", "GCHLANTERN", "GCHSPIRIT"});
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Badge(), 1);
        Get<SummoningDataManager>().Reset();
    }
}

TEST_F(BannerTurnTest, FromAnEventTheWayBackLeadsHome) {
    OpenBanner();
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitFor("Events/All/Cards/Card"));
    Hand.Wait(0.5);
    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitFor("Buttons/Events/Button"));
}

TEST_F(BannerTurnTest, TheWayToTheInboxIsNoWayBackToTheEvents) {
    OpenBanner();
    ASSERT_TRUE(Hand.Tap("Draws/Ten/Button"));
    ASSERT_TRUE(Hand.Tap("Reveal/Skip"));
    Hand.Wait(1.5);
    ASSERT_TRUE(Hand.Tap("SummonResult/Welcome"));
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitFor("Mail/Scroll/Content/Row"));
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("Events/All"));
}

TEST_F(SummoningTest, WhoCantPayIsTold) {
    ASSERT_TRUE(OpenScreen());
    Data().RemoveItems("TCK001", 11);
    Get<SignalManager>().Fire(PlayerDataUpdatedSignal());
    EXPECT_EQ(Shown("Purses/Tickets/Purse/Value"), "0");
    ASSERT_TRUE(Hand.Tap("Draws/Single/Button"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Told.empty(); }));
    EXPECT_EQ(Told, std::vector<std::string>{"popup.insufficient_resource_unclaimed"});
    EXPECT_EQ(Shown("Single/Button/Price/Amount"), "150");  // diamonds
    EXPECT_EQ(Game.Requests("SummoningRequest"), 0);

    // With a hundred points the candle's own call is better.
    Data().AddItems("TCK001", 1);
    Data().Player().SpiritPoint = 100;
    Hand.Tap("Buttons/No");
    ASSERT_TRUE(Hand.Tap("Draws/Single/Button"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Told.size() == 2; }));
    EXPECT_EQ(Told.back(), "popup.summon_player_spirit_exceed");
    EXPECT_EQ(Game.Requests("SummoningRequest"), 0);
}

TEST_F(SummoningTest, RatesAreAskedForOnceForEachBanner) {
    ASSERT_TRUE(OpenScreen());
    auto look = [this](int asked) {
        ASSERT_TRUE(Hand.Tap("Banner/Shown/Rates"));
        ASSERT_TRUE(Hand.Tap("Rates/Panel/Close"));
        Hand.Wait(0.4);
        EXPECT_EQ(Game.Requests("SummoningRates"), asked);
    };
    look(1);
    EXPECT_EQ(Shown("Stars/3/Rate"), "(not there)");  // it has closed
    look(1);
    ASSERT_TRUE(Hand.Tap("Strip/Arrows/Right"));
    Hand.Wait(1);
    Hand.TapAt({602, 348});
    ASSERT_TRUE(Hand.WaitFor("Rates/Panel/Stars/5/Rate"));
    EXPECT_EQ(Shown("Stars/5/Rate"), "85.0%");
    EXPECT_FALSE(Hand.Find("Rates/Panel/Stars/4"));

    // Without an answer there is a word. Nobody waits for one that comes after he has left.
    ASSERT_TRUE(Hand.Tap("Rates/Panel/Close"));
    Hand.Wait(0.4);
    ASSERT_TRUE(Hand.Tap("Strip/Arrows/Left"));
    Hand.Wait(1);
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Banner/Shown/Rates"));
    EXPECT_TRUE(Hand.WaitFor("Rates/Panel/Missing"));
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Rates/Panel/Close"));
    Hand.Wait(0.4);
    ASSERT_TRUE(Hand.Tap("Banner/Shown/Rates"));
    Close<GachaMenuUiHandler>();
    ASSERT_TRUE(Hand.WaitFor("Base/Entries"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return Game.Requests("SummoningRates") == 4; }));
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Rates/Panel"));
}

// The server knows of no ticket, so nobody comes: the lesson leads on all the same.
struct SummonLessonTest : DailyWorld {
    SummonLessonTest()
        : DailyWorld([](Server::Tables& tables) {
              tables.NewPlayer.Campaign = {};
              tables.NewPlayer.Campaign.CurrentChapter = "0";
              tables.NewPlayer.Campaign.CurrentSegment = "4";
              tables.NewPlayer.Campaign.SegmentId = 4;
              tables.NewPlayer.Inventory.Items = {};
          }) {}
};

TEST_F(SummonLessonTest, ItEndsWhetherSomebodyComesOrNot) {
    auto& player = Get<PlayerDataManager>();
    auto& playerHeroes = Get<PlayerHeroes>();
    auto& progress = Get<PlayerProgress>();
    size_t heroes = playerHeroes.HeroRosters().size();
    player.AddItems("TCK001", 1);
    Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
    Get<LocalSettingsUtility>().SaveTutorial(4);
    Get<Scenes>().Load("Main");
    for (int i = 0; i < 60 && progress.TutorialCompletedCount() < 5; ++i) {
        Hand.Wait(0.7);
        std::this_thread::sleep_for(std::chrono::milliseconds(3));  // replies take real time
        SceneObject* pointer = Hand.Find("Dialogue/Tap");
        if (Hand.Tap("Notice/Panel/Buttons/Yes", 0)) continue;
        if (pointer)
            Hand.TapAt({pointer->WorldPosition().X, pointer->WorldPosition().Y});
        else if (Hand.Find("Dialogue/Conversation"))
            Hand.TapAt({360, 800});
    }
    EXPECT_EQ(progress.TutorialCompletedCount(), 5);
    EXPECT_EQ(Game.Requests("SummoningRequest"), 1);
    EXPECT_EQ(playerHeroes.HeroRosters().size(), heroes);
}

// ---- Rules

DateTime At(const char* text) { return *DateTime::Parse(text); }
template <class T>
std::shared_ptr<T> With(std::function<void(T&)> fill) {
    auto made = std::make_shared<T>();
    fill(*made);
    return made;
}
std::shared_ptr<OpenCloseLimited> Window(const char* start, const char* end) {
    return With<OpenCloseLimited>([=](auto& limit) { limit.Start = At(start), limit.End = At(end); });
}

TEST(SummoningRules, ABannerIsShownInItsTime) {
    DateTime now = At("2026-12-23T12:00:00Z");
    auto open = Window("2026-12-20T00:00:00Z", "2026-12-24T14:00:00Z");
    auto rotating = With<RotatingTimeLimit>([&](auto& limit) {
        limit.Start = now - TimeSpan::FromHours(30);
        limit.Duration = 24;
    });
    auto several = [](std::shared_ptr<SummonLimitBase> a, std::shared_ptr<SummonLimitBase> b) {
        return With<MultipleLimits>([&](auto& limit) { limit.Limits = {a, b}; });
    };
    auto hours = [](int from, int until) {  // it is seven in the evening where the game is at home
        return With<TimeOfDayLimited>([=](auto& limit) {
            limit.Start = TimeSpan::FromMinutes(from * 60 + 30), limit.End = TimeSpan::FromMinutes(until * 60 + 30);
        });
    };
    struct Case {
        std::shared_ptr<SummonLimitBase> Limit;
        bool IsHidden;
        double HoursLeft;  // 0 for a banner that stays
        std::string Label;
    };
    for (const Case& c : std::initializer_list<Case>{{nullptr, false, 0, ""},
             {std::make_shared<NoLimit>(), false, 0, "Available Anytime"},
             {std::make_shared<AlwaysHideLimit>(), true, 0, ""}, {open, false, 26, "20/12/2026-24/12/2026"},
             {Window("2026-12-24T00:00:00Z", "2026-12-25T00:00:00Z"), true, 36, "24/12/2026-25/12/2026"},
             {several(std::make_shared<AlwaysHideLimit>(), open), true, 26, "20/12/2026-24/12/2026"},
             {hours(18, 22), false, 3.5, "18:30-22:30"}, {hours(20, 22), true, 3.5, "20:30-22:30"},
             {rotating, false, 18, "23/12/2026-24/12/2026"}}) {
        SummonDataModel summon;
        summon.Limit = c.Limit;
        SCOPED_TRACE(c.Label);
        EXPECT_EQ(IsHidden(summon, now), c.IsHidden);
        auto end = GetEndTime(summon, now);
        EXPECT_EQ(end ? (*end - now).TotalHours() : 0, c.HoursLeft);
        EXPECT_EQ(GetAvailability(summon, now), c.Label);
    }
}

TEST(SummoningRules, TheBestPriceThatCanBePaidIsTaken) {
    auto cost = [](int priority, std::shared_ptr<RewardItem> item) {
        return SummonCost{priority, SummonDrawType::Single, std::move(item)};
    };
    auto gems = cost(1, std::make_shared<CurrencyRewardItem>(CurrencyType::Premium, 150));
    auto ticket = cost(2, std::make_shared<GameItemRewardItem>("TCK001", 1));
    struct Case {
        int Gems, Tickets;
        std::vector<SummonCost> Costs;
        int Priority;  // 0 for none
        bool CouldAfford;
    };
    for (const Case& c : std::initializer_list<Case>{{0, 1, {gems, ticket}, 2, true}, {150, 1, {ticket, gems}, 2, true},
             {150, 0, {gems, ticket}, 1, true}, {0, 0, {gems, ticket}, 1, false}, {0, 0, {ticket}, 0, false},
             {0, 0, {cost(1, nullptr)}, 0, false}}) {
        PlayerDataModel player;
        player.Currency.Currencies = {{CurrencyType::Premium, c.Gems}};
        player.Inventory.Items = {{"TCK001", c.Tickets}};
        auto chosen = GetSummonCost(player, SummonDrawType::Single, c.Costs);
        EXPECT_EQ(chosen.Cost ? chosen.Cost->Priority : 0, c.Priority);
        EXPECT_EQ(chosen.CouldAfford, c.CouldAfford);
        EXPECT_FALSE(GetSummonCost(player, SummonDrawType::Tenfold, c.Costs).Cost);
    }
}

}  // namespace ZVK

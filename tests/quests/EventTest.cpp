#include "../items/ItemWorld.h"
#include "data/events/EventDataManager.h"
#include "foundation/GameClock.h"
#include "foundation/StartupSignals.h"
#include "quests/board/OutgameQuestMenuUiHandler.h"
#include "quests/events/EventEntrances.h"

namespace ZVK {

using namespace Shared;

struct EventTest : ItemWorld {
    static std::shared_ptr<MainEventDataModel> Event(const char* id, int priority, const char* target = nullptr) {
        auto event = std::make_shared<MainEventDataModel>();
        event->EventId = id;
        event->Availability = std::make_shared<NoLimitAvailability>();
        auto add = [&](auto info) { event->Infos.push_back(std::make_shared<decltype(info)>(info)); };
        NameEventInfo name;
        name.Name = id;
        add(name);
        EventPriorityInfo order;
        order.Priority = priority;
        add(order);
        EventRedirect redirect;
        redirect.Target = target ? target : "";
        if (target) add(redirect);
        return event;
    }
    static std::shared_ptr<EventQuestDataModel> Quest(const char* eventId) {
        auto quest = std::make_shared<EventQuestDataModel>();
        quest->QuestId = quest->EventId = eventId;
        auto visit = std::make_shared<LoginQuestItem>();
        visit->QuestItemId = visit->Description = "Come";
        visit->Amount = 1;
        quest->Items = {visit};
        quest->Rewards = {{.Point = 10}};
        return quest;
    }
    EventTest()
        : ItemWorld({}, {}, [](Server::Tables& tables) {
              tables.NewPlayer.Campaign.CurrentChapter = "5";
              tables.NewPlayer.Campaign.ChapterId = 5;
              auto late = Event("Late", 9);
              EventChapterSegmentRequirement place;
              place.Chapter = 7;
              late->Requirements = {std::make_shared<EventChapterSegmentRequirement>(place)};
              tables.Events = {Event("Small", 1), Event("Days", 5, "daily_login"), Event("Both", 3, "fightclub"),
                  Event("Nowhere", 8, "moon"), late, Event("Together", 2), Event("Walls", 4, "labyrinth")};
              for (const char* id : {"Small", "Both", "Late"}) tables.Quests.push_back(Quest(id));
              auto part = std::make_shared<SubEventDataModel>();
              part->EventId = "Part";
              part->ParentEventId = "Together";
              part->SubEventAvailability = std::make_shared<SubEventAlwaysAvailable>();
              tables.Events.push_back(part);
              tables.CommunityQuests.at(0)->EventId = "Part";
          }) {}
    void SetUp() override {
        ItemWorld::SetUp();
        Visit(MainTabScreen::Campaign);
    }
    std::string Listed() {
        std::string found;
        for (const EventEntrance& entrance : Get<Scenes>().Active()->GetContainer()->Find<EventEntrances>()->Find())
            found += entrance.Event->EventId + " " + std::string(NameOf(entrance.Type)) + ", ";
        return found;
    }
};

TEST_F(EventTest, LeadToWhereTheyTakePlace) {
    // The most important first; one that redirects leads nowhere else.
    EXPECT_EQ(
        Listed(), "Days DailyLogin, Walls Labyrinth, Both FightClub, Together CommunityQuest, Small OutgameQuest, ");

    ASSERT_TRUE(Hand.Tap("Buttons/Events/Button"));
    ASSERT_TRUE(Hand.WaitFor("Events/All/Cards/Card"));
    Hand.Wait(0.5);
    for (auto [card, page] : {std::pair(2, "Community/Back"), {3, "EventQuest/Tabs"}}) {
        Hand.TapAt(Cells("Events/All/Cards").at(card)->ScreenArea().Center());
        EXPECT_TRUE(Hand.WaitFor(page));
        WaitForServer();  // meanwhile the back key does nothing
        Hand.Wait(0.5);
        EXPECT_FALSE(Hand.Find("Events/All"));
        Hand.PressBack();
        Hand.PressBack();  // twice in a moment: the list comes to light only now
        ASSERT_TRUE(Hand.WaitFor("Events/All/Cards/Card"));
        Hand.Wait(0.5);
    }

    // What belongs to the first weeks has a tab of its own, to which the way back leads, too.
    ASSERT_TRUE(Hand.Tap("Events/Tabs/First"));
    ASSERT_TRUE(Hand.Tap("Events/First/Cards/Card"));
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("Events/First"));
    Hand.PressBack();
    EXPECT_TRUE(Hand.Find("Events/First/Cards/Card")) << "the menu would shine up between the two";
    Hand.Wait(0.5);
    Hand.PressBack();
    Hand.Wait(0.5);
    ASSERT_TRUE(Hand.Tap("Buttons/Events/Button"));
    EXPECT_TRUE(Hand.WaitFor("Events/All/Cards/Card"));

    // One that has ended leads nowhere.
    for (const auto& event : Get<EventDataManager>().MainEvents())
        if (event->EventId == "Together") {
            auto time = std::make_shared<TimeAvailability>();
            time->End = Get<GameClock>().UtcNow();
            event->Availability = time;
        }
    EXPECT_EQ(Listed(), "Days DailyLogin, Walls Labyrinth, Both FightClub, Small OutgameQuest, ");
    EXPECT_TRUE(Hand.WaitUntil([this] { return Cells("Events/All/Cards").size() == 3; }));  // also for who looks on
    ASSERT_TRUE(Hand.Tap("Events/Back"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Events/All"); }));

    Player().StartDay = Get<GameClock>().UtcNow() - TimeSpan::FromDays(30);  // also when his first weeks are over
    EXPECT_EQ(Listed(), "Days DailyLogin, Walls Labyrinth, Both FightClub, Small OutgameQuest, ");
}

TEST_F(EventTest, TheLabyrinthLeadsBackToTheList) {
    ASSERT_TRUE(Hand.Tap("Buttons/Events/Button"));
    ASSERT_TRUE(Hand.WaitFor("Events/All/Cards/Card"));
    Hand.Wait(0.5);
    Hand.TapAt(Cells("Events/All/Cards").front()->ScreenArea().Center());
    ASSERT_TRUE(Hand.WaitUntil([this] { return Get<Scenes>().Active()->Name() == "Labyrinth"; }));
    Hand.Wait(2);
    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitFor("Events/All/Cards/Card"));
}

TEST_F(EventTest, WhoGoesOnToATaskLetsOthersGoOnToo) {
    auto& entrances = *Get<Scenes>().Active()->GetContainer()->Find<EventEntrances>();
    auto& screen = *Get<Scenes>().Active()->GetAll<OutgameQuestMenuUiHandler>().at(0);
    for (bool goesOn : {true, false}) {
        int back = 0, closed = 0;
        entrances.Enter(entrances.Find().back(), {&screen, [&] { ++back; }}, {&screen, [&] { ++closed; }});
        ASSERT_TRUE(Hand.WaitFor("EventQuest/Trophies/Content"));
        Hand.Wait(0.5);
        ASSERT_TRUE(Hand.Tap("EventQuest/Tabs/Tasks"));
        EXPECT_TRUE(Hand.Find("EventQuest/Tasks/Scroll") && !Hand.Find("EventQuest/Trophies/Content"));
        goesOn ? screen.Redirect(QuestRedirection::Campaign) : Hand.PressBack();
        Hand.Wait(1);
        EXPECT_EQ(closed, 1);
        EXPECT_EQ(back, goesOn ? 0 : 1);
    }
    int closed = 0;  // also who isn't let into the fight club yet
    entrances.Enter(entrances.Find().at(2), {}, {&screen, [&] { ++closed; }});
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return closed == 1; }));
}

TEST_F(EventTest, AreOfferedToWhoComesHome) {
    std::string key = "EVENT_OFFER_COOLDOWN_" + Data().PlayerId();
    auto& memory = Get<LocalSettingsUtility>();
    auto comesHome = [&](DateTime cooldown) {
        memory.SaveDate(key, cooldown);
        Visit(MainTabScreen::Campaign);
        return Hand.WaitFor("EventOffer/Panel", 2);
    };
    DateTime now = Get<GameClock>().UtcNow();
    EXPECT_FALSE(comesHome(now + TimeSpan::FromMinutes(30)));

    // The most important event first. The way back leads home.
    ASSERT_TRUE(comesHome(now - TimeSpan::FromMinutes(1)));
    EXPECT_FALSE(Hand.Find("EventOffer/Panel/Previous"));
    ASSERT_TRUE(Hand.Tap("EventOffer/Panel/Open"));
    EXPECT_TRUE(Hand.WaitFor("DailyBonus/Content"));
    Hand.Wait(1);
    int greetings = 0;
    Callback<Callback<>> greet{&memory, [&](Callback<> next) {
                                   ++greetings;
                                   next();
                               }};
    Get<SignalManager>().Fire(RegisterActionQueueSignal(greet));
    Hand.Wait(0.5);
    EXPECT_EQ(greetings, 0);
    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitUntil([&] { return greetings == 1; }));

    EXPECT_GT(*memory.LoadUtcDate(key), now + TimeSpan::FromMinutes(59));
    EXPECT_FALSE(comesHome(*memory.LoadUtcDate(key)));

    // For today, if he likes.
    ASSERT_TRUE(comesHome(now - TimeSpan::FromMinutes(1)));
    for (int i = 0; i < 4; ++i) ASSERT_TRUE(Hand.Tap("EventOffer/Panel/Next"));
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("EventOffer/Panel/Next"));
    EXPECT_TRUE(Hand.Tap("EventOffer/Panel/Previous") && Hand.WaitFor("EventOffer/Panel/Next"));
    ASSERT_TRUE(Hand.Tap("EventOffer/Panel/Today/Switch"));
    ASSERT_TRUE(Hand.Tap("EventOffer/Panel/Close"));
    Hand.Wait(0.5);
    EXPECT_EQ(*memory.LoadUtcDate(key), now.Date() + TimeSpan::FromDays(1));
}

}  // namespace ZVK

#include "World.h"
#include "data/events/CommunityQuestDataManager.h"
#include "data/events/EventDataManager.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/quests/QuestDataManager.h"
#include "engine/Clock.h"
#include "engine/Json.h"
#include "engine/Settings.h"
#include "foundation/GameClock.h"
#include "foundation/StartupSignals.h"
#include "shell/front/LoginManager.h"

namespace ZVK {
namespace {

using namespace Shared;

DateTime At(const char* text) { return *DateTime::Parse(text); }

std::shared_ptr<EventDataModel> Read(const std::string& text) {
    AddRecords();
    return ReadJson<std::vector<std::shared_ptr<EventDataModel>>>("[" + text + "]")->at(0);
}

// The game's Saturday lasts from Friday 21:00 to Saturday 21:00, in UTC.
TEST(Events, OpenAndCloseInTime) {
    struct Case {
        std::string Availability;
        const char* Now;
        bool IsOpen;
        const char* End;  // none when empty
    };
    std::string may =
        R"({"$type": "TimeAvailability", "Start": "2024-05-01T00:00:00Z", "End": "2024-05-08T00:00:00Z"})";
    std::string weekend = R"({"$type": "DayAvailability", "Days": [6, 0]})";
    std::string evening = R"({"$type": "HourAvailability", "Start": "18:00:00", "End": "20:00:00"})";
    std::string night = R"({"$type": "HourAvailability", "Start": "22:00:00", "End": "02:00:00"})";
    std::string both = R"({"$type": "MultipleAvailability", "Availabilities": [)" + may + "," + weekend + "]}";
    for (const Case& c : std::initializer_list<Case>{{may, "2024-05-01T00:00:00Z", true, "2024-05-08T00:00:00Z"},
             {may, "2024-05-08T00:00:00Z", false, "2024-05-08T00:00:00Z"}, {weekend, "2024-05-03T20:59:59Z", false, ""},
             {weekend, "2024-05-03T21:00:00Z", true, "2024-05-05T21:00:00Z"},
             {weekend, "2024-05-05T20:00:00Z", true, "2024-05-05T21:00:00Z"},
             {R"({"$type": "DayAvailability", "Days": [0, 1, 2, 3, 4, 5, 6]})", "2024-05-01T00:00:00Z", true, ""},
             {evening, "2024-05-01T20:00:00Z", false, "2024-05-01T20:00:00Z"},
             {night, "2024-05-01T23:00:00Z", true, "2024-05-02T02:00:00Z"},
             {both, "2024-05-02T00:00:00Z", false, "2024-05-08T00:00:00Z"},
             {both, "2024-05-04T00:00:00Z", true, "2024-05-05T21:00:00Z"},
             {R"({"$type": "NoLimitAvailability"})", "2024-05-01T00:00:00Z", true, ""},
             {R"({"$type": "PlayerChapterProgressAvailability"})", "2024-05-01T00:00:00Z", false, ""}}) {
        auto event = Read(R"({"$type": "MainEventDataModel", "Availability": )" + c.Availability + "}");
        auto end = GetEndTime(event.get(), At(c.Now));
        EXPECT_EQ(IsAvailable(event.get(), At(c.Now)), c.IsOpen) << c.Availability << c.Now;
        EXPECT_EQ(end ? end->ToText() : "", c.End) << c.Availability << c.Now;
    }
    auto days = Read(R"({"$type": "MainEventDataModel", "Availability": )" + both + "}");
    EXPECT_EQ(AvailableDayString(days.get()), "Saturday,Sunday Only");
}

// Devices are told beforehand of what begins at some hour, and keep it back until then.
TEST(Events, HaveHours) {
    auto event =
        Read(R"({"$type": "MainEventDataModel", "Availability": {"$type": "MultipleAvailability", "Availabilities": [
        {"$type": "DayAvailability", "Days": [5]}, {"$type": "HourAvailability", "Start": "10:00:00", "End": "17:00:00"}]}})");
    struct Case {
        const char* Now;
        bool IsOutOfHours, OpensSoon;
    };
    for (const Case& c : std::initializer_list<Case>{{"2024-05-02T09:59:00Z", true, false},
             {"2024-05-02T10:01:00Z", true, true}, {"2024-05-03T09:59:00Z", true, true},
             {"2024-05-03T10:00:00Z", false, false}, {"2024-05-03T17:00:00Z", true, false}}) {
        EXPECT_EQ(IsOutOfHours(event->Availability.get(), At(c.Now)), c.IsOutOfHours) << c.Now;
        EXPECT_EQ(OpensSoon(event->Availability.get(), At(c.Now)), c.OpensSoon) << c.Now;
    }
}

struct EventTest : World {
    void SetUp() override {
        Presets = InstallFront;
        Start();
        ASSERT_TRUE(RunUntil([&] { return Get<SignalManager>().IsInHistory<IdCheckSignal>(); }));
        Get<LoginManager>().SkipLogin();
        ASSERT_TRUE(RunUntil([&] { return Events().AnyAvailable(); }));
    }
    EventDataManager& Events() { return Get<EventDataManager>(); }
    PlayerDataModel& Player() { return Get<PlayerDataManager>().Player(); }
};

TEST_F(EventTest, AreFetchedAndRankedForThePlayer) {
    int asked = Game.Requests("GetAvailableEvent"), updates = 0;
    Get<SignalManager>().Subscribe<EventDataUpdatedSignal>(&Events(), [&updates] { ++updates; });
    auto update = [&] { Get<SignalManager>().Fire(UpdateEventDataSignal()); };
    update();
    update();  // while the first is on its way
    ASSERT_TRUE(RunUntil([&] { return updates == 1; }));
    EXPECT_EQ(Game.Requests("GetAvailableEvent"), asked + 1);

    // What belongs to another event is called as that is.
    ASSERT_EQ(Events().SubEvents().size(), 2u);  // a community's quest, and a dungeon
    EXPECT_EQ(GetInfo<NameEventInfo>(Events().SubEvents()[0].get())->Name, "Harbour Lights");
    EXPECT_EQ(Events().GetRemainingTimeAllowNull("harbour-lights-quest"), std::nullopt);

    // The first quests are an event for three weeks, and the daily bonus is one for the first.
    EXPECT_TRUE(RunUntil([&] {
        return Events().GetHighestPriority(false)->EventId == "fcf31f8ece4644139ac79ff69c1b99c7";
    })) << "once the quests have been told";
    Player().StartDay = {};
    const std::string daily = "31d559f96b2d41e5acb8e1b21eebfc18";
    EXPECT_EQ(Events().GetHighestPriority(false)->EventId, daily);
    Player().LoginStatus.Day = 7;
    EXPECT_TRUE(Events().IsEventUnlocked(daily));
    Player().LoginStatus.Day = 8;
    EXPECT_FALSE(Events().IsEventUnlocked(daily));
    EXPECT_EQ(Events().GetHighestPriority(false)->EventId, "lamplighters");

    Game.SetMood(Server::Mood::Refusing);
    asked = Game.Requests("GetAvailableEvent");
    update();
    ASSERT_TRUE(RunUntil([&] { return Game.Requests("GetAvailableEvent") > asked + 5; }, 0.05));
    EXPECT_TRUE(Events().AnyAvailable());
    Game.SetMood(Server::Mood::Fine);
    updates = 0;
    EXPECT_TRUE(RunUntil([&] { return updates == 1; }, 0.05)) << "by itself";
}

TEST_F(EventTest, CommunityQuestsRememberWhatWasClaimed) {
    auto& community = Get<CommunityQuestDataManager>();
    const CommunityQuestEvent* quest = nullptr;
    ASSERT_TRUE(RunUntil([&] {
        auto event = Events().Item("harbour-lights-quest");
        return event && (quest = community.TryGetEventQuest(*event));
    }));
    EXPECT_FALSE(community.HasFinishQuest(*quest));

    // Stored by the rules of the file, by hand.
    std::string key = "COMMUNITY_QUEST_HARBOUR_harbour-lights-quest_" + Player().PlayerId;
    Get<Settings>().SetText(
        key, R"({"ClaimRecords":[{"ItemId":"BATTLES","LastClaimPoint":500},{"ItemId":"VISITS","LastClaimPoint":30}]})");
    auto records = community.GetClaimRecords(*quest);
    ASSERT_EQ(records.size(), 2u);
    const auto& milestones = quest->CommunityQuest->Items[1]->Rewards;
    using enum CommunityQuestMilestoneState;
    EXPECT_EQ(community.GetMilestoneState(milestones[0], {"VISITS", 0}, &records[1]), Claimed);
    EXPECT_EQ(community.GetMilestoneState(milestones[1], {"VISITS", 139}, &records[1]), Incomplete);
    EXPECT_EQ(community.GetMilestoneState(milestones[1], {"VISITS", 140}, &records[1]), ClaimReady);
    EXPECT_FALSE(community.HasFinishQuest(*quest));
    Get<Settings>().SetText(key,
        R"({"ClaimRecords":[{"ItemId":"BATTLES","LastClaimPoint":2000},{"ItemId":"VISITS","LastClaimPoint":2000}]})");
    EXPECT_TRUE(community.HasFinishQuest(*quest));

    // The points are fetched again with the next hour.
    auto& clock = Get<GameClock>();
    DateTime noon = clock.UtcNow().Date() + TimeSpan::FromHours(12);
    EXPECT_EQ(community.GetRefreshTime(*quest), noon + TimeSpan::FromHours(1));
    Later(noon + TimeSpan::FromHours(1) - clock.UtcNow());
    EXPECT_EQ(community.GetRefreshTime(*quest), noon + TimeSpan::FromHours(2));
}

}  // namespace
}  // namespace ZVK

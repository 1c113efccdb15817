#include "../ErrorLines.h"
#include "engine/Device.h"
#include "engine/Settings.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/GameClock.h"
#include "foundation/GameDays.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/Scheduler.h"
#include "foundation/StringExtensions.h"
#include "foundation/TimeMarkerTool.h"
#include "records/Campaign.h"

#include <gtest/gtest.h>

using namespace ZVK;

namespace {

struct UtilitiesTest : testing::Test {
    std::shared_ptr<Container> Services = std::make_shared<Container>();
    Service Owner;
    std::string Heard;

    void SetUp() override {
        Services->Bind<Time>();
        Services->Bind<ManualClock, Clock>();
        Services->Bind<GameClock>();
        Services->Bind<Settings>();
        Services->Bind<SimulatedDevice, Device>();
        Services->Bind<Scheduler>();
        Services->Bind<TimeMarkerTool>();
        Services->Bind<LocalSettingsUtility>();
        Services->CreateServices();
        Services->RunInitialize();
    }
    template <class T>
    T& Get() {
        return *Services->Find<T>();
    }
    void Pass(double seconds) {
        Get<Time>().Now += seconds;
        Services->RunTick();
    }
    Callback<> Hear(std::string text) {
        return {&Owner, [this, text] { Heard += text; }};
    }
};

DateTime At(std::string_view text) { return DateTime::Parse(text).value(); }

// ---- The scheduler

TEST_F(UtilitiesTest, ScheduledActionsRunInOrderAndKeepTheirBeat) {
    Scheduler& scheduler = Get<Scheduler>();
    scheduler.AddScheduledAction(0, Hear("a"));
    auto cancelled = scheduler.AddScheduledAction(0, Hear("never"));
    auto beat = scheduler.AddScheduledActionRepeat(1, Hear("b"), 1);
    scheduler.AddScheduledAction(1, Hear("c"));
    EXPECT_EQ(Heard, "");
    cancelled->Cancel();
    Pass(0);
    EXPECT_EQ(Heard, "a");
    Pass(1.3);  // the beat is 0.3 late
    EXPECT_EQ(Heard, "abc");
    Pass(0.6);
    EXPECT_EQ(Heard, "abc");
    Pass(0.1);
    EXPECT_EQ(Heard, "abcb");
    Pass(2);  // two beats behind: one each frame
    Pass(0);
    Pass(0);
    EXPECT_EQ(Heard, "abcbbb");
    beat->Cancel();
    Pass(5);
    EXPECT_EQ(Heard, "abcbbb");
}

TEST_F(UtilitiesTest, AScheduledActionThatFailsRunsOnceAndStopsNoOther) {
    Get<Scheduler>().AddScheduledAction(0, {&Owner, [] { throw std::runtime_error("broken"); }});
    Get<Scheduler>().AddScheduledAction(0, Hear("a"));
    ExpectErrorLine("broken");
    Pass(0);
    Pass(0);
    EXPECT_EQ(Heard, "a");
}

// ---- Times

TEST_F(UtilitiesTest, TheGameDayBeginsAtNineInTheEvening) {
    EXPECT_EQ(ToZVKResetTime(At("2024-05-01T21:00:00Z")), At("2024-05-01T21:00:00Z"));
    EXPECT_EQ(ToZVKResetTime(At("2024-05-01T20:59:59Z")), At("2024-04-30T21:00:00Z"));
    EXPECT_TRUE(IsDailyReset(At("2024-05-01T20:59:00Z"), At("2024-05-01T21:00:00Z")));
    EXPECT_FALSE(IsDailyReset(At("2024-05-01T21:00:00Z"), At("2024-05-02T20:59:59Z")));
}

TEST_F(UtilitiesTest, DaysWeeksAndMonthsEndWithAGameDay) {
    struct Case {
        const char *Now, *Day, *Week, *Month;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"2024-12-01T20:59:59Z", "2024-12-01T21:00:00Z", "2024-12-01T21:00:00Z", "2024-12-31T21:00:00Z"},
             {"2024-12-01T21:00:00Z", "2024-12-02T21:00:00Z", "2024-12-08T21:00:00Z", "2024-12-31T21:00:00Z"},
             {"2024-12-31T21:00:00Z", "2025-01-01T21:00:00Z", "2025-01-05T21:00:00Z", "2025-01-31T21:00:00Z"}}) {
        EXPECT_EQ(EndOfGameDay(At(c.Now)), At(c.Day)) << c.Now;
        EXPECT_EQ(EndOfGameWeek(At(c.Now)), At(c.Week)) << c.Now;
        EXPECT_EQ(EndOfGameMonth(At(c.Now)), At(c.Month)) << c.Now;
    }
}

TEST_F(UtilitiesTest, ShopsChangeTheirGoodsAtFour) {
    ManualClock& clock = Get<ManualClock>();
    clock.Offset = TimeSpan::FromHours(2);
    clock.Start = At("2024-12-01T00:00:00Z");  // a Sunday, 02:00 here
    EXPECT_EQ(GetPremiumShopDailyResetTime(clock), At("2024-12-02T04:00:00Z"));
    EXPECT_EQ(GetPremiumShopWeeklyResetTime(clock), At("2024-12-02T04:00:00Z"));
    EXPECT_EQ(GetPremiumShopMonthlyResetTime(clock), At("2025-01-01T04:00:00Z"));
    EXPECT_EQ(GetTimeUntilDailyResetTime(clock), "1d 2h");
}

// The server's dates have whole seconds, and its answers are on their way for a while.
TEST_F(UtilitiesTest, TheGamesClockFollowsTheServers) {
    GameClock& game = Get<GameClock>();
    ManualClock& device = Get<ManualClock>();
    const DateTime start = At("2024-12-01T20:59:30Z");
    double passed = 0;
    auto ask = [&](double wayThere, double wayBack) {
        DateTime asked = device.UtcNow();
        device.Advance(TimeSpan::FromSeconds(wayThere + wayBack));
        passed += wayThere;
        DateTime written = start + TimeSpan::FromSeconds(passed);
        passed += wayBack;
        game.Hear(*DateTime::ParseHttp(written.ToHttpText()), asked);
    };
    auto error = [&] { return (game.UtcNow() - start - TimeSpan::FromSeconds(passed)).TotalSeconds(); };

    for (double ahead : {1200., -300., 0.}) {  // somebody sets the device's clock again and again
        device.Start = start + TimeSpan::FromSeconds(ahead - device.Seconds() + passed);
        ask(0.2, 0.4);
        EXPECT_LE(std::abs(error()), 0.8) << ahead;
        for (double pause : {0.3, 0.45, 1.25, 2.1, 0.35}) {
            device.Advance(TimeSpan::FromSeconds(pause));
            passed += pause;
            ask(0.05, 0.05);
        }
        EXPECT_LE(std::abs(error()), ahead ? 0.25 : 0) << ahead;
    }
    EXPECT_EQ(DateTime::ParseHttp("Sun, 06 Nov 1994 08:49:37 GMT"), At("1994-11-06T08:49:37Z"));
    for (auto text : {"", "Sun", "Sun, 06 Nov", "Sun, 31 Feb 2024 08:49:37 GMT", "Sun, 06 Nov 1994 08:49:37"})
        EXPECT_FALSE(DateTime::ParseHttp(text)) << text;
}

TEST_F(UtilitiesTest, DurationsShowTheirTwoLargestUnits) {
    std::pair<double, std::string_view> cases[] = {{86400, "1d 0h"}, {90001, "1d 1h"}, {3600, "1h 0m"},
        {3599, "59m 59s"}, {60, "1m 0s"}, {59, "59s"}, {0, "0s"}, {-3605, "-5s"}};
    for (auto [seconds, text] : cases) EXPECT_EQ(ToHMSTimeString(TimeSpan::FromSeconds(seconds)), text);
}

TEST_F(UtilitiesTest, ReadsDatesAsDevicesWroteThem) {
    struct {
        std::string_view Text, Country, Date;
    } cases[] = {{"5/1/2024 1:45:10 PM", "US", "2024-05-01T13:45:10Z"},
        {"01/05/2024 13.45.10", "ID", "2024-05-01T13:45:10Z"}, {"12/31/2024 12:05:00 AM", "US", "2024-12-31T00:05:00Z"},
        {"Wednesday, May 1, 2024", "US", "2024-05-01T00:00:00Z"}, {"Rabu, 01 Mei 2024", "ID", "2024-05-01T00:00:00Z"},
        {"2024-05-01", "", "2024-05-01T00:00:00Z"}, {"31/02/2024", "ID", ""}, {"yesterday", "US", ""}};
    for (const auto& [text, country, date] : cases) {
        auto read = ParseLocalDate(text, country);
        EXPECT_EQ(read ? read->ToText() : "", date) << text;
    }
}

TEST_F(UtilitiesTest, MarksMeasureDurations) {
    TimeMarkerTool& marks = Get<TimeMarkerTool>();
    EXPECT_FALSE(marks.GetDurationUntil("fight"));
    marks.Mark("fight");
    Get<ManualClock>().Advance(TimeSpan::FromSeconds(5));
    EXPECT_FALSE(marks.GetDuration("fight"));
    EXPECT_EQ(marks.GetDurationUntil("fight", {}, true), TimeSpan::FromSeconds(5));
    EXPECT_FALSE(marks.GetDurationUntil("fight"));
}

// ---- What the device remembers

TEST_F(UtilitiesTest, TheNewsHaveABadgeFromFourOnTheDayAfter) {
    LocalSettingsUtility& local = Get<LocalSettingsUtility>();
    ManualClock& clock = Get<ManualClock>();
    clock.Offset = TimeSpan::FromHours(7);
    clock.Start = At("2024-05-01T16:00:00Z");  // 23:00 here
    EXPECT_TRUE(local.IsDisplayNews());
    local.MarkNewsAsReadToday();
    clock.Advance(TimeSpan::FromHours(4.99));
    EXPECT_FALSE(local.IsDisplayNews());
    clock.Advance(TimeSpan::FromHours(0.01));
    EXPECT_TRUE(local.IsDisplayNews());
    Get<Settings>().SetText("NEWS_NOTIFICATION_DATE", "Thursday, May 2, 2024");
    EXPECT_FALSE(local.IsDisplayNews());
    Get<Settings>().SetText("NEWS_NOTIFICATION_DATE", "some day");
    EXPECT_TRUE(local.IsDisplayNews());
}

TEST_F(UtilitiesTest, ListsKeepEachItemOnceAndReadOlderForms) {
    LocalSettingsUtility& local = Get<LocalSettingsUtility>();
    EXPECT_TRUE(local.SaveIntoList("list", "a"));
    EXPECT_TRUE(local.SaveIntoList("list", "b"));
    EXPECT_FALSE(local.SaveIntoList("list", "a"));
    EXPECT_EQ(Get<Settings>().GetText("list"), "a,b,");
    Get<Settings>().SetText("gift_open_list", "G1,,g2,");
    EXPECT_TRUE(local.IsGiftAlreadySeen("g1") && local.IsGiftAlreadySeen("G2"));
    EXPECT_FALSE(local.IsGiftAlreadySeen(""));
}

TEST_F(UtilitiesTest, AChronicleIsUnreadAgainWhenItIsHighlightedAnew) {
    LocalSettingsUtility& local = Get<LocalSettingsUtility>();
    Shared::ChronicleDataModel chronicle;
    chronicle.ChronicleId = "The_Moth";
    EXPECT_FALSE(local.IsChronicleRead(chronicle));
    local.SaveChronicleAsRead(chronicle);
    EXPECT_TRUE(local.IsChronicleRead(chronicle));
    auto dates = std::make_shared<Shared::ChronicleHighlightDateAvailability>();
    dates->From = At("2024-05-01T10:00:00Z");
    chronicle.Highlights.push_back({.Availability = dates});
    EXPECT_FALSE(local.IsChronicleRead(chronicle));
    Get<Settings>().SetText("chronicle_open_list", "the_moth_5/1/2024");
    EXPECT_TRUE(local.IsChronicleRead(chronicle));
}

TEST_F(UtilitiesTest, AnOfferKeepsTheDateOnWhichItWasFirstShown) {
    LocalSettingsUtility& local = Get<LocalSettingsUtility>();
    EXPECT_EQ(local.GetSpecialOfferDate("gems"), DateTime());
    local.SaveSpecialOfferDate("gems", At("2024-05-01T10:00:00Z"));
    local.SaveSpecialOfferDate("gems", At("2024-05-02T10:00:00Z"));
    EXPECT_EQ(local.GetSpecialOfferDate("gems"), At("2024-05-01T10:00:00Z"));
}

// ---- Numbers and tags

TEST_F(UtilitiesTest, WritesNumbersShort) {
    std::pair<int, std::string_view> amounts[] = {{999, "999"}, {1000, "1.00K"}, {1500, "1.50K"}, {12345, "12.3K"},
        {999999, "999K"}, {1000000, "1.00M"}, {1234567, "1.23M"}, {2000000000, "2000M"}, {-5, "-5"}};
    for (auto [number, text] : amounts) EXPECT_EQ(ToCurrency(number), text);
    EXPECT_EQ(ToCurrency(static_cast<float>(2147483647)), "2147M");  // more than an int holds
    std::pair<int, std::string_view> numerals[] = {
        {1994, "MCMXCIV"}, {4, "IV"}, {9, "IX"}, {0, ""}, {-1, "S"}, {-2, "SS"}};
    for (auto [number, text] : numerals) EXPECT_EQ(ToRoman(number), text);
    EXPECT_THROW(ToRoman(4000), std::out_of_range);
    EXPECT_EQ(ToOrder(3) + ToOrder(4) + ToOrder(11), "3rd4th11th");
}

TEST_F(UtilitiesTest, FillsTags) {
    Tags tags{{"day", "3"}, {"d", "?"}};
    EXPECT_EQ(ReplaceTag("in [day] days [odd] [gem]", tags), "in 3 days ? [gem]");
    EXPECT_EQ(ReplaceTag("floor [tag:day] [day]", tags), "floor 3 [day]");
    EXPECT_EQ(ReplaceTag("[[day]] []", tags), "[3] []");
    EXPECT_EQ(GetSplitContentText("one/s/two/s/"), (std::vector<std::string>{"one", "two", ""}));
    EXPECT_TRUE(GetSplitContentText("").empty());
}

}  // namespace

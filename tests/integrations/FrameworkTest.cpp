/*
 * Checks the integration helpers by running them for real, with containers that hold just the
 * services a test needs. Such a test binds its services, calls CreateServices and then asks Find
 * for them. What is kept between runs goes through Settings, so the tests read the stored text
 * there or hand the same Settings to a second container. Frame time is set by hand, while desktop
 * notifications wait on the real clock and run a shell command. The later tests compare versions,
 * remote values and conversions with tables of expected results.
 */
#include "../ErrorLines.h"
#include "integrations/AppConfig.h"
#include "integrations/Framework.h"
#include "integrations/GeneralCoroutine.h"
#include "integrations/GeneralUtility.h"
#include "integrations/NotificationRecords.h"
#include "integrations/ShownNotifications.h"
#include "integrations/parsers/SkarvelData.h"
#include "integrations/remote/RemoteDataImplementor.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>
#include <unistd.h>

using namespace QXT;

namespace {

// Settings holds this under KEYWORD as JSON, with the fields in the order in which RECORD names
// them.
struct SampleProgress {
    static constexpr std::string_view KEYWORD = "_Sample_";
    int32_t Started = 3, Bought = 0;
    RECORD(SampleProgress, Started, Bought)
};

TEST(FrameworkTest, ProgressIsKeptOnTheDevice) {
    auto services = std::make_shared<Container>();
    services->Bind<Settings>();
    services->Bind<Progress<SampleProgress>>();
    services->CreateServices();
    auto& progress = *services->Find<Progress<SampleProgress>>();
    EXPECT_FALSE(progress.Load());
    // Started is left out on purpose: a field that the stored text lacks keeps its default, so the
    // sum is 3 + 7.
    services->Find<Settings>()->SetText("_Sample_", R"({"Bought":7})");
    EXPECT_TRUE(progress.Load());
    EXPECT_EQ(progress.Values.Started + progress.Values.Bought, 10);
    progress.Values.Bought = 8;
    progress.Save();
    EXPECT_EQ(services->Find<Settings>()->GetText("_Sample_"), R"({"Started":3,"Bought":8})");
    progress.Clear();
    EXPECT_FALSE(progress.Load());
}

// Appends a word for each call, so the order of calls can be read from one string. Only the
// pointer to the word is captured, so it must outlive the callback, as literals do.
struct Waiter : Service {
    std::string Told;
    Callback<> Tell(const char* word) {
        return On([this, word] { Told += word; });
    }
};

TEST(FrameworkTest, CallsComeWhenTheirTimeHas) {
    auto services = std::make_shared<Container>();
    services->Bind<Time>();
    services->Bind<RoutineRunner>();
    services->Bind<CoroutineHelper>();
    services->Bind<GeneralCoroutine>();
    services->Bind<Waiter>();
    services->CreateServices();
    auto& waits = *services->Find<GeneralCoroutine>();
    auto& waiter = *services->Find<Waiter>();
    auto& time = *services->Find<Time>();
    // At half speed, two game seconds take four of the frames below, and two real seconds take
    // two.
    time.Scale = 0.5f;
    bool isReady = false;
    // Both processes are told within this call, so "ab" is there before the first frame; "c" waits
    // for that frame.
    waits.AsyncProcess({waiter.Tell("a"), waiter.Tell("b")}, waiter.Tell("c"));
    waits.WaitUntilReady([] { return true; }, waiter.Tell("d"));
    waits.WaitUntilReady([&] { return isReady; }, waiter.Tell("e"));
    // The last argument makes the wait follow UnscaledNow: "r" comes in frame 2, while "g" needs
    // Now = 4 * 0.5 and comes in frame 4.
    waits.WaitForSeconds(2, waiter.Tell("r"), true);
    waits.WaitForSeconds(2, waiter.Tell("g"));
    waits.StopCoroutine(waits.CallNextFrame(waiter.Tell("never")));
    std::string frames = std::exchange(waiter.Told, {});
    for (int second = 1; second <= 5; ++second) {
        // The clock and the condition are set before RunFrame, which goes by them. The condition
        // of "e" turns true in frame 3, but its call comes a frame later, beside "g".
        ++time.Frame;
        time.UnscaledNow = second;
        time.Now = second * time.Scale;
        isReady = second >= 3;
        services->Find<RoutineRunner>()->RunFrame();
        frames += "," + std::exchange(waiter.Told, {});
    }
    EXPECT_EQ(frames, "ab,cd,r,,eg,");
}

TEST(FrameworkTest, TheDeviceRemembersEveryNotificationOnce) {
    auto services = std::make_shared<Container>();
    services->Bind<Settings>();
    services->Bind<NotificationSchedule>();
    services->CreateServices();
    auto& schedule = *services->Find<NotificationSchedule>();
    EXPECT_FALSE(schedule.Load());
    schedule.AddId({5, 3});
    // 3 is known already and 7 comes twice, so only one 7 is added, behind the earlier numbers.
    schedule.AddId({3, 7, 7});
    EXPECT_EQ(services->Find<Settings>()->GetText("_NOTIF_"), R"({"scheduledID":[5,3,7]})");
    EXPECT_TRUE(NotificationSetting().enableLocalNotification);
}

TEST(FrameworkTest, TheDesktopShowsWhatFallsDue) {
    std::string file = testing::TempDir() + "shown-" + std::to_string(getpid());
    std::filesystem::remove(file);
    // Both containers share these settings, which stand for what stays on the device between two
    // starts.
    auto settings = std::make_shared<Settings>();
    auto start = [&] {
        auto services = std::make_shared<Container>();
        services->BindInstance(settings);
        // After the script, sh takes the file as $0, then the title and the text as $1 and $2.
        // Being arguments and not script, their quotes, backticks and $(...) are printed as they
        // stand.
        services->Bind<ShownNotifications>([&file] {
            return std::make_unique<ShownNotifications>(
                std::vector<std::string>{"sh", "-c", R"(printf '%s: %s\n' "$1" "$2" >>"$0")", file});
        });
        services->CreateServices();
        return services;
    };
    auto services = start();
    auto* desktop = services->Find<ShownNotifications>();
    desktop->ScheduleNotification({1, "Nobody", "is called off", 2});
    desktop->ScheduleNotification({2, "Later", "or never", 2});
    // The same number replaces the entry before it, in words and in time, so this one comes after
    // number 3.
    desktop->ScheduleNotification({2, "Later", "`than this`", 3});
    desktop->ScheduleNotification({3, "-n Soon", "$(comes) \"first\"", 2});
    desktop->CancelPendingNotification(1);
    // The first container goes before anything is due, so both lines must come from what the
    // settings kept.
    services = nullptr;
    services = start();  // in time for both
    services->Find<ShownNotifications>();
    std::string shown;
    // Waits at least 5 seconds if need be, well past the 3 that the later one takes. Counting line
    // ends keeps a half-written line from passing.
    for (int i = 0; i < 500 && std::ranges::count(shown, '\n') < 2; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        std::ifstream lines(file);
        shown.assign(std::istreambuf_iterator<char>(lines), {});
    }
    EXPECT_EQ(shown, "-n Soon: $(comes) \"first\"\nLater: `than this`\n");
    std::filesystem::remove(file);
}

TEST(FrameworkTest, ConfigurationsOfTheGameComeBeforeThoseOfTheService) {
    std::string root = testing::TempDir() + "/configs";
    std::filesystem::remove_all(root);
    Content content({root});
    auto version = [&content] { return LoadConfig<AppConfig>(content, "Core", "AppConfig")->version.buildVersion; };
    auto write = [&root](const std::string& folder, const char* text) {
        std::filesystem::create_directories(root + "/" + folder);
        // The stream is a temporary, so the file is closed and complete before the next read.
        std::ofstream(root + "/" + folder + "/AppConfig.json") << text;
    };
    EXPECT_EQ(version(), "0.0.1.0.0");
    write("_Core_", R"({"version":{"buildVersion":"1"}})");
    EXPECT_EQ(version(), "1");
    write("Core", R"({"version":{"buildVersion":"2"}})");
    EXPECT_EQ(version(), "2");

    // What counts is the version that players see, and no build is newer for its time.
    std::filesystem::create_directories(root + "/presets");
    // The major number becomes the first part and the version number the last; the "2" written
    // above has no say here.
    std::ofstream(root + "/presets/version.json")
        << R"({"clientVersionMajor":"1","clientCompileTime":"20261224","clientVersionNumber":7})";
    EXPECT_EQ(AppConfig::Load(content).version.buildVersion, "1.0.1.0.7");
}

TEST(FrameworkTest, VersionsHaveCodesInTheirOrder) {
    // The parts weigh 100000000, 1000000, 10000, 100 and 10, so 1.2.3.4.5 gives 102030450. A major
    // of 22 already exceeds 32 bits. Too few parts, a letter or a part that is too large gives 0.
    std::pair<std::string_view, int64_t> cases[] = {{"0.0.1.0.0", 10000}, {"1.2.3.4.5", 102030450},
        {"10.0.0.0.0", 1000000000}, {"22.0.0.0.0", 2200000000}, {"0.12.1.0.0", 12010000}, {"1.2.3", 0},
        {"1.2.3.4.x", 0}, {"99999999999.0.0.0.0", 0}, {"", 0}};
    for (auto [text, code] : cases) EXPECT_EQ(GameVersion::GetVersionCode(text), code) << text;
    EXPECT_EQ(GameVersion::GetAppVersion("1.12.3.4.5"), "1.12.3");
    EXPECT_EQ(GameVersion::GetBuildNumber("1.2.3.4.5") + " " + GameVersion::GetBuildNumber("1.2"), "1.2.3 1.2");
    EXPECT_EQ(GameVersion::GetBuildVersion({1, 2, 3}), "1.2.3");
    SkarvelData build{.majorVersion = 1,
        .minorVersion = 2,
        .patchVersion = 3,
        .progressVersion = "rc",
        .progressIteration = 4,
        .buildID = 56,
        .extraMetadata = "x"};
    EXPECT_EQ(build.GetSkarvelVersion(), "1.2.3-rc.4+Build56.x");
    build.showProgress = build.showMetadata = false;
    EXPECT_EQ(build.GetSkarvelVersion(), "1.2.3");
}

TEST(FrameworkTest, RemoteValuesAreTextsHoweverTheyAreWritten) {
    RemoteDataItem::Data values{
        {"text", "a \"b\""}, {"number", "5"}, {"switch", "true"}, {"object", R"({"a":["b",1]})"}};
    EXPECT_EQ(ReadRemoteData(R"({"text":"a \"b\"","number":5,"switch":true,"object":{"a":["b",1]}})"), values);
    EXPECT_FALSE(ReadRemoteData(R"({"text":"a)"));
    EXPECT_FALSE(ReadRemoteData("[1]"));
}

TEST(FrameworkTest, ConvertsWhatVendorsWant) {
    // The day comes first, so 12/05 is in May. A form that isn't known gives the first day of year
    // 1 instead of an error.
    std::pair<std::string_view, std::string_view> dates[] = {{"12/05/2021", "2021-05-12T00:00:00Z"},
        {"12/05/21", "2021-05-12T00:00:00Z"}, {"12/05/2021 08:30", "2021-05-12T08:30:00Z"},
        {"2021-05-12", "0001-01-01T00:00:00Z"}};
    for (auto [text, date] : dates) EXPECT_EQ(ConvertStringToDateTime(text).ToText(), date) << text;
    EXPECT_EQ(ConvertToUnixTimeStamp(DateTime::FromUnixSeconds(5)), 5000);
    EXPECT_TRUE(IsSameDay(0, 86399999));
    EXPECT_FALSE(IsSameDay(86399999, 86400000));
    // Halves go to the even second: 1.5 and 2.5 both become 2.
    for (auto [milliseconds, seconds] : {std::pair(1500, 2), {2500, 2}, {-1500, -2}})
        EXPECT_EQ(ConvertMillisecondToTimeSpan(milliseconds), TimeSpan::FromSeconds(seconds));
    // This is the usual check value of CRC-32.
    EXPECT_EQ(GetHash("123456789"), "CBF43926");
    EXPECT_EQ(GetDeviceCurrentOrientation({720, 1280}), Orientation::Portrait);
    // A square counts as landscape; portrait needs more height than width.
    EXPECT_EQ(GetDeviceCurrentOrientation({720, 720}), Orientation::Landscape);
}

}  // namespace

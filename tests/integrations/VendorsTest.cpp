// What leaves the client for the vendors' libraries, as their stand-in writes it down.

#include "../data/World.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "engine/Settings.h"
#include "integrations/ErrorManager.h"
#include "integrations/FirebaseIntegrator.h"
#include "integrations/account/AccountManager.h"
#include "integrations/analytics/AnalyticFormat.h"
#include "integrations/analytics/AnalyticManager.h"
#include "integrations/analytics/TrialVendorSdk.h"
#include "integrations/analytics/VendorImplementors.h"
#include "integrations/parsers/CSVParser.h"
#include "integrations/parsers/JSONParser.h"
#include "integrations/purchasing/PurchaseSuccessSignal.h"
#include "integrations/purchasing/PurchasingManager.h"

#include <filesystem>
#include <fstream>

using namespace ZVK;
using namespace QXT;

namespace {

struct VendorsTest : World {
    VendorsTest() {
        Presets = [](Container& container) { InstallVendors(container); };
    }
    // The lines since the last time that begin so, without that beginning and without what every event tells.
    std::string Told(const std::string& beginning) {
        App->Frame(0.01);
        auto& lines = Get<TrialVendorSdk>().Lines;
        std::string told;
        for (const std::string& line : lines)
            if (line.starts_with(beginning))
                told += line.substr(beginning.size(), line.find(" daySinceInstall=") - beginning.size()) + "; ";
        lines.clear();
        return told;
    }
    void Pause(double milliseconds) {
        Get<Lifecycle>().Paused(true);
        static_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromSeconds(milliseconds / 1000));
        Get<Lifecycle>().Paused(false);
    }
};

}  // namespace

TEST_F(VendorsTest, SessionsAndReturningPlayersAreTold) {
    Start();
    // The first session has yet to begin.
    Get<AnalyticManager>().TrackEvent("early", {}, Vendor::Engine);
    std::string early = Get<TrialVendorSdk>().Lines.back();
    EXPECT_TRUE(early.find(" daySinceInstall=0 ") != early.npos && !early.ends_with("currentVersion=")) << early;
    EXPECT_EQ(Told("Firebase event Qxt_Session_"), "FirstPlay; StartApp; Count_1; ");
    Get<AnalyticManager>().TrackEvent("shop", {{"sessionCount", 7}}, Vendor::Engine);
    App->Frame(5.5);
    Get<AnalyticManager>().TrackEvent("shop", {}, Vendor::Engine);
    auto last = Get<TrialVendorSdk>().Lines;
    EXPECT_TRUE(last[0].starts_with("Engine event shop sessionCount=7 daySinceInstall=0 total")) << last[0];
    const char* played = "sessionCount=1 totalSessionDuration=5 currentSessionDuration=5 currentVersion=";
    EXPECT_NE(last[1].find(played), std::string::npos) << last[1];
    static_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromMinutes(25));  // the device slept
    App->Frame(0.01);
    Get<AnalyticManager>().TrackEvent("shop", {}, Vendor::Engine);
    EXPECT_NE(Get<TrialVendorSdk>().Lines.back().find(played), std::string::npos);
    Told("");
    Pause(1'799'900);
    EXPECT_EQ(Told("Firebase event Qxt_"), "Session_FirstDuration; ");
    static_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromMinutes(31));  // the device slept
    EXPECT_EQ(Told("Firebase event Qxt_"), "Session_Count_2; ");
    Pause(1'800'100);
    Get<Lifecycle>().Paused(true);
    Get<Lifecycle>().Paused(true);  // minimised, then closed
    EXPECT_EQ(Told("Firebase event Qxt_"), "Session_FirstDuration; Session_Count_3; Session_FirstDuration; ");

    // The next start, a month and an update later. The time away doesn't count.
    std::string kept = Get<Settings>().GetText("_AnalyticProgress_");
    ReplaceAll(kept, "\"_currentversion\":\"", "\"_currentversion\":\"old ");
    Presets = [kept](Container& container) {
        InstallVendors(container);
        container.Find<Settings>()->SetText("_AnalyticProgress_", kept);
        static_cast<ManualClock*>(container.Find<Clock>())->Advance(TimeSpan::FromDays(30.5));
    };
    Start();
    EXPECT_EQ(
        Told("Firebase event Qxt_"), "Session_UpdateVersion; Session_StartApp; Session_Count_4; Retention_Day_30; ");
    EXPECT_NE(Get<Settings>().GetText("_AnalyticProgress_").find("\"_totalSessionDuration\":55"), std::string::npos);
}

TEST_F(VendorsTest, EachVendorIsToldInItsOwnWay) {
    Start();
    App->Frame(0.01);  // then adverts are asked for
    Told("");
    auto& analytic = Get<AnalyticManager>();
    EventPayload payload{{"a", 5}, {"b", 5.5f}, {"c", true}};
    analytic.TrackEvent("level_up", payload);
    analytic.TrackEvent("level_up", 2.5f);
    App->Frame(0.01);
    std::string all;
    for (const std::string& line : Get<TrialVendorSdk>().Lines) all += line.substr(0, line.find(" daySince")) + "; ";
    EXPECT_EQ(all,
        "Appsflyer event level_up a=5 b=5.5 c=true; Facebook event Level_Up a=5 b=5.5 c=true; "
        "Firebase event Level_Up a=5 b=5.5 c=true; Engine event level_up a=5 b=5.5 c=true; "
        "Appsflyer event level_up 2.5=2.5; Facebook event Level_Up valueToSum=2.5; Firebase event Level_Up value=2.5; "
        "Engine event level_up eventValue=2.5; ");
    Told("");

    auto item = std::make_shared<PurchasingItem>();
    item->Metadata.PriceValue = 4.99;
    item->Metadata.Currency = "USD";
    Get<SignalManager>().Fire(PurchaseSuccessSignal("1", item));
    Get<SignalManager>().Fire(PurchaseSuccessSignal("2", nullptr));  // a free one
    EXPECT_EQ(Told("Appsflyer "), "event af_purchase af_revenue=4.99 af_currency=USD; ");
    Get<AccountManager>().OnLogin(AccountVendor::Quarn);
    EXPECT_EQ(Told("Firebase event "), "Qxt_Account_Login_Quarn; ");
    int refused = 0;
    Get<AccountManager>().Login(
        AccountVendor::Facebook, {}, {&analytic, [&](AccountVendor, const AccountError&) { ++refused; }});
    EXPECT_EQ(refused, 1);
}

TEST_F(VendorsTest, PurchasesAreToldInTheFormatThatIsWanted) {
    struct Case {
        const char* Format;
        PurchasingProcess Process;
        std::string Told;
    };
    using enum PurchasingProcess;
    for (const Case& purchase :
        {Case{"Default", PurchasePending, "event qxt.iap.PurchasePending; "},
            {"Default", PurchaseSuccess,
                "event qxt.iap.PurchaseSuccess; event qxt.iap id=gems currency=USD price=1.5; "
                "transaction gems amount=1.5 currency=USD; "
                "event qxt.virtualItem id=gems type=iap currency=USD price=1.5; "
                "event qxt.iap.purchased iapID=gems iapPurchased=0; "},
            {"BigQuery", PurchasePending, "event qxt.iap.purchase iapID=gems; event qxt.iap.process iapProcess=6; "}}) {
        std::string folder = testing::TempDir() + "vendors-" + purchase.Format;
        std::filesystem::create_directories(folder + "/Analytic");
        std::ofstream(folder + "/Analytic/AnalyticConfig.json")
            << R"({"activeEventFormat":")" << purchase.Format << "\"}";
        ContentFolders = {folder, SOURCE_DIR "/assets"};
        Start();
        auto& shop = Get<PurchasingManager>();
        shop.EnableSimulationMode(true);
        shop.Init({}, {{{"gems"}}});
        App->Frame(0.01);
        Told("");
        shop.TrackPurchase(purchase.Process, {{"gems"}, {.Currency = "USD", .PriceValue = 1.5}, {}});
        EXPECT_EQ(Told("Engine "), purchase.Told);
    }
}

TEST_F(VendorsTest, APushedMessageMayOpenASafePage) {
    Start();
    App->Run(0.1);
    for (const char* url : {"https://six-lanterns.example.org/news", "http://elsewhere.example.org", "file:///etc"})
        Get<TrialVendorSdk>().MessageReceived(Dictionary<std::string, std::string>{{"openURL", url}});
    EXPECT_EQ(Get<SimulatedDevice>().OpenedUrls, std::vector<std::string>{"https://six-lanterns.example.org/news"});
}

TEST_F(VendorsTest, NothingIsLostWhileALibraryStarts) {
    struct LateSdk : TrialVendorSdk {
        void Call(
            Vendor vendor, const std::string& call, const std::string& name, const EventPayload& values) override {
            if (vendor == Vendor::Appsflyer && call == "start")
                Start = name + " " + std::get<std::string>(*values.GetData().Find("devKey"));
            TrialVendorSdk::Call(vendor, call, name, values);
        }
        std::string Start;
        bool IsReady(Vendor vendor) override { return vendor != Vendor::Firebase || HasStarted; }
        bool HasStarted = false;
    };
    Presets = [](Container& container) {
        container.Bind<LateSdk, TrialVendorSdk, IVendorSdk>();
        InstallVendors(container);
    };
    Start();
    EXPECT_EQ(Get<LateSdk>().Start, "org.example.sixlanterns trial");
    EXPECT_EQ(std::ranges::count(Get<TrialVendorSdk>().Lines, "Appsflyer start org.example.sixlanterns"), 1);
    ExpectErrorLine("A call of Firebase failed: lost");
    Get<FirebaseIntegrator>().CallWhenReady({&Get<LateSdk>(), [] { throw std::runtime_error("lost"); }});
    Get<AnalyticManager>().TrackEvent("first", {}, Vendor::Firebase);
    Get<ErrorManager>().SendException("lost");  // there is no queue for these
    EXPECT_EQ(Told("Firebase event "), "");
    Get<LateSdk>().HasStarted = true;
    App->Frame(0.01);
    Get<AnalyticManager>().TrackEvent("second", {}, Vendor::Firebase);
    std::string told = Told("Firebase e");
    EXPECT_TRUE(told.starts_with("vent First; ") && told.find("vent Second; ") != told.npos) << told;
}

TEST_F(VendorsTest, WhatKeepsThePlayerWaitingIsReported) {
    Presets = [](Container& container) {
        InstallVendors(container);
        InstallFront(container);
    };
    Game.SetMood(Server::Mood::Silent);
    Start();
    auto& lines = Get<TrialVendorSdk>().Lines;
    auto isReported = [&lines] {
        return std::ranges::any_of(lines, [](const std::string& line) {
            return line.starts_with("Firebase exception ANR_RequestTimeOut [api=http");
        });
    };
    EXPECT_TRUE(RunUntil(isReported, 0.25));
    Told("");
    static_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromHours(25));
    ExpectErrorLine("Low Memory Detected for ");
    Get<Lifecycle>().LowMemory();
    Get<Lifecycle>().LowMemory();
    std::string told = Told("Firebase exception Low Memory");
    EXPECT_NE(told.find("MB Devices. Play duration 01:"), std::string::npos) << told;
    EXPECT_EQ(std::ranges::count(told, ';'), 1);
}

TEST(VendorFormatTest, NamesFitEachVendor) {
    const std::string letters(150, 'x');
    EXPECT_EQ(FirebaseAnalyticFormat::FormatEventName("qxt.session.firstPlay"), "Qxt_Session_FirstPlay");
    EXPECT_EQ(FirebaseAnalyticFormat::FormatEventName("a..b"), "A__B");
    EXPECT_EQ(FirebaseAnalyticFormat::FormatEventName(letters), "X" + letters.substr(0, 39));
    EXPECT_EQ(FacebookAnalyticFormat::FormatEventName("begin" + letters + "end"),
        "Begin" + letters.substr(0, 65 + 67) + "end");
    EXPECT_EQ(GameAnalyticFormat::SanitizeGAEventName("a:b:c:d:e:f:g"), "a:b:c:d:efg");
    EXPECT_EQ(GameAnalyticFormat::SanitizeGAEventName("12345678-abcdefgh"), "12345678abcdefgh");
    auto events = GameAnalyticFormat::GetSanitatedGAEventPayload(
        "shop.bought", {{"amount", 3}, {"paid", true}, {"xp", int64_t{5}}});
    ASSERT_EQ(events.EventValues.size(), 1u);
    EXPECT_EQ(events.EventValues[0].Event, "shop:bought:amount");
    EXPECT_EQ(events.Events, std::vector<std::string>{"shop:bought:paid:true"});
}

TEST(CsvTest, TablesAreReadAndWritten) {
    const std::pair<const char*, CSVRows> tables[] = {{"a,\"b,c\",d\n", {{"a", "b,c", "d"}}},
        {"\"say \"\"hi\"\"\"", {{"say \"hi\""}}}, {"x", {{"x"}}}, {"x,y,", {{"x", "y"}}}, {"a,\"\"", {{"a", ""}}},
        {"a\t\r\n\nb", {{"a"}, {""}, {"b"}}}, {"\"two\nlines\",1\n", {{"two\nlines", "1"}}},
        {"\xEF\xBB\xBFkey", {{"key"}}}, {"", {}}};
    for (const auto& [text, rows] : tables) EXPECT_EQ(CSVParser::FromCSV(text), rows) << text;
    EXPECT_EQ(CSVParser::CSVtoJSON("Key,VALUE\na,1\n,2\nb,x"), "{\n  \"a\": 1,\n  \"b\": \"x\"\n}");
    JsonValue list = JsonValue::Parse(CSVParser::CSVtoJSON("n,list\n1.5,\"[1,x]\"\ntrue", true));
    EXPECT_EQ(list.ToJson(), R"([{"n":1.5,"list":[1,"x"]},{"n":true}])");
    std::string odd = R"({"a: \"{,":[{},[],"\\"]})";
    EXPECT_EQ(JsonValue::Parse(JSONParser::ToJSON(JsonValue::Parse(odd), true)).ToJson(), odd);
    Dictionary<BuildMode, int32_t> modes{{BuildMode::Development, 1}, {BuildMode::ReleaseTest, 3}};
    EXPECT_EQ(JSONParser::ToJSON(modes), R"({"0":1,"2":3})");
    EXPECT_EQ(*JSONParser::FromJSON<decltype(modes)>(R"({"0":1,"2":3})"), modes);
    EXPECT_THROW(CSVParser::CSVtoJSON("key,value\na,1\na,2"), std::invalid_argument);
    EXPECT_EQ(CSVParser::JSONtoCSV(R"([{"a":1.5,"b":"say \"hi\""},{"b":null,"a":2}])"),
        "a,b\n1.50,\"say \"\"hi\"\"\"\n2,\"\"");
    EXPECT_EQ(CSVParser::JSONtoCSV(R"({"a":9007199254740993})"), "key,value\na,9007199254740993");
}

/*
 * Runs the Kelv client in the game's world against a real HTTP service in the same process, and
 * checks what that service accepts. The fixture starts the service on a free port, Init points the
 * client at it, and Accepted hands out the events that have come since it was last asked, so a
 * test acts and then names what must have arrived. Game time is moved by hand or by frames, but
 * answers come from other threads, so results are awaited with RunUntil. The last two tests stand
 * apart: one reads parameters without a client, the other presses the gallery's buttons against a
 * whole game server.
 */
#include "../data/PlayerWorld.h"
#include "engine/Device.h"
#include "engine/Digest.h"
#include "engine/Lifecycle.h"
#include "engine/Pilot.h"
#include "engine/Time.h"
#include "integrations/analytics/TrialVendorSdk.h"
#include "integrations/kelv/APIManager.h"
#include "integrations/kelv/DeepLink.h"
#include "integrations/kelv/FileLocalPrefs.h"
#include "integrations/kelv/KelvIntegrator.h"
#include "integrations/kelv/KelvSDK.h"
#include "integrations/kelv/RemoteConfig.h"
#include "integrations/kelv/Settings.h"
#include "server/Collector.h"
#include "shell/Client.h"
#include "shell/Gallery.h"

#include <atomic>
#include <filesystem>
#include <fstream>
#include <httplib.h>
#include <regex>

using namespace ZVK;
using Kelv::KelvSDK;

namespace {

// Token names the app in events and in the path of its settings, while Key signs what is posted.
// The tests that swap either one expect a refusal.
constexpr const char *Token = "041226e2-f1c5-45cc-9a63-4bc627db29ea", *Key = "C4881D3FD5F975F246824";

// The game's analytics service by itself. It notes the names of what it accepts, and answers what a test wants.
struct AnalyticsService {
    // The pair at the end is the remote configuration that APlayersConfigurationIsAskedForOnce
    // reads back as "dog".
    Server::Collector Events{"", SOURCE_DIR "/assets/server", {{"pet", "dog"}}};
    std::map<std::string, std::string> Answers;          // to a path, in place of its own
    // These are atomic because the server's threads and the test both use them.
    std::atomic<int> Posts = 0, Configs = 0, Delay = 0;  // of answers, in milliseconds
    httplib::Server Http;
    int Port = 0;
    std::thread Thread;

    AnalyticsService() {
        Http.new_task_queue = [] { return new httplib::ThreadPool(30); };  // some get no answer for long
        // A connection that is kept open holds a thread of the pool between requests, so each
        // serves one request.
        Http.set_keep_alive_max_count(1);
        // Runs ahead of the collector's own routes, so posts are counted even when they are then
        // refused. A path found in Answers never reaches the collector; the others go on to it.
        Http.set_pre_routing_handler([this](const httplib::Request& request, httplib::Response& response) {
            std::this_thread::sleep_for(std::chrono::milliseconds(Delay));
            Posts += request.method == "POST";
            Configs += request.path == "/kelv/api/remoteConfig/player";
            auto own = Answers.find(request.path);
            if (own == Answers.end()) return httplib::Server::HandlerResponse::Unhandled;
            response.set_content(own->second, "application/json");
            return httplib::Server::HandlerResponse::Handled;
        });
        Events.Serve(Http);
        // The port is known only after binding, so the collector learns its address here, before
        // the thread starts to listen.
        Port = Http.bind_to_any_port("127.0.0.1");
        Events.SetAddress(Address() + "kelv");
        Thread = std::thread([this] { Http.listen_after_bind(); });
        while (!Http.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ~AnalyticsService() {
        // The mood is reset first: join waits for the pool's threads, and one that still holds
        // back an answer would delay it.
        Events.SetMood(Server::Mood::Fine);
        Http.stop();
        Thread.join();
    }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(Port) + "/"; }
};

struct KelvTest : PlayerWorld {
    AnalyticsService Service;
    std::string Folder = testing::TempDir() + "kelv-" + std::to_string(getpid());

    KelvTest() {
        std::filesystem::remove_all(Folder);
        // This stands in for the game server's address; the one test that logs in replaces it with
        // that of Game.
        Address = Service.Address() + "api/";
    }
    ~KelvTest() override {
        // Service is a member here while App belongs to the base, so without this line the service
        // would be gone before the client. The folder goes last, when no client can write to it
        // any more.
        App = nullptr;
        std::filesystem::remove_all(Folder);
    }

    KelvSDK& Sdk() { return Get<KelvSDK>(); }
    // May be called again within a test, which begins a new session. Consent is off unless asked
    // for, and then no device id is told.
    void Init(const std::string& key = Key, bool hasConsent = false) {
        Sdk().Init({.AppToken = Token,
            .HashKey = key,
            .AnalyticsUrl = Service.Address() + "kelv",
            .ApiUrl = Service.Address() + "kelv/api",
            .HasIdentityConsent = hasConsent,
            .Environment = "dev"});
    }
    // What was accepted since the last time, when there is that much of it.
    std::vector<JsonValue> Accepted(size_t count) {
        // Exactly this many must be new: fewer fail after the wait, more fail at once. Accepted(0)
        // therefore doesn't wait, so the tests let time pass before it.
        RunUntil([&] { return Service.Events.Events().size() >= _seen + count; });
        // The loop goes over one copy, as more events may arrive on the service's threads
        // meanwhile.
        auto all = Service.Events.Events();
        std::vector<JsonValue> events;
        for (; _seen < all.size(); ++_seen) events.push_back(JsonValue::Parse(all[_seen]));
        EXPECT_EQ(events.size(), count);
        // After a failure the list is filled up with null values, so that callers can still index
        // it.
        events.resize(count);
        return events;
    }
    static std::string Names(const std::vector<JsonValue>& events) {
        std::string names;
        for (const JsonValue& event : events) names += event.Find("name")->Text + " ";
        return names;
    }
    // Beacons come by the clock, so they would stand anywhere.
    void StartQuietly() {
        // The answer must be in place before Init, which makes the client ask for its settings.
        Service.Answers["/kelv/sdk/" + std::string(Token) + ".json"] = R"({"default":{"is_beacon_enabled":false}})";
        Init();
        EXPECT_EQ(Names(Accepted(2)), "sdkStarted deviceInfo ");
        // Launch waits until the beacons are really off, or one could slip in between the events
        // that a test counts.
        RunUntil([&] { return !Get<Kelv::Settings>().BEACON_ENABLED; });
        Sdk().Launch();
        EXPECT_EQ(Names(Accepted(1)), "appLaunched ");
    }
    // Moves the clock in one jump and runs no frames, unlike App->Run.
    void Later(double seconds) { static_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromSeconds(seconds)); }
    // What is told when the game goes to the background, and when it comes back.
    std::vector<JsonValue> BeAway(double seconds, size_t eventsAfter = 1) {
        Get<Lifecycle>().Paused(true);
        // The repeated call must tell nothing: a second appBackground would upset this count or
        // the next one.
        Get<Lifecycle>().Paused(true);  // as when a minimised window is closed
        auto events = Accepted(1);
        Later(seconds);
        Get<Lifecycle>().Paused(false);
        for (const JsonValue& event : Accepted(eventsAfter)) events.push_back(event);
        return events;
    }
    // What the client remembers outlives it.
    void KeepPrefs() {
        // Presets is used while the container is built, so KeepPrefs has to come before Start.
        // Each later Start then reads the same folder.
        Presets = [this](Container& container) {
            container.Bind<Kelv::FileLocalPrefs>([this] { return std::make_unique<Kelv::FileLocalPrefs>(Folder); });
        };
    }
    static double Number(const JsonValue& event, const char* field) { return event.Find("body")->Find(field)->Number; }

private:
    // How many of the service's events were handed out. The service outlives each client, so this
    // goes on counting across restarts.
    size_t _seen = 0;
};

TEST_F(KelvTest, AnEventTravelsSignedAndInItsEnvelope) {
    Start();
    std::string posted, digest;
    std::atomic<bool> isLogged = false;  // which is after the answer, on the service's own thread
    Service.Http.set_logger([&](const httplib::Request& request, const httplib::Response&) {
        // Only the first request that holds the shop event is kept. isLogged is set last, so
        // whoever sees it true finds both texts complete.
        if (isLogged || request.body.find("\"shop\"") == posted.npos) return;
        posted = request.body;
        digest = request.get_header_value("kelv-digest");
        isLogged = true;
    });
    // 210 minutes behind are 3 hours and 30 minutes, which the event must write as "-0330".
    static_cast<ManualClock&>(Get<Clock>()).Offset = -TimeSpan::FromMinutes(210);
    Sdk().SetPlayerId("p\"1");
    StartQuietly();
    Sdk().SetServerSessionId("s1");
    // A custom parameter can't displace a field of the envelope: the event is still named "shop".
    Sdk().SetCustomHeaderParam("name", "mine");
    Sdk().SetPlayerXp(94000);
    Sdk().RecordEvent("shop", {{"id", 1}, {"to", "Café \U0001F3EE\n"}, {"price", 2000000.5}, {"is_new", true},
                                  {"none", Kelv::EventValue()}, {"at", *DateTime::Parse("2024-05-01T10:20:30.5Z")}});
    Accepted(1);
    RunUntil([&] { return isLogged.load(); });

    std::string id = "[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}";
    // Random ids and the time of day are masked, while the date is still compared. The pattern
    // wants a Z right after the seconds, so the half second given above must have been dropped.
    posted = std::regex_replace(posted, std::regex("\"" + id + "\""), "ID");
    posted = std::regex_replace(posted, std::regex("T\\d\\d:\\d\\d:\\d\\dZ|1714\\d{6}"), "TIME");
    EXPECT_EQ(posted,
        R"([{"name":"shop","player_id":"p\"1","c_session_id":ID,"s_session_id":"s1","platform":"desktop","env":"dev",)"
        R"("app_token":ID,"game_ver":")" +
            Sdk().GameVersion() +
            R"(","sdk_ver":"Engine Kelv SDK 1.5","uuid":ID,"unixts":TIME,"timezone":"-0330",)"
            R"("timestamp_utc":"2024-05-01TIME","device_id":ID,"ts":"2024-05-01TIME",)"
            R"("body":{"id":1,"to":"Caf\u00e9 \ud83c\udfee\n","price":2000000.5,"is_new":true,"at":"2024-05-01TIME"},)"
            R"("xp_before":94000}])");
    // SHA-1 gives 20 bytes, which are 40 hexadecimal digits.
    EXPECT_EQ(digest.size(), 40u);
    // By another's arithmetic.
    EXPECT_EQ(Kelv::HMACAuthorizer("key").BuildToken("The quick brown fox jumps over the lazy dog"),
        "de7c9b85b8b78aa6bc8a7a36f70a90701c9db4d9");
    // The key is put behind the text: "ab" with "c" gives the well-known digest of "abc".
    EXPECT_EQ(Kelv::SHA1Authorizer("c").BuildToken("ab"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_THROW(Kelv::HMACAuthorizer(""), std::invalid_argument);
}

TEST_F(KelvTest, WithoutAnAnswerAnEventIsTriedFourTimes) {
    Start();
    StartQuietly();
    // Forgets the posts of the start, so that only the tries of the shop event are counted.
    Service.Posts = 0;
    Service.Events.SetMood(Server::Mood::Refusing);
    Sdk().RecordEvent("shop");
    RunUntil([&] { return Service.Posts == 1; });
    double since = Get<Time>().UnscaledNow;
    Get<Time>().Scale = 0;  // the waits don't follow the battle's
    ASSERT_TRUE(RunUntil([&] { return Service.Posts == 2; }, 0.05));
    // The next try comes about 10 seconds after the last; the tolerance leaves room for frames and
    // for the answer.
    EXPECT_NEAR(Get<Time>().UnscaledNow - since, 10, 1.5);
    ASSERT_TRUE(RunUntil([&] { return Service.Posts == 4; }, 0.05));
    // Twice the usual wait goes by, and no fifth post may come.
    App->Run(20, 0.05);
    EXPECT_EQ(Service.Posts, 4);

    // A silent one is no different. What waits from the session before is dropped, the next one names it.
    Service.Events.SetMood(Server::Mood::Silent);
    std::string old = Sdk().LocalSessionId;
    Sdk().RecordEvent("lost");
    // 7 seconds outlast a request's 5-second limit but not the 10-second wait after it, so "lost"
    // is still waiting when Init begins the new session.
    App->Run(7, 0.05);
    Service.Events.SetMood(Server::Mood::Fine);
    Init();
    auto events = Accepted(2);
    EXPECT_EQ(Names(events), "sdkStarted deviceInfo ");
    EXPECT_EQ(events[0].Find("c_session_restarted_from")->Text, old);
    // Long enough for that next try, had it not been dropped.
    App->Run(12, 0.05);
    Accepted(0);
}

TEST_F(KelvTest, WithAWrongKeyNothingIsAccepted) {
    Start();
    std::string log;
    // Gathers all lines in one string, to show below that failures are logged by event name,
    // without the token or the key.
    Log::Listen([&](Log::Level, std::string_view line) { log += line; });
    Init("WRONG");
    Sdk().Launch();
    EXPECT_TRUE(RunUntil([&] { return Service.Events.Refusals() >= 3; }));
    Accepted(0);
    EXPECT_NE(log.find("[KELV] Post Event sdkStarted failed"), log.npos);
    EXPECT_EQ(log.find(Token), log.npos);
    EXPECT_EQ(log.find("WRONG"), log.npos);
    // The listener writes to a local string, so it has to go before the test ends.
    Log::Listen({});
}

TEST_F(KelvTest, TheServiceTakesEachEventOnceAndOnlyAsItShouldBe) {
    Start();
    Init();
    Accepted(2);
    // An event already accepted is sent again by hand. The swapped one has the same length but no
    // "name", so it can be signed correctly and still be wrong.
    std::string event = "[" + Service.Events.Events()[0] + "]", swapped = event;
    swapped.replace(swapped.find("\"name\""), 6, "\"Name\"");
    httplib::Client http("127.0.0.1", Service.Port);
    // Body and signature are given apart, so that they can disagree. Without any reply the result
    // is 0.
    auto post = [&](const std::string& body, const std::string& signedBody, const std::string& token) {
        httplib::Headers headers{
            {"Authorization", "Bearer " + token}, {"kelv-digest", Kelv::HMACAuthorizer(Key).BuildToken(signedBody)}};
        auto reply = http.Post("/kelv/events", headers, body, "application/json");
        return reply ? reply->status : 0;
    };
    // A repeat is answered with 200 though it isn't stored again, so a client that missed the
    // first answer can stop trying.
    EXPECT_EQ(post(event, event, Token), 200);
    EXPECT_EQ(post(event, event, "somebody"), 403);
    // A stranger's token or a digest of another body gives 403; a well-signed body that isn't a
    // proper event gives 400.
    EXPECT_EQ(post(event, swapped, Token), 403);
    EXPECT_EQ(post(swapped, swapped, Token), 400);
    EXPECT_EQ(post("no", "no", Token), 400);
    Accepted(0);
}

TEST_F(KelvTest, TimeInTheBackgroundCountsOnlyWhereItShould) {
    Start();
    StartQuietly();
    Sdk().ScreenViewed("lobby");
    Sdk().StartCheckpoint("load", false);
    Sdk().StartCheckpoint("load", false);  // a warning
    auto events = Accepted(2);
    EXPECT_EQ(Names(events), "screenViewed checkpointStarted ");
    EXPECT_EQ(
        events[0].Find("body")->ToJson(), R"({"screen":"lobby","screen_before":"","screen_before_milliseconds":0})");
    auto away = BeAway(30);
    EXPECT_EQ(Names(away), "appBackground appForeground ");
    // The shared id is what ties a return to its departure.
    EXPECT_EQ(away[0].Find("body")->Find("id")->Text, away[1].Find("body")->Find("id")->Text);
    EXPECT_NEAR(Number(away[1], "total_seconds"), 30, 0.5);
    Later(10);
    Get<Lifecycle>().Paused(false);  // it hasn't been away
    Sdk().ScreenViewed("store");
    // The second call finds no open checkpoint and must tell nothing, or Accepted would count
    // three.
    Sdk().EndCheckpoint("load");
    Sdk().EndCheckpoint("load");
    events = Accepted(2);
    EXPECT_EQ(Names(events), "screenViewed checkpointEnded ");
    EXPECT_EQ(events[0].Find("body")->Find("screen_before")->Text, "lobby");
    // The screen counts only the 10 seconds in front of the player, while the checkpoint counts
    // the 30 away as well, which makes 40.
    EXPECT_NEAR(Number(events[0], "screen_before_milliseconds"), 10000, 900);
    EXPECT_NEAR(Number(events[1], "total_milliseconds"), 40000, 900);

    // Two seconds under the limit keep the session and one second over it begins a new one, so
    // both sides are tried.
    Get<Kelv::Settings>().SESSION_LIFETIME_SEC = 60;
    std::string old = Sdk().LocalSessionId;
    BeAway(58);
    EXPECT_EQ(Sdk().LocalSessionId, old);
    // appResumed already belongs to the new session and names the old one, so that the two can be
    // joined.
    events = BeAway(61, 2);
    EXPECT_EQ(Names(events), "appBackground appResumed appForeground ");
    EXPECT_GT(Number(events[1], "total_seconds"), 60);
    EXPECT_EQ(events[1].Find("c_session_restarted_from")->Text, old);
    EXPECT_NE(events[1].Find("c_session_id")->Text, old);
}

TEST_F(KelvTest, WhatHappensLastIsTold) {
    Start();
    StartQuietly();
    // Slow answers make sure that the events are still on their way when the game closes.
    Service.Delay = 100;
    Sdk().RecordEvent("shop");
    Sdk().RecordEvent("sold");
    // Both must arrive in the order in which they were recorded, with the notice of leaving behind
    // them.
    FinishRequests(*App);
    EXPECT_EQ(Names(Accepted(3)), "shop sold appBackground ");
}

TEST_F(KelvTest, TheServiceSaysHowTheClientBehaves) {
    KeepPrefs();
    std::string settings = "/kelv/sdk/" + std::string(Token) + ".json";
    // The client goes by the section for its platform or by the default; the 9 for ios must not
    // reach it.
    Service.Answers[settings] = R"({"ios":{"retries_no":9},"default":{"retries_no":5,"api_url":"http://elsewhere"}})";
    auto start = [&] {
        Start();
        Init();
        return Sdk().GetKelvDeviceId();
    };
    std::string device = start();
    ASSERT_TRUE(RunUntil([&] { return Get<Kelv::Settings>().RETRIES_AMOUNT == 5; }));
    // A setting that the answer doesn't mention keeps its value.
    EXPECT_EQ(Get<Kelv::Settings>().REQUEST_TIMEOUT_SEC, 5);

    // The next start goes by what was stored; of an answer that can't be read nothing is taken.
    Service.Answers[settings] = R"({"desktop":{"retries_no":7,"is_sdk_enabled":"no"}})";
    // The error line has to be announced before the start that causes it.
    ExpectErrorLine("A setting is of the wrong kind: is_sdk_enabled");
    EXPECT_EQ(start(), device);
    // An address stored from the service wins over the one given to Init. None was sent for
    // analytics, so that one stays as Init gave it.
    EXPECT_EQ(Sdk().ApiURL, "http://elsewhere");
    EXPECT_EQ(Sdk().AnalyticsURL, Service.Address() + "kelv");
    RunUntil([] { return ErrorLines::Expected.empty(); });
    EXPECT_EQ(Get<Kelv::Settings>().RETRIES_AMOUNT, 5);

    // An empty address takes back the stored one, so the start after this goes by Init's again.
    Service.Answers[settings] = R"({"desktop":{"is_sdk_enabled":false,"api_url":""}})";
    start();
    EXPECT_TRUE(RunUntil([&] { return !Sdk().SdkStarted; }));
    start();
    EXPECT_EQ(Sdk().ApiURL, Service.Address() + "kelv/api");
    // With the stored data the device id goes too, so the next start makes up a new one.
    Sdk().ClearSdkData();
    EXPECT_NE(start(), device);
}

TEST_F(KelvTest, APlayersConfigurationIsAskedForOnce) {
    Start();
    StartQuietly();
    std::string heard;
    auto ask = [&] {
        Sdk().GetRemoteConfig("p 1",
            {&Sdk(),
                [&](const Kelv::GetRemoteConfigResponse& response) {
                    heard += response.ConfigVersion + response.RemoteConfig.ValueOr("pet", "-") + " ";
                }},
            {&Sdk(), [&](const std::string& failure) { heard += failure.substr(0, 3) + " "; }});
    };
    // The first call asks the service. The second, made while that is under way, fails at once
    // with 403 from the client itself, as Configs shows, so its text comes first.
    ask();
    ask();
    RunUntil([&] { return heard.size() > 8; });
    // Answered from memory within the call, so nothing has to be awaited before the comparison.
    ask();
    EXPECT_EQ(heard, "403 1dog 1dog ");
    EXPECT_EQ(Service.Configs, 1);
    Sdk().RecordEvent("shop");
    EXPECT_EQ(Accepted(1)[0].Find("config_version")->Text, "1");

    // In the next session, what can't be read is replaced by the last answer that could.
    heard.clear();
    // A list is no proper value here, since remote_config must hold at least one readable entry or
    // the stored answer is used.
    Service.Answers["/kelv/api/remoteConfig/player"] = R"({"config_version":2,"remote_config":[]})";
    Init();
    ask();
    RunUntil([&] { return !heard.empty(); });
    EXPECT_EQ(heard, "1dog ");
    heard.clear();
    // With the stored answer gone there is nothing left to fall back on, so the failure is told.
    // Init is needed again, as the session remembers its answer.
    Get<Kelv::FileLocalPrefs>().Delete("remote_config_json");
    Init();
    ask();
    RunUntil([&] { return !heard.empty(); });
    EXPECT_EQ(heard, "Rem ");

    auto read = [&](const char* text) { return Get<Kelv::RemoteConfig>().ParseRemoteConfigResponseJson(text); };
    auto good = read(R"({"config_version":"a","remote_config":[{"key":"n","value":5},{"key":"t","value":"x"}],)"
                     R"("metadata_experiments":[{"experiment_id":"e","variant_id":"v","provider":"p"}]})");
    // The version is kept as it was written in JSON, quotes included, while the values become
    // plain texts.
    EXPECT_EQ(good.ConfigVersion, "\"a\"");
    EXPECT_EQ(good.RemoteConfig, (Dictionary<std::string, std::string>{{"n", "5"}, {"t", "x"}}));
    EXPECT_EQ(Sdk().CustomHeaders().GetParam("metadata_experiments").Json,
        R"([{"experiment_id":"e","variant_id":"v","provider":"p"}])");
    // One entry without a value makes the whole answer wrong, even beside a good one.
    for (const char* text : {"", "no", "{}",
             R"({"config_version":1,"remote_config":[{"key":"a","value":1},{"key":"a"}],"metadata_experiments":[]})"})
        EXPECT_TRUE(read(text).HasErrors) << text;
}

TEST_F(KelvTest, WhoOptsOutIsHeardOfNoMore) {
    KeepPrefs();
    Start();
    StartQuietly();
    Sdk().SetPlayerLevel(7);
    // The notice is sent but not taken, so it is still owed at the next start.
    Service.Events.SetMood(Server::Mood::Refusing);
    struct Log {
        std::string Posted;
        std::atomic<bool> IsWritten = false;
    };
    auto log = std::make_shared<Log>();  // the server may still write when the test is over
    Service.Http.set_logger([log](const httplib::Request& request, const httplib::Response&) {
        if (log->IsWritten || request.body.find("trackingStopped") == std::string::npos) return;
        log->Posted = request.body;
        log->IsWritten = true;
    });
    Sdk().SetOptOut(true);
    ASSERT_TRUE(RunUntil([&] { return log->IsWritten.load(); }));
    EXPECT_NE(log->Posted.find("\"level_before\":7"), std::string::npos) << log->Posted;
    Sdk().RecordEvent("shop");
    App->Run(1, 0.05);
    Service.Events.SetMood(Server::Mood::Fine);

    // The notice alone comes with the next start, and only once.
    Start();
    Init();
    EXPECT_TRUE(Sdk().HasOptedOut());
    // Not even sdkStarted may come while the player has opted out.
    EXPECT_EQ(Names(Accepted(1)), "trackingStopped ");
    // The client notes the delivery only after the answer, which is later than the service's
    // acceptance. Init before that could send the notice again.
    RunUntil([&] { return Get<Kelv::FileLocalPrefs>().GetBool("tracking_stopped_sent"); });
    Init();
    Sdk().RecordEvent("shop");
    App->Run(1, 0.01);
    Accepted(0);
    Sdk().SetOptOut(false);
    Init();
    EXPECT_EQ(Names(Accepted(2)), "sdkStarted deviceInfo ");
}

// A phone whose owner may not want to be followed.
struct Phone : Service, Kelv::IPhone {
    Kelv::Platform ToKelvPlatform() const override { return Kelv::Platform::ANDROID; }
    bool IsOnCarrier() const override { return true; }
    // Keeps the callback, so that a test can answer whenever it likes, as tell does after Init.
    // With Known set, the answer comes before this call has even returned.
    bool RequestAdvertisingId(Callback<const std::string&> answer) override {
        Answer = answer;
        if (!Known.empty()) answer(Known);
        return true;
    }
    std::string AndroidId() const override { return "a1"; }
    Callback<const std::string&> Answer;
    std::string Known;  // answered at once
};

TEST_F(KelvTest, APhoneIsKnownByItsIdWhenItsOwnerAgrees) {
    Presets = [](Container& container) { container.Bind<Phone, Kelv::IPhone>(); };
    Start();
    auto tell = [&](const char* id) {
        Init(Key, true);
        Get<Phone>().Answer(id);
        auto events = Accepted(2);
        EXPECT_EQ(events[0].Find("body")->Find("connection")->Text, "carrier");
        return events[1].Find("body")->Find("id_type")->Text + " " + events[1].Find("body")->Find("id_value")->Text;
    };
    EXPECT_EQ(tell("g1"), "GOOGLEID g1");
    // Now the phone answers during Init and tell answers again afterwards; still only two events
    // may come.
    Get<Phone>().Known = "g2";
    EXPECT_EQ(tell("g2"), "GOOGLEID g2");
    Get<Phone>().Known.clear();
    // The client doesn't use this advertising id and takes AndroidId instead.
    EXPECT_EQ(tell("00000000-0000-0000-0000-000000000000"), "ANDROIDID a1");
    // Without consent no id is sent, though the phone could give one.
    Init();
    EXPECT_EQ(Accepted(2)[1].Find("body")->ToJson(), R"({"id_type":"ANONYMOUS","id_value":""})");
    ExpectErrorLine("DeviceIdentifiers for platform timed out");
    // Nobody answers this time, so the client must give up by itself within the 4 seconds and log
    // the announced line.
    Init(Key, true);
    App->Run(4, 0.05);
}

TEST_F(KelvTest, TheGameLaunchesItWithWhatThePlayerHas) {
    Address = Game.Address();
    Presets = [this](Container& container) {
        InstallFront(container);
        container.Bind<QXT::TrialVendorSdk, QXT::IVendorSdk>();
        container.Bind<Kelv::DeepLink>([] { return std::make_unique<Kelv::DeepLink>("game://open?kelv_cid=a&b=1"); });
        // An address that the service has sent wins.
        container.Bind<Kelv::FileLocalPrefs>([this] {
            auto prefs = std::make_unique<Kelv::FileLocalPrefs>();
            prefs->SetText("tracking_url", Service.Address() + "kelv");
            // An old version left in storage must not win over the running one, which the first
            // event shows below.
            prefs->SetText("game_ver", "before the update");
            return prefs;
        });
    };
    Login();
    Get<QXT::KelvIntegrator>().Init();
    // The test doesn't call Launch itself: appLaunched must follow from the integrator's Init and
    // the player's data.
    Player().ReloadData(Player().PlayerId(), [] {});
    std::string launched;
    // Searches by name, as beacons are on here and would upset a count.
    ASSERT_TRUE(RunUntil([&] {
        for (const std::string& event : Service.Events.Events())
            if (event.find("\"appLaunched\"") != event.npos) launched = event;
        return !launched.empty();
    }));
    EXPECT_EQ(JsonValue::Parse(Service.Events.Events()[0]).Find("game_ver")->Text, Get<KelvSDK>().GameVersion());
    JsonValue event = JsonValue::Parse(launched);
    EXPECT_EQ(event.Find("player_id")->Text, Player().PlayerId());
    EXPECT_EQ(event.Find("kelv_cid")->Text, "a");
    EXPECT_EQ(event.Find("level_before")->Number, Player().Player().Level);
    const JsonValue& body = *event.Find("body");
    EXPECT_EQ(body.Find("login_type")->Text, "guest");
    EXPECT_EQ(body.Find("coins")->Number, Player().GetCurrency(Shared::CurrencyType::Gold));
    EXPECT_EQ(body.Find("appsflyer_id")->Text, Get<QXT::TrialVendorSdk>().AttributionId());
    EXPECT_EQ(body.Find("query_string_params")->ToJson(), R"({"kelv_cid":"a","b":"1"})");

    // Nobody who plays notices when it doesn't answer.
    Service.Events.SetMood(Server::Mood::Silent);
    // Ten events hang without an answer for 20 seconds, and no popup may come of it.
    for (int i = 0; i < 10; ++i) Get<KelvSDK>().RecordEvent("shop");
    App->Run(20, 0.1);
    EXPECT_EQ(Popups.size(), 0u);
}

TEST(KelvParameterTest, LaunchParametersAreRead) {
    auto read = [](const char* url) {
        auto found = Kelv::DecodeQueryParameters(url);
        // Tells a text that can't be read, "none", from one that merely has no parameters, which
        // gives an empty string.
        std::string text = found ? "" : "none";
        if (found)
            for (const auto& [name, value] : *found) text += name + "=" + value + " ";
        return text;
    };
    // A repeated name gathers its values with a comma, and what follows # is dropped.
    EXPECT_EQ(read("game://x?kelv_cid=abc&utm=x&utm=y#end"), "kelv_cid=abc utm=x,y ");
    // A semicolon separates like &, and only the first = splits, so b is "2=3". Escapes such as
    // %20 stay as they are.
    EXPECT_EQ(read("game://x?a=1;b=2=3&c&d=%20"), "a=1 b=2=3 c= d=%20 ");
    EXPECT_EQ(read("game://x"), "");
    // One parameter without a name spoils the good one beside it.
    EXPECT_EQ(read("game://x?a=1&=="), "none");

    using QXT::KelvValueType;
    // The first of two equal names stays, a text without a type remains a text, and a value that
    // doesn't fit its type is left out.
    EXPECT_EQ(QXT::ConvertToDictionary({{"level", KelvValueType::Int, "12"}, {"level", KelvValueType::Int, "13"},
                                           {"text", KelvValueType::None, "12"}, {"bad", KelvValueType::Int, "x"},
                                           {"yes", KelvValueType::Boolean, "True"}, {"f", KelvValueType::Float, "0.5"}})
                  .AsJson(),
        R"({"level":12,"text":"12","yes":true,"f":0.5})");
}

// The page in the gallery, and the collector of the game server.
TEST(KelvPageTest, EachButtonDoesWhatItSays) {
    std::string folder = testing::TempDir() + "kelv-page-" + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    Server::GameServer game({.DataFolder = folder, .Content = SOURCE_DIR "/assets/server"});
    auto client = MakeClient(
        {.Device = std::make_shared<SdlGraphics>(360, 640), .Assets = SOURCE_DIR "/assets", .Server = game.Address()});
    auto pages = AllGalleryPages();
    auto page = std::ranges::find(pages, "analytics", &GalleryPage::Name);
    ASSERT_NE(page, pages.end());
    ShowPage(*page, *client);
    Pilot pilot(*client);
    // Reads the whole file anew each time. Beacons are skipped because they come by the clock.
    auto names = [&] {
        std::ifstream file(folder + "/events.jsonl");
        std::string all;
        for (std::string line; std::getline(file, line);) {
            JsonValue event = JsonValue::Parse(line);  // null while the line is being written
            if (event && event.Find("name")->Text != "beacon") all += event.Find("name")->Text + " ";
        }
        return all;
    };
    auto press = [&](std::initializer_list<const char*> buttons) {
        for (const char* button : buttons) EXPECT_TRUE(pilot.Tap(std::string("Buttons/") + button)) << button;
    };
    // The first press comes before InitExample and must leave no trace: tutorialStarted is
    // expected once, after appLaunched. The setters record nothing by themselves.
    press({"EventExample1", "SetGameVerExample", "InitExample", "SetPlayerIdExample", "SetServerSessionIdExample",
        "SetPlayerLevelExample", "SetPlayerXpExample", "SetCustomHeaderExample", "LaunchExample", "EventExample1",
        "EventExample2", "EventExample3", "ScreenViewedExample", "RecordErrorExample", "StartCheckpointExample",
        "EndCheckpointExample"});
    std::string expected =
        "sdkStarted deviceInfo appLaunched tutorialStarted userLoggedIn tutorialCompleted "
        "screenViewed errorCreated checkpointStarted checkpointEnded ";
    // The whole list is compared, so an event too many fails as much as a missing one.
    EXPECT_TRUE(pilot.WaitUntil([&] { return names() == expected; })) << names();

    press({"GetRemoteConfigExample"});
    EXPECT_TRUE(pilot.WaitFor("RemoteConfig/Content/Row"));
    // Goes through a whole start again, so the list grows by a second sdkStarted.
    press({"CodeFlowExample"});
    expected += "sdkStarted deviceInfo appLaunched tutorialStarted userLoggedIn screenViewed ";
    EXPECT_TRUE(pilot.WaitUntil([&] { return names() == expected; })) << names();
    EXPECT_TRUE(pilot.Tap("Kelv/OptOut"));
    expected += "trackingStopped ";
    EXPECT_TRUE(pilot.WaitUntil([&] { return names() == expected; })) << names();
    // After the opt-out this button starts nothing, and the page says so instead.
    press({"InitExample"});
    EXPECT_TRUE(pilot.WaitFor("Kelv/OptedOut"));
    // The client ends before the folder is removed, as what it sends while closing could still be
    // written there.
    client = nullptr;
    std::filesystem::remove_all(folder);
}

}  // namespace

#include "Fixture.h"
#include "engine/Format.h"
#include "engine/RecordClass.h"
#include "records/AccountService.h"
#include "records/CampaignMessages.h"
#include "records/Records.h"
#include "records/SystemMessages.h"
#include "server/PlayerStore.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <sys/resource.h>

namespace {

TEST_F(ServerTest, AWonBattlePaysOnceAndOpensTheNextSegment) {
    std::string id = NewPlayer();
    int32_t before = Held(id, CurrencyType::Gold);
    CampaignBattleResultMessage win{.PlayerId = id, .IsWin = true};
    auto reply = Ask<CampaignBattleResultResponse>("CampaignBattleResult", win);
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->PlayerCampaign->CurrentSegment, "2");
    int32_t gold = reply->PlayerCurrency->Currencies[CurrencyType::Gold];
    EXPECT_GT(gold, before);
    EXPECT_EQ(Held(id, CurrencyType::Gold), gold);
}

// Wherever the reply is lost, the next try of the same call brings it, and nothing happens twice.
TEST_F(ServerTest, ACallIsWorkedOutOnce) {
    std::string id = NewPlayer();
    AcceptDailyRewardMessage accept{id};
    auto claim = [&](const char* call) {
        CallId = call;
        auto reply = Post("AcceptDailyReward", WriteJson(accept));
        CallId.clear();
        return reply && reply->status == 200 ? reply->body : "";
    };
    Game.SetMood(Server::Mood::Cut, 1);
    EXPECT_EQ(claim("first"), "");
    std::string reply = claim("first");
    EXPECT_NE(reply, "");
    EXPECT_EQ(claim("first"), reply);
    EXPECT_EQ(Held(id, "TCK001"), 1);

    // A new call is one, however much it looks like an old one; and a refusal isn't kept.
    EXPECT_EQ(claim("second"), "");
    Now = *DateTime::Parse("2026-05-01T21:00:00Z");
    EXPECT_NE(claim("second"), "");
    // "No answer" may stand there for hours, and a battle's result wait for days, but not for weeks.
    EXPECT_EQ(claim("first"), reply);
    Now = *DateTime::Parse("2026-05-09T22:00:00Z");
    EXPECT_NE(claim("third"), "");
    EXPECT_EQ(claim("first"), "");
}

TEST_F(ServerTest, OnlyWhatWasPassedCanBePlayedAgain) {
    std::string id = NewPlayer();
    auto again = Ask<CompleteSegmentResponse>("CompleteSegment", CompleteSegmentMessage{id, "0", "3"});
    ASSERT_TRUE(again);
    EXPECT_EQ(again->Campaign->CompletedCampaign.size(), 18u);
    for (const char* ahead : {"1", "2"})  // the current one is still to be won
        EXPECT_EQ(Refused("CompleteSegment", CompleteSegmentMessage{id, "1", ahead}), 10304) << ahead;
    EXPECT_EQ(Refused("CompleteSegment", CompleteSegmentMessage{id, "one", "2"}), 10301);
}

TEST_F(ServerTest, TheDailyRewardIsThereOncePerGameDay) {
    std::string id = NewPlayer();
    AcceptDailyRewardMessage accept{id};
    auto reply = Ask<AcceptDailyRewardResponse>("AcceptDailyReward", accept);
    ASSERT_TRUE(reply && reply->Get<RewardsAttachment>());
    auto ticket =
        std::dynamic_pointer_cast<Shared::GameItemRewardItem>(reply->Get<RewardsAttachment>()->Rewards.Rewards.at(0));
    EXPECT_EQ(ticket->ItemId, "TCK001");
    EXPECT_FALSE(Ask<AcceptDailyRewardResponse>("AcceptDailyReward", accept));
    Now = *DateTime::Parse("2026-05-01T21:00:00Z");  // the game's midnight
    EXPECT_TRUE(Ask<AcceptDailyRewardResponse>("AcceptDailyReward", accept));
}

TEST_F(ServerTest, MaintenanceIsToldBeforeAndThenRefusesEverybody) {
    GetPlayerMessage who{NewPlayer()};
    const DateTime start = Now + TimeSpan::FromHours(3);
    Game.SetMaintenance(start, TimeSpan::FromMinutes(30));
    for (auto [minutes, isTold, isRefused] : {std::tuple(-121, false, false), {-120, true, false}, {-1, true, false},
             {0, false, true}, {29, false, true}, {30, false, false}}) {
        SCOPED_TRACE(minutes);
        Now = start + TimeSpan::FromMinutes(minutes);
        EXPECT_EQ(Refused("GetPlayer", who), isRefused ? 10014 : 0);
        auto check = Http.Get("/api/HealthCheck", httplib::Params{{"client-version", Version}}, httplib::Headers());
        auto reply = ReadJson<BaseResponse>(check->body);
        EXPECT_EQ(reply->ErrorCode, isRefused ? 10014 : 0);
        auto warning = reply->Get<MaintenanceNotifAttachment>();
        EXPECT_EQ(warning && warning->MaintenanceTime == start, isTold);
        auto status = Ask<ServerStatusResponse>("ServerStatus", ServerStatusMessage());
        EXPECT_TRUE(status && status->UnderMaintenance == isRefused);
    }
}

TEST_F(ServerTest, RefusesWhatItDoesNotKnowOrTrust) {
    struct Case {
        std::string Endpoint, Body, Token;
        int Status;
        int64_t Code;
    };
    for (const Case& c : std::vector<Case>{
             {"GetPlayer", R"({"PlayerId":"nobody"})", "", 400, 10003},
             {"GetPlayer", "{}", "0123", 401, 10004},
             {"GetPlayer", "[", "", 400, 10002},
             {"FlyToTheMoon", "{}", "", 501, 10000},
         }) {
        auto reply = Post(c.Endpoint, c.Body, c.Token);
        ASSERT_TRUE(reply);
        EXPECT_EQ(reply->status, c.Status) << c.Endpoint;
        EXPECT_EQ(ReadJson<BaseResponse>(reply->body)->ErrorCode, c.Code) << c.Endpoint;
    }
    auto old = Http.Get("/api/GetZivi?client-type=android&client-version=0");
    EXPECT_EQ(ReadJson<BaseResponse>(old->body)->ErrorCode, 10007);
}

TEST_F(ServerTest, AnswersNoPageInABrowser) {
    struct Case {
        httplib::Headers Headers;
        int Status;
    };
    for (const Case& c : std::vector<Case>{
             {{{"Host", "localhost"}}, 200}, {{{"Host", "six.example:" + std::to_string(Game.Port())}}, 403},
             {{{"Sec-Fetch-Site", "cross-site"}}, 403}, {{{"Sec-Fetch-Site", "none"}}, 200},  // the player opened it
         })
        EXPECT_EQ(Http.Get("/pages/", c.Headers)->status, c.Status) << c.Headers.begin()->second;

    // Nor what it has hidden in a refused request, behind the head.
    std::string hidden = "GET /api/HealthCheck HTTP/1.1\r\nHost: localhost\r\n\r\n";
    auto write = [&](size_t, size_t, httplib::DataSink& sink) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        return sink.write(hidden.data(), hidden.size());
    };
    Http.set_keep_alive(true);
    Http.Post("/api/GetPlayer", {{"Sec-Fetch-Site", "cross-site"}}, hidden.size(), write, "text/plain");
    EXPECT_EQ(Http.Get("/pages/")->status, 200);
    EXPECT_EQ(Game.Requests("HealthCheck"), 0);
}

TEST_F(ServerTest, APortIsOneServersAlone) {
    EXPECT_THROW(Server::GameServer({.Content = SOURCE_DIR "/assets/server", .Port = Game.Port()}), std::runtime_error);
}

TEST_F(ServerTest, AFullDiskIsToldToTheClientAndTheLog) {
    Server::GameServer game({.DataFolder = testing::TempDir() + "full", .Content = SOURCE_DIR "/assets/server"});
    httplib::Client client("127.0.0.1", game.Port());
    auto create = [&] { return PostBy(client, "CreatePlayer", WriteJson(CreatePlayerMessage{"Ki"})); };
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    rlimit full{1, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    ExpectErrorLine("The server failed at CreatePlayer");
    auto reply = create();
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_NE(reply->body.find("\"ErrorCode\":10001"), std::string::npos) << reply->body;
    EXPECT_EQ(create()->status, 200);
}

TEST_F(ServerTest, AFailureHoldsNothingElseUp) {
    bool fails = true;
    Server::GameServer game({.Content = SOURCE_DIR "/assets/server",
        .Roll = [&fails] { return fails ? throw std::runtime_error("a die is lost") : 0.5; }});
    httplib::Client client("127.0.0.1", game.Port());
    auto create = [&] { return PostBy(client, "CreatePlayer", WriteJson(CreatePlayerMessage{"Ki"}))->status; };
    ExpectErrorLine("The server failed at CreatePlayer");
    EXPECT_EQ(create(), 500);
    fails = false;
    EXPECT_EQ(create(), 200);
}

TEST(PlayerStoreTest, NamesADamageThatWouldLoseThePlayer) {
    std::string folder = testing::TempDir() + "/damaged", id = "0123456789abcdef01234567";
    {
        Shared::PlayerDataModel player;
        player.PlayerId = id;
        Server::PlayerStore(folder).Save(player);
    }
    std::fstream file(folder + "/players.db", std::ios::in | std::ios::out);
    const std::string whole{std::istreambuf_iterator(file), {}};
    std::vector<size_t> places{whole.find("{\"")};
    for (size_t at = 0; (at = whole.find(id, at)) != whole.npos; ++at) places.push_back(at);
    EXPECT_EQ(places.size(), 4u) << "in the record, beside it, and in the index";
    for (size_t at : places) {
        file.clear();
        file.seekp(static_cast<std::streamoff>(at)) << static_cast<char>(whole[at] ^ 1) << std::flush;
        EXPECT_THROW(Server::PlayerStore{folder}, std::runtime_error) << at;
        file.seekp(static_cast<std::streamoff>(at)) << whole[at] << std::flush;
    }
    EXPECT_TRUE(Server::PlayerStore(folder).Load(id));
}

TEST(PlayerStoreTest, LeavesNewerPlayersAloneAndCopiesOlderOnes) {
    std::string folder = testing::TempDir() + "/versions", path = folder + "/players.db";
    auto read = [](const std::string& file) {
        std::ifstream stream(file);
        return std::string{std::istreambuf_iterator(stream), {}};
    };
    // SQLite keeps it in four bytes, the highest first.
    auto setVersion = [&](char firstByte) {
        std::fstream(path, std::ios::in | std::ios::out).seekp(60) << std::string{firstByte, 0, 0, 0};
    };
    Shared::PlayerDataModel player;
    player.PlayerId = "0123456789abcdef01234567";
    Server::PlayerStore(folder).Save(player);
    setVersion('\x7f');
    std::string newer = read(path);
    EXPECT_THROW(Server::PlayerStore{folder}, std::runtime_error);
    EXPECT_EQ(read(path), newer);
    setVersion('\xff');  // below zero
    for (int start = 1; start <= 2; ++start) {
        EXPECT_TRUE(Server::PlayerStore(folder).Load(player.PlayerId));
        EXPECT_EQ(std::filesystem::remove(folder + "/players-version--16777216.db"), start == 1) << "copied once";
    }
}

std::string DescribeType(const FieldType& type, bool isKey = false) {
    std::string name(type.Enum ? type.Enum().Name : type.Record ? type.Record().Name : "");
    if (type.Enum && isKey)  // it is kept by name
        for (const auto& value : type.Enum().Values) name += Format(" {}", value.Name);
    return Format("{} {} {}{}", static_cast<int>(type.Kind), name, type.Key ? DescribeType(*type.Key, true) : "",
        type.Element ? DescribeType(*type.Element) : "");
}

// The fields of a record, and of all that may stand in them.
void AddFields(const RecordInfo& record, std::set<std::string>& fields) {
    for (const FieldInfo& field : RecordClass::Of(record).Fields) {
        const FieldType* type = field.Type;
        if (!fields.insert(Format("{}.{} {}\n", record.Name, field.Name, DescribeType(*type))).second) continue;
        while (type->Element) type = type->Element;
        if (!type->Record) continue;
        AddFields(type->Record(), fields);
        for (const RecordTable* table : ZVK::RecordTables())
            for (auto other : table->Records)
                if (type->Actual && other().IsA(type->Record())) AddFields(other(), fields);
    }
}

TEST(PlayerStoreTest, OtherFieldsHaveAnotherVersion) {
    std::set<std::string> fields;
    AddFields(Shared::PlayerDataModel::Record(), fields);
    AddFields(Server::Ledger::Record(), fields);
    std::string text;
    for (const std::string& field : fields) text += field;
    EXPECT_EQ(Server::FieldDigest, ToHex(Sha256(text)).substr(0, 8))
        << "Players are kept with other fields now. In server/PlayerStore.h, raise RecordVersion, and put the\n"
           "new digest below it. A copy of older players is made by itself.";
}

TEST_F(ServerTest, ARenewedLoginCountsUntilTheNewOneIsUsed) {
    auto tokenFrom = [&](const char* path, const std::string& body) {
        auto reply = Http.Post(path, body, "application/json");
        return reply && reply->status == 200 ? ReadJson<ZVK::AccountTokens>(reply->body)->refresh_token : "";
    };
    auto renew = [&](const std::string& token) {
        return tokenFrom("/account/refresh", WriteJson(ZVK::AccountRefresh{token}));
    };
    std::string first = tokenFrom("/account/register", R"({"email":"me@home","password":"long enough"})");
    EXPECT_NE(renew(first), "");  // and the answer is lost
    std::string second = renew(first), third = renew(second);
    EXPECT_NE(third, "");
    EXPECT_EQ(renew(first), "");
    EXPECT_TRUE(Http.Post("/account/logout", WriteJson(ZVK::AccountRefresh{third}), "application/json"));
    EXPECT_EQ(renew(second) + renew(third), "");
}

}  // namespace

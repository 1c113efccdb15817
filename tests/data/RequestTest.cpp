#include "World.h"
#include "data/requests/CampaignRequests.h"
#include "data/requests/EventRequests.h"
#include "data/requests/PlayerRequests.h"
#include "data/requests/StoreRequests.h"
#include "data/requests/SystemRequests.h"
#include "data/requests/UnsentResult.h"
#include "engine/Device.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Lifecycle.h"
#include "engine/Settings.h"
#include "foundation/GameClock.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"

#include <filesystem>
#include <fstream>
#include <httplib.h>
#include <regex>
#include <set>

using namespace ZVK;
using Server::Mood;

namespace {

struct RequestTest : World {
    RequestTest() { Start(); }
    template <class Reply>
    Answer<Reply> Into(std::shared_ptr<Reply>& reply) {
        return {&Get<SignalManager>(), [&reply](std::shared_ptr<Reply> answer) { reply = answer; }};
    }
};

TEST_F(RequestTest, AnswersTheCallerOnceAndDropsASecondCallMeanwhile) {
    auto& requests = Get<PlayerRequestManager>();
    std::shared_ptr<CreatePlayerResponse> created, dropped;
    requests.CreatePlayer({"Ki"}, Into(created));
    EXPECT_TRUE(requests.CreatePlayer.IsRequesting());
    requests.CreatePlayer({"Nobody"}, Into(dropped));
    ASSERT_TRUE(RunUntil([&] { return created != nullptr; }));
    EXPECT_EQ(created->Player->PlayerInfo.Name, "Ki");
    EXPECT_EQ(Game.Requests("CreatePlayer"), 1);
    EXPECT_FALSE(dropped);
}

TEST_F(RequestTest, ATimeOutIsOfferedAgainUntilItSucceeds) {
    Game.SetMood(Mood::Silent);
    std::shared_ptr<GetChapterSegmentTeamPresetResponse> reply, other;
    auto& getTeam = Get<CampaignRequestManager>().GetTeamChapterPreset;
    getTeam({"0", "1"}, Into(reply));
    for (size_t popups = 1; popups <= 3; ++popups) {
        ASSERT_TRUE(RunUntil([&] { return Popups.size() == popups; }, 0.2)) << popups;
        EXPECT_EQ(Popups.back(), popups < 3 ? "popup.request_retry" : "popup.request_retry_max_failed");
        if (popups < 3) Ok();
    }
    // Another call while the question stands leaves the first as it was.
    Game.SetMood(Mood::Fine);
    getTeam({"0", "2"}, Into(other));
    ASSERT_TRUE(RunUntil([&] { return other != nullptr; }));
    EXPECT_FALSE(reply);
    Ok();
    ASSERT_TRUE(RunUntil([&] { return reply != nullptr; }));
    EXPECT_EQ(reply->TeamPreset->TeamId + " " + other->TeamPreset->TeamId, "prologue-1 prologue-2");
}

TEST_F(RequestTest, WhatTheStartNeedsIsTriedAgainByItselfAndThenOffered) {
    Game.SetMood(Mood::Refusing);
    std::shared_ptr<SystemCheckResponse> reply;
    Get<SystemRequestManager>().SystemCheck(Into(reply));
    double since = App->Get<Time>().UnscaledNow;
    ASSERT_TRUE(RunUntil([&] { return !Popups.empty(); }, 0.05));
    EXPECT_GT(App->Get<Time>().UnscaledNow - since, 1 + 2 + 4);
    EXPECT_EQ(Game.Requests("HealthCheck"), 4);
    EXPECT_EQ(Popups, std::vector<std::string>{"popup.no_connection"});
    EXPECT_FALSE(reply);

    Game.SetMood(Mood::Fine);
    Ok();
    ASSERT_TRUE(RunUntil([&] { return reply != nullptr; }));
    EXPECT_TRUE(reply->IsSuccess);
}

// A server that answers everything with what the test says.
struct Stub {
    int Status = 200;
    std::string Body;
    httplib::Headers Headers;
    std::set<std::string> CallIds, RequestIds;  // that it was asked with

    Stub() {
        auto answer = [this](const httplib::Request& request, httplib::Response& response) {
            std::lock_guard lock(_lock);
            if (request.has_header("X-Quarn-Call-Id")) {
                CallIds.insert(request.get_header_value("X-Quarn-Call-Id"));
                RequestIds.insert(request.get_header_value("X-Quarn-Request-Id"));
            }
            response.status = Status;
            response.headers = Headers;
            response.set_content(Body, "application/json");
        };
        _http.Get(".*", answer).Post(".*", answer);
    }
    ~Stub() {
        _http.stop();
        _thread.join();
    }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(_port) + "/"; }

private:
    std::mutex _lock;
    httplib::Server _http;
    int _port = _http.bind_to_any_port("127.0.0.1");
    std::thread _thread{[this] { _http.listen_after_bind(); }};
};

// What the player sees of each refusal, and where its button leads.
TEST_F(RequestTest, EveryRefusalIsTold) {
    Stub server;
    Address = server.Address();
    struct Case {
        int Status, Code;
        std::string Told;
    };
    for (const Case& refusal : std::vector<Case>{{400, 10006, ""}, {400, 21001, ""}, {400, 21002, ""}, {500, 21003, ""},
             {400, 10007, "client old "}, {500, 10013, "client old "}, {400, 10008, "server old "},
             {400, 10014, "popup: text "}, {400, 10015, "popup:popup.invalid_battle_result restart "},
             {400, 10112, "popup:popup.playerdata_notactive popup:popup.playerdata_notactive discord quit "},
             {500, 10118, "popup:popup.invalid_device quit "}, {400, 10009, "failed "},
             {500, 10009, "popup:popup.internal_server_error quit "}, {503, 0, "failed "}}) {
        SCOPED_TRACE(std::to_string(refusal.Code) + " with " + std::to_string(refusal.Status));
        Start();
        server.Status = refusal.Status;
        server.Body = refusal.Code ? Format(R"({{"ErrorCode":{},"ErrorDesc":"text"}})", refusal.Code) : "";
        auto& signals = Get<SignalManager>();
        std::string told;
        Callback<> no;
        bool isTracked = false;
        signals.Subscribe<ClientOldSignal>(&signals, [&] { told += "client old "; });
        signals.Subscribe<ServerOldSignal>(&signals, [&] { told += "server old "; });
        signals.Subscribe<RequestFailedSignal>(&signals, [&] { told += "failed "; });
        signals.Subscribe<ErrorCreatedSignal>(&signals, [&] { isTracked = true; });
        signals.Subscribe<ShowPopupSignal>(&signals, [&](const ShowPopupSignal& popup) {
            told += "popup:" + popup.StringGroupPath + (popup.Content.empty() ? " " : " " + popup.Content + " ");
        });
        signals.Subscribe<ShowChoicePopupSignal>(&signals, [&](const auto& popup) { no = popup.NoAction; });
        std::shared_ptr<GetChapterSegmentTeamPresetResponse> reply;
        Get<CampaignRequestManager>().GetTeamChapterPreset({"0", "1"}, Into(reply));
        ASSERT_TRUE(RunUntil([&] { return reply != nullptr; }));
        EXPECT_FALSE(reply->IsSuccess);
        auto& device = dynamic_cast<SimulatedDevice&>(Get<Device>());
        if (no) std::exchange(no, {})();
        if (!device.OpenedUrls.empty()) told += "discord ";
        if (Ok) std::exchange(Ok, {})();
        if (device.Restarts > 0) told += "restart ";
        if (Get<Lifecycle>().IsQuitting()) told += "quit ";
        EXPECT_EQ(told, refusal.Told);
        EXPECT_TRUE(isTracked);
    }
}

// Or whoever has paid couldn't play until the server is mended: the platform delivers it again with each start.
TEST_F(RequestTest, AServerThatFailsAtAPurchaseDoesntEndTheGame) {
    Stub server;
    Address = server.Address();
    Start();
    for (auto [status, offers] : {std::pair(500, 0), {504, 2}}) {
        server.Status = status;
        Popups.clear();
        std::shared_ptr<BuyPremiumResponse> reply;
        Get<StoreRequestManager>().BuyPremium({}, Into(reply));
        ASSERT_TRUE(RunUntil([&] {
            if (Ok) std::exchange(Ok, {})();
            return reply != nullptr;
        }));
        EXPECT_EQ(Popups, std::vector<std::string>(static_cast<size_t>(offers), "popup.request_retry"));
        EXPECT_FALSE(HasPopupOfItsOwn(*reply, true));
    }
}

// Nor is a victory given up for it.
TEST_F(RequestTest, AServerThatFailsAtAKeptResultDoesntEndTheGame) {
    Stub server;
    server.Status = 500;
    server.Body = R"({"ErrorCode":10103})";  // would have the player loaded anew, but there is none yet
    Address = server.Address();
    Start();
    std::shared_ptr<CampaignBattleResultResponse> reply;
    Get<BattleRequestManager>().CampaignBattleResult({}, Into(reply));
    ASSERT_TRUE(RunUntil([&] { return reply != nullptr; }));
    Popups.clear();
    Get<UnsentResult>().Tell("", {});
    ASSERT_TRUE(RunUntil([&] { return !Popups.empty(); }));
    for (int i = 0; i < 3; ++i) App->Frame(0.1);
    EXPECT_EQ(Popups, std::vector<std::string>{"popup.late_result_open"});
    EXPECT_TRUE(Get<UnsentResult>().IsKept());

    // What the code decides isn't told again, or the same popup would end each start.
    server.Body = R"({"ErrorCode":10015})";
    Ok();
    ASSERT_TRUE(RunUntil([&] { return Popups.size() > 1; }));
    EXPECT_EQ(Popups.back(), "popup.invalid_battle_result");
    EXPECT_FALSE(Get<UnsentResult>().IsKept());
}

TEST_F(RequestTest, OnlyAFreshAnswerOfTheServerSetsTheClock) {
    Stub server;
    server.Headers = {{"Date", "Thu, 24 Dec 2026 20:00:00 GMT"}, {"Age", "3600"}};
    server.Body = "{}";
    Address = server.Address();
    Start();
    std::shared_ptr<GetChapterSegmentTeamPresetResponse> reply;
    auto ask = [&] { Get<CampaignRequestManager>().GetTeamChapterPreset({"0", "1"}, Into(reply)); };
    ask();
    ASSERT_TRUE(RunUntil([&] { return reply != nullptr; }));
    auto& clock = Get<GameClock>();
    EXPECT_EQ(clock.UtcNow(), Get<Clock>().UtcNow());
    EXPECT_EQ(clock.AnsweredAt(), DateTime::ParseHttp("Thu, 24 Dec 2026 20:00:00 GMT"));  // what it tells is as old

    server.Headers = {{"Date", "Thu, 01 Jan 1970 00:10:00 GMT"}};
    server.Body = "<html>";
    ask();
    ASSERT_TRUE(RunUntil([&] { return !Popups.empty(); }));
    EXPECT_EQ(clock.UtcNow(), Get<Clock>().UtcNow());
}

// Whoever can't read the answer doesn't know whether it was a no, and asks the same once more.
TEST_F(RequestTest, AnAnswerThatCannotBeReadWasLost) {
    Stub server;
    Address = server.Address();
    for (auto [status, body] : {std::pair(200, ""), {200, "<html>"}, {200, "null"}, {502, "<html>"}, {504, ""},
             {504, R"({"message":"Time-out"})"}}) {
        SCOPED_TRACE(std::to_string(status) + " " + body);
        Start();
        Popups.clear();
        server.CallIds.clear();
        server.RequestIds.clear();
        server.Status = status;
        server.Body = body;
        std::shared_ptr<HeroLevelUpResponse> reply;
        Get<PlayerRequestManager>().LevelUpHero({}, Into(reply));
        ASSERT_TRUE(RunUntil([&] { return !Popups.empty(); }));
        EXPECT_EQ(Popups.back(), "popup.request_retry");
        server.Status = status == 200 ? 503 : 403;  // neither says anything of the first time
        server.Body = "";
        Popups.clear();
        Ok();
        ASSERT_TRUE(RunUntil([&] { return !Popups.empty() || reply; }));
        ASSERT_EQ(Popups, std::vector<std::string>{"popup.request_retry"});
        EXPECT_FALSE(reply);
        server.Status = 200;
        server.Body = R"({"$type":"Quarn.GameServer.Responses.HeroLevelUpResponse, zvk.gameserver",)"
                      R"("PlayerCurrency":{"Currencies":{"Gold":7}}})";
        Ok();
        ASSERT_TRUE(RunUntil([&] { return reply != nullptr; }));
        EXPECT_EQ(reply->PlayerCurrency->Currencies.at(Shared::CurrencyType::Gold), 7);
        EXPECT_EQ(server.CallIds.size(), 1u);
        EXPECT_EQ(server.RequestIds.size(), 3u);
    }
}

TEST_F(RequestTest, ASuccessWithoutThePlayerIsNone) {
    Stub server;
    Address = server.Address();
    for (auto [player, body, popup] : {std::tuple("somebody", "{}", "popup.playerdata_notfound"),
             {"somebody", R"({"Player":{}})", "popup.playerdata_notfound"},
             {"", "{}", "popup.playerdata_create_failed"}}) {
        server.Body = body;
        Start();
        Popups.clear();
        auto& signals = Get<SignalManager>();
        Callback<> askForHelp;
        signals.Subscribe<ShowChoicePopupSignal>(&signals, [&](const auto& shown) { askForHelp = shown.NoAction; });
        signals.Fire(LoginCheckedSignal(player));
        EXPECT_TRUE(RunUntil([&] { return !Popups.empty() && Popups.back() == popup; })) << popup;
        std::exchange(askForHelp, {})();
        EXPECT_EQ(dynamic_cast<SimulatedDevice&>(Get<Device>()).OpenedUrls.size(), 1u);
        EXPECT_TRUE(askForHelp) << "nothing leads on";
    }
}

TEST_F(RequestTest, WhatIsAskedInTheBackgroundTroublesNobody) {
    // However long a server is in trouble, after that it doesn't take as long again.
    constexpr int requests = 9;
    for (Mood mood : {Mood::Refusing, Mood::Silent}) {
        SCOPED_TRACE(static_cast<int>(mood));
        Start();
        Game.SetMood(mood);
        int before = Game.Requests("GetSpecialOffer");
        std::shared_ptr<GetSpecialOfferResponse> reply;
        Get<StoreRequestManager>().GetSpecialOffer({}, Into(reply));
        ASSERT_TRUE(RunUntil([&] { return Game.Requests("GetSpecialOffer") == before + requests; }, 0.5));
        Game.SetMood(Mood::Fine);
        double since = App->Get<Time>().UnscaledNow;
        ASSERT_TRUE(RunUntil([&] { return reply != nullptr; }, 0.2));
        EXPECT_TRUE(reply->IsSuccess);
        EXPECT_LT(App->Get<Time>().UnscaledNow - since, 62);
        EXPECT_TRUE(Popups.empty());
    }

    // Nor does a no, or a question that follows each load of the player would be asked for ever.
    auto& signals = Get<SignalManager>();
    bool isTold = false;
    signals.Subscribe<RequestFailedSignal>(&signals, [&] { isTold = true; });
    std::shared_ptr<GetLockedHeroResponse> refused;
    Get<PlayerRequestManager>().GetLockedHero({"nobody"}, Into(refused));
    ASSERT_TRUE(RunUntil([&] { return refused != nullptr; }));
    EXPECT_FALSE(refused->IsSuccess || isTold);
}

TEST_F(RequestTest, AQuestionInTheBackgroundKnowsWhatThePlayerHasDoneSince) {
    // Its first answer was lost, or comes later than that to what he does.
    for (Mood mood : {Mood::Cut, Mood::Slow}) {
        SCOPED_TRACE(static_cast<int>(mood));
        auto& requests = Get<PlayerRequestManager>();
        std::shared_ptr<CreatePlayerResponse> created;
        std::shared_ptr<GetLockedHeroResponse> locked;
        std::shared_ptr<LockHeroResponse> done;
        requests.CreatePlayer({"Ki"}, Into(created));
        ASSERT_TRUE(RunUntil([&] { return created != nullptr; }));
        const std::string player = created->Player->PlayerId, hero = created->Player->Heroes.Heroes.at(0)->RosterId;
        int before = Game.Requests("GetLockedHero");
        Game.SetMood(mood, 1);
        requests.GetLockedHero({player}, Into(locked));
        ASSERT_TRUE(RunUntil([&] { return Game.Requests("GetLockedHero") > before; }));
        requests.LockZivi({player, hero}, Into(done));
        ASSERT_TRUE(RunUntil([&] { return done != nullptr; }));
        EXPECT_FALSE(locked);
        ASSERT_TRUE(RunUntil([&] { return locked != nullptr; }));
        EXPECT_EQ(locked->RosterIds, std::vector{hero});
    }
}

TEST_F(RequestTest, AListenerThatFailsKeepsNobodyWaiting) {
    std::shared_ptr<CreatePlayerResponse> created;
    std::shared_ptr<GetLockedHeroResponse> locked;
    auto& signals = Get<SignalManager>();
    signals.Subscribe<ResponseReceivedSignal>(&signals, [] { throw std::runtime_error("not today"); });
    for (const char* request : {"CreatePlayer", "GetLockedHero"}) ExpectErrorLine(std::string(request) + ".Handle");
    Get<PlayerRequestManager>().CreatePlayer({"Ki"}, Into(created));
    ASSERT_TRUE(RunUntil([&] { return created != nullptr; }));
    Get<PlayerRequestManager>().GetLockedHero({created->Player->PlayerId}, Into(locked));
    EXPECT_TRUE(RunUntil([&] { return locked != nullptr; }));
}

TEST_F(RequestTest, WhatIsDoneInTheBackgroundIsDoneAsOftenAsItWasCalled) {
    Stub server;
    server.Status = 500;
    Address = server.Address();
    Start();
    std::shared_ptr<CompleteSegmentResponse> first, second;
    std::shared_ptr<GetLockedHeroResponse> own, others;
    auto& campaign = Get<CampaignRequestManager>();
    campaign.CompleteSegment({"ki", "1", "2"}, Into(first));
    campaign.CompleteSegment({"ki", "1", "2"}, Into(second));
    Get<PlayerRequestManager>().GetLockedHero({"ki"}, Into(own));
    Get<PlayerRequestManager>().GetLockedHero({"somebody"}, Into(others));
    App->Run(20);
    Get<ClientIdentity>().PlayerId = "ki";
    server.Status = 200;
    server.Body = "{}";
    EXPECT_TRUE(RunUntil([&] { return first && second && own; }, 0.05));
    App->Run(60);
    EXPECT_FALSE(others) << "he has left";
    EXPECT_EQ(server.CallIds.size(), 2u);  // questions have none
    EXPECT_TRUE(Popups.empty());
}

TEST_F(RequestTest, WhatSomebodyWaitsForGoesFirst) {
    Game.SetMood(Mood::Silent);
    std::shared_ptr<GetEventStoreResponse> unseen;
    for (const char* store : {"a", "b", "c", "d", "e"})
        Get<EventRequestManager>().GetStoreEvent({"ki", store}, Into(unseen));
    App->Run(0.1);
    std::shared_ptr<GetMailResponse> mails;
    Get<MailRequestManager>().Get({"ki"}, Into(mails));
    double since = App->Get<Time>().UnscaledNow;
    ASSERT_TRUE(RunUntil([&] { return !Popups.empty(); }, 0.05));
    EXPECT_LT(App->Get<Time>().UnscaledNow - since, 11);
}

TEST_F(RequestTest, WhoAsksAgainJoinsTheCallThatWaitsForAnotherTry) {
    auto& offers = Get<StoreRequestManager>().GetSpecialOffer;
    int before = Game.Requests("GetSpecialOffer");
    std::shared_ptr<GetSpecialOfferResponse> first, second;
    Game.SetMood(Mood::Refusing);
    offers({}, Into(first));
    ASSERT_TRUE(RunUntil([&] { return !offers.IsRequesting(); }));
    Game.SetMood(Mood::Fine);
    offers({}, Into(second));
    ASSERT_TRUE(RunUntil([&] { return second != nullptr; }));
    EXPECT_EQ(first, second);
    App->Run(5);
    EXPECT_EQ(Game.Requests("GetSpecialOffer"), before + 2);
}

TEST_F(RequestTest, ATableIsDownloadedOnlyWhenTheServerHasANewerOne) {
    DataFolder = testing::TempDir() + "tables";
    std::filesystem::remove_all(DataFolder);
    auto load = [this] {
        Start();
        auto& signals = Get<SignalManager>();
        signals.Fire(GameValidationDoneSignal());
        EXPECT_TRUE(RunUntil([&] { return signals.IsInHistory<MasterDataVersionCheckedSignal>(); }));
        std::shared_ptr<GetCostResponse> costs;
        int before = Game.Requests("GetCost");
        Get<CostRequestManager>().GetCost(Into(costs));
        bool isAnsweredInside = costs != nullptr;
        EXPECT_TRUE(RunUntil([&] { return costs != nullptr; }));
        EXPECT_EQ(Game.Requests("GetCost"), isAnsweredInside ? before : before + 1);
        signals.Fire(AllLoadDoneSignal());
        return std::pair(isAnsweredInside, WriteJson(costs->Costs));
    };
    auto [wasThere, costs] = load();
    EXPECT_FALSE(wasThere);
    EXPECT_GT(costs.size(), 2u);
    EXPECT_EQ(load(), std::pair(true, costs));

    // Copies that are old, of another client, empty, or can't be read whole, are no copies.
    for (auto [key, value] : {std::pair("mdv_game_cost", "old"), {"mdvclient", "older"},
             {"md_game_cost", R"([{"Level":"high"}])"}, {"md_game_cost", "[]"}}) {
        Get<Settings>().SetText(key, value);
        EXPECT_EQ(load(), std::pair(false, costs)) << key;
    }
}

TEST(ServerUrls, ListEveryEndpoint) {
    auto urls = Content({SOURCE_DIR "/assets"}).Load<ServerUrlPreset>("presets/server");
    std::regex line(R"re(\{\s*"(\w+)",\s*(GET|ASK|POST|"))re");
    std::set<std::string> named;
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/src/data/requests")) {
        if (file.path().extension() != ".h") continue;
        std::stringstream text;
        text << std::regex_replace(std::string(std::istreambuf_iterator<char>(std::ifstream(file.path()).rdbuf()), {}),
            std::regex("//.*"), "");
        std::string code = text.str();
        for (std::sregex_iterator at(code.begin(), code.end(), line), end; at != end; ++at) {
            named.insert((*at)[1].str());
            EXPECT_TRUE(urls->APIList.Contains((*at)[1].str())) << (*at)[1];
        }
    }
    EXPECT_EQ(named.size(), urls->APIList.size());
}

}  // namespace

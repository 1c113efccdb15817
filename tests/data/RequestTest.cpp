#include "../ErrorLines.h"
#include "data/Records.h"
#include "data/records/UrlPresets.h"
#include "data/requests/ClientIdentity.h"
#include "data/requests/HttpRequestWorker.h"
#include "data/requests/RequestRetryManager.h"
#include "data/requests/SystemRequests.h"
#include "engine/Application.h"
#include "engine/SdlGraphics.h"
#include "engine/Settings.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "server/GameServer.h"
#include "server/Tables.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

using namespace ZVK;
using Server::Mood;

namespace {

struct PlayerRequests : Service {
    Endpoint<CreatePlayerMessage, CreatePlayerResponse> Create{"CreatePlayerRequest", "CreatePlayer"};
    Endpoint<GetPlayerMessage, GetPlayerResponse> Get{"GetPlayerRequest", "GetPlayer"};
};

struct RequestTest : testing::Test {
    Server::GameServer Game{{.Content = SOURCE_DIR "/assets/server"}};
    std::string DataFolder;
    std::unique_ptr<Application> App = MakeApp();
    std::vector<std::string> Popups;
    Callback<> Ok;

    std::unique_ptr<Application> MakeApp() {
        AddRecords();
        auto urls = std::make_shared<ServerUrlPreset>();
        urls->RootUrl = urls->ServerStatusUrl = "http://127.0.0.1:" + std::to_string(Game.Port()) + "/api/";
        for (const char* name : {"CreatePlayer", "GetPlayer", "GetCost", "GetMasterDataVersions", "HealthCheck"})
            urls->APIList[name] = name;
        auto app = std::make_unique<Application>(Application::Setup{.Device = std::make_shared<SdlGraphics>(72, 128),
                                                                    .DataFolder = DataFolder,
                                                                    .Install = [urls](Container& c) {
                                                                        c.Bind<SignalManager>();
                                                                        c.Bind<ClientIdentity>();
                                                                        c.Bind<HttpRequestWorker>();
                                                                        c.Bind<RequestRetryManager>();
                                                                        c.Bind<MasterDataStorageManager>();
                                                                        c.Bind<CostRequestManager>().Eager();
                                                                        c.Bind<SystemRequestManager>();
                                                                        c.Bind<PlayerRequests>();
                                                                        c.BindInstance<const ServerUrlPreset>(urls);
                                                                        c.BindInstance<const ExternalUrlPreset>(
                                                                            std::make_shared<ExternalUrlPreset>());
                                                                    }});
        app->Get<ClientIdentity>().SaltedClientVersion =
            Server::Tables(SOURCE_DIR "/assets/server").Settings.SaltedClientVersion();
        app->Get<SignalManager>().Subscribe<ShowPopupSignal>(&app->Get<PlayerRequests>(),
                                                             [this](const ShowPopupSignal& s) {
                                                                 Popups.push_back(s.StringGroupPath);
                                                                 Ok = s.OkAction;
                                                             });
        return app;
    }
    // Real replies take real time; time-outs follow the frames.
    bool RunUntil(const std::function<bool()>& condition, double step = 0.001) {
        for (int i = 0; i < 4000 && !condition(); ++i) {
            App->Frame(step);
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
        return condition();
    }
    template <class Reply>
    Callback<std::shared_ptr<Reply>> Into(std::shared_ptr<Reply>& reply) {
        return {&App->Get<PlayerRequests>(), [&reply](std::shared_ptr<Reply> answer) { reply = answer; }};
    }
};

TEST_F(RequestTest, AnswersTheCallerOnceAndDropsASecondCallMeanwhile) {
    auto& requests = App->Get<PlayerRequests>();
    std::shared_ptr<CreatePlayerResponse> created, dropped;
    requests.Create.Send({"Ki"}, Into(created));
    requests.Create.Send({"Nobody"}, Into(dropped));
    ASSERT_TRUE(RunUntil([&] { return created != nullptr; }));
    EXPECT_TRUE(created->IsSuccess);
    EXPECT_EQ(created->Player->PlayerInfo.Name, "Ki");
    EXPECT_EQ(Game.Requests("CreatePlayer"), 1);

    int failures = 0;
    App->Get<SignalManager>().Subscribe<RequestFailedSignal>(&requests, [&failures] { ++failures; });
    std::shared_ptr<GetPlayerResponse> refused;
    requests.Get.Send({"stranger"}, Into(refused));
    ASSERT_TRUE(RunUntil([&] { return refused != nullptr; }));
    EXPECT_FALSE(refused->IsSuccess);
    EXPECT_EQ(refused->ErrorCode, 10101);
    EXPECT_EQ(failures, 1);
}

TEST_F(RequestTest, ATimeOutIsOfferedAgainUntilItSucceedsAndNothingHappensTwice) {
    Game.SetMood(Mood::Silent);
    std::shared_ptr<CreatePlayerResponse> created;
    App->Get<PlayerRequests>().Create.Send({"Ki"}, Into(created));
    for (size_t popups = 1; popups <= 3; ++popups) {
        ASSERT_TRUE(RunUntil([&] { return Popups.size() == popups; }, 0.2)) << popups;
        EXPECT_EQ(Popups.back(), popups < 3 ? "popup.request_retry" : "popup.request_retry_max_failed");
        if (popups == 3) Game.SetMood(Mood::Fine);
        Ok();
    }
    ASSERT_TRUE(RunUntil([&] { return created != nullptr; }));
    EXPECT_TRUE(created->IsSuccess);
}

TEST_F(RequestTest, ATableIsDownloadedOnlyWhenTheServerHasANewerOne) {
    DataFolder = testing::TempDir() + "tables";
    std::filesystem::remove_all(DataFolder);
    App = MakeApp();
    auto load = [this] {
        App->Get<SignalManager>().Fire(GameValidationDoneSignal());
        EXPECT_TRUE(RunUntil([&] { return App->Get<SignalManager>().IsInHistory<MasterDataVersionCheckedSignal>(); }));
        std::shared_ptr<GetCostResponse> costs;
        App->Get<CostRequestManager>().GetCost(Into(costs));
        RunUntil([&] { return costs != nullptr; });
        App->Get<SignalManager>().Fire(AllLoadDoneSignal());
        return costs;
    };
    auto first = load();
    ASSERT_TRUE(first && first->IsSuccess && !first->Costs.empty());
    EXPECT_EQ(Game.Requests("GetCost"), 1);

    App.reset();
    App = MakeApp();
    auto second = load();
    ASSERT_TRUE(second && second->IsSuccess);
    EXPECT_EQ(WriteJson(second->Costs), WriteJson(first->Costs));
    EXPECT_EQ(Game.Requests("GetCost"), 1);

    // A copy that can't be read whole is no copy.
    App->Get<Settings>().SetText("md_game_cost", "[{\"Level\":\"high\"}]");
    App.reset();
    App = MakeApp();
    ASSERT_TRUE(load());
    EXPECT_EQ(Game.Requests("GetCost"), 2);
}

}  // namespace

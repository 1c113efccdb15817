#include "World.h"
#include "data/requests/CampaignRequests.h"
#include "data/requests/PlayerRequests.h"
#include "data/requests/SystemRequests.h"
#include "engine/Json.h"
#include "engine/Settings.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"

#include <filesystem>
#include <fstream>
#include <regex>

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
    EXPECT_EQ(Popups, std::vector<std::string>{"popup.request_retry"});
    EXPECT_FALSE(reply);

    Game.SetMood(Mood::Fine);
    Ok();
    ASSERT_TRUE(RunUntil([&] { return reply != nullptr; }));
    EXPECT_TRUE(reply->IsSuccess);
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

    // Copies that are old, or can't be read whole, are no copies.
    for (auto [key, value] : {std::pair("mdv_game_cost", "old"), {"md_game_cost", R"([{"Level":"high"}])"}}) {
        Get<Settings>().SetText(key, value);
        EXPECT_EQ(load(), std::pair(false, costs)) << key;
    }
}

TEST(ServerUrls, ListEveryEndpoint) {
    auto urls = Content({SOURCE_DIR "/assets"}).Load<ServerUrlPreset>("presets/server");
    std::regex line(R"re(\{\s*"(\w+)",\s*(GET|POST|"))re");
    size_t count = 0;
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/src/data/requests")) {
        if (file.path().extension() != ".h") continue;
        std::stringstream text;
        text << std::regex_replace(std::string(std::istreambuf_iterator<char>(std::ifstream(file.path()).rdbuf()), {}),
                                   std::regex("//.*"), "");
        std::string code = text.str();
        for (std::sregex_iterator at(code.begin(), code.end(), line), end; at != end; ++at, ++count)
            EXPECT_TRUE(urls->APIList.Contains((*at)[1].str())) << (*at)[1];
    }
    EXPECT_EQ(count, urls->APIList.size());
}

}  // namespace

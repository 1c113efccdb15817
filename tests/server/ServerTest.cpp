#include "../ErrorLines.h"
#include "data/records/CampaignMessages.h"
#include "data/records/PlayerMessages.h"
#include "engine/Digest.h"
#include "engine/Json.h"
#include "server/GameServer.h"
#include "server/Tables.h"

#include <gtest/gtest.h>
#include <httplib.h>

using namespace Engine;
using namespace ZVK::HttpRequest;
namespace Shared = ZVK::Shared;

namespace {

struct ServerTest : testing::Test {
    DateTime Now = *DateTime::Parse("2026-05-01T12:00:00Z");
    Server::GameServer Game{{.Content = SOURCE_DIR "/assets/server", .Now = [this] { return Now; }}};
    httplib::Client Http{"127.0.0.1", Game.Port()};
    std::string Version = Server::Tables(SOURCE_DIR "/assets/server").Settings.SaltedClientVersion();

    httplib::Result Post(const std::string& endpoint, const std::string& body, std::string token = "") {
        if (token.empty()) token = ToHex(Sha256(body));
        return Http.Post("/api/" + endpoint,
                         {{"X-Quarn-Token", token}, {"X-Client-Version", Version}, {"X-DeviceId", "me"}}, body,
                         "application/json");
    }
    template <class Response, class Message>
    std::shared_ptr<Response> Ask(const std::string& endpoint, const Message& message) {
        auto reply = Post(endpoint, WriteJson(message));
        return reply && reply->status == 200 ? ReadJson<Response>(reply->body) : nullptr;
    }
    std::string NewPlayer() {
        return Ask<CreatePlayerResponse>("CreatePlayer", CreatePlayerMessage{"Ki"})->Player->PlayerId;
    }
    int32_t GoldOf(const std::string& id) {
        auto player = Ask<GetPlayerResponse>("GetPlayer", GetPlayerMessage{id})->Player;
        return player->Currency.Currencies[Shared::CurrencyType::Gold];
    }
};

TEST_F(ServerTest, AWonBattlePaysOnceAndOpensTheNextSegment) {
    std::string id = NewPlayer();
    int32_t before = GoldOf(id);
    CampaignBattleResultMessage win{.PlayerId = id, .IsWin = true};
    auto reply = Ask<CampaignBattleResultResponse>("CampaignBattleResult", win);
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->PlayerCampaign->CurrentSegment, "2");
    int32_t gold = reply->PlayerCurrency->Currencies[Shared::CurrencyType::Gold];
    EXPECT_GT(gold, before);
    EXPECT_EQ(GoldOf(id), gold);

    // The reply is lost on its way; asking again brings the same one, and no second reward.
    Game.SetMood(Server::Mood::Cut, 1);
    EXPECT_FALSE(Ask<CampaignBattleResultResponse>("CampaignBattleResult", win));
    reply = Ask<CampaignBattleResultResponse>("CampaignBattleResult", win);
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->PlayerCampaign->CurrentSegment, "3");
    EXPECT_EQ(GoldOf(id), reply->PlayerCurrency->Currencies[Shared::CurrencyType::Gold]);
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

}  // namespace

#include "Fixture.h"
#include "records/Attachments.h"
#include "records/CampaignMessages.h"
#include "records/EventMessages.h"

namespace {

TEST_F(ServerTest, ACodeBringsItsMailOnce) {
    std::string id = NewPlayer();
    EXPECT_EQ(Refused("RedeemCodeClaim", ClaimRedeemCodeMessage{id, "sevenlanterns"}), 10921);
    EXPECT_EQ(Refused("RedeemCodeClaim", ClaimRedeemCodeMessage{id, " six Lanterns"}), 0);
    EXPECT_EQ(Refused("RedeemCodeClaim", ClaimRedeemCodeMessage{id, "SIXLANTERNS"}), 10922);
    EXPECT_TRUE(Ask<BaseResponse>("CollectMail", CollectMailMessage{id, "code-six-lanterns"}));
    EXPECT_EQ(Held(id, "FRM0020"), 1);
}

TEST_F(ServerTest, ClientsLoadHowFarTheNextLevelIs) {
    std::string id = NewPlayer();
    auto progress = [&] {
        auto reply = Ask<GetPlayerResponse>("GetPlayer", GetPlayerMessage{id});
        return reply->Get<PlayerExpUpdateAttachment>() ? reply->Get<PlayerExpUpdateAttachment>()->ExpPercentage : -1;
    };
    EXPECT_EQ(progress(), 0);
    for (int i = 0; i < 2; ++i) {
        auto won =
            Ask<BaseResponse>("CampaignBattleResult", CampaignBattleResultMessage{.PlayerId = id, .IsWin = true});
        ASSERT_TRUE(won);
        auto told = won->Get<PlayerExpUpdateAttachment>();
        ASSERT_TRUE(told);
        EXPECT_EQ(progress(), told->ExpPercentage);
    }
    EXPECT_GT(progress(), 0);
}

TEST_F(ServerTest, WhoHasNoNameYetGetsOne) {
    auto named = [&](const char* name) {
        return Ask<CreatePlayerResponse>("CreatePlayer", CreatePlayerMessage{name})->Player->PlayerInfo.Name;
    };
    Dice = 0.5;
    EXPECT_EQ(named("Player Name"), "Lantern 5500");
    EXPECT_EQ(named("Ki"), "Ki");
    EXPECT_EQ(Refused("ChangePlayerName", ChangePlayerNameMessage{NewPlayer(), "  "}), 10104);
    EXPECT_EQ(Refused("ChangePlayerName", ChangePlayerNameMessage{NewPlayer(), "Lénternkeepe"}), 0);
    EXPECT_EQ(Refused("ChangePlayerName", ChangePlayerNameMessage{NewPlayer(), "Lanternkeeper"}), 10106);
}

TEST_F(ServerTest, AShowcaseHoldsEachHeroOnce) {
    std::string id = NewPlayer();
    std::string hero = Ask<GetPlayerResponse>("GetPlayer", GetPlayerMessage{id})->Player->Heroes.Heroes[0]->RosterId;
    EXPECT_EQ(Refused("ChangePlayerPrimeZivi", ChangePlayerPrimeZiviMessage{id, {hero}}), 0);
    EXPECT_EQ(Refused("ChangePlayerPrimeZivi", ChangePlayerPrimeZiviMessage{id, {hero, hero}}), 10107);
}

TEST_F(ServerTest, AsksForAnOpinionUntilItHasOne) {
    std::string id = NewPlayer();
    auto isAsked = [&] {
        return Ask<GetPlayerRatingResponse>("PlayerRatingStatus", GetPlayerRatingStatus{id})->PlayerRating->Show;
    };
    EXPECT_FALSE(isAsked()) << "on the first day";
    Now = Now + Engine::TimeSpan::FromDays(2);
    EXPECT_TRUE(isAsked());
    EXPECT_TRUE(Ask<BaseResponse>("PlayerRatingLater", PlayerRequestRatingLater{id}));
    EXPECT_FALSE(isAsked());
    Now = Now + Engine::TimeSpan::FromDays(7);
    EXPECT_TRUE(isAsked());
    EXPECT_EQ(Refused("PlayerRatingSubmit", PlayerSubmitRatingRequest{id, 6}), 10931);
    EXPECT_TRUE(Ask<BaseResponse>("PlayerRatingSubmit", PlayerSubmitRatingRequest{id, 4}));
    EXPECT_FALSE(isAsked());
}

}  // namespace

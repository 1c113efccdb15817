#include "Fixture.h"
#include "data/records/EventMessages.h"

namespace {

TEST_F(ServerTest, ACodeBringsItsMailOnce) {
    std::string id = NewPlayer();
    EXPECT_EQ(Refused("RedeemCodeClaim", ClaimRedeemCodeMessage{id, "sixlanterns"}), 10921);
    EXPECT_EQ(Refused("RedeemCodeClaim", ClaimRedeemCodeMessage{id, "SIXLANTERNS"}), 0);
    EXPECT_EQ(Refused("RedeemCodeClaim", ClaimRedeemCodeMessage{id, "SIXLANTERNS"}), 10922);
    EXPECT_TRUE(Ask<BaseResponse>("CollectMail", CollectMailMessage{id, "code-six-lanterns"}));
    EXPECT_EQ(Held(id, "FRM0020"), 1);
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

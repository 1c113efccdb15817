#include "Fixture.h"
#include "records/Attachments.h"
#include "records/CampaignMessages.h"
#include "records/EventMessages.h"
#include "records/ModeMessages.h"

namespace {

TEST_F(ServerTest, ACodeBringsItsMailOnce) {
    std::string id = NewPlayer();
    EXPECT_EQ(Refused("RedeemCodeClaim", ClaimRedeemCodeMessage{id, "sevenlanterns"}), 10921);
    EXPECT_EQ(Refused("RedeemCodeClaim", ClaimRedeemCodeMessage{id, " six Lanterns"}), 0);
    EXPECT_EQ(Refused("RedeemCodeClaim", ClaimRedeemCodeMessage{id, "SIXLANTERNS"}), 10922);
    EXPECT_TRUE(Ask<BaseResponse>("ConfirmMail", ConfirmMailMessage{id, "code-six-lanterns"}));  // read, and left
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

struct PrologueTest : ServerTest {
    PrologueTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              tables.NewPlayer.HasReset = false;
          }) {}
};

TEST_F(PrologueTest, WhoBeginsAnewHearsNothingOfTheOldPlayer) {
    std::string id = NewPlayer();
    EXPECT_TRUE(Ask<BaseResponse>("CampaignBattleResult", CampaignBattleResultMessage{.PlayerId = id, .IsWin = true}));
    auto reply = Ask<ResetAccountResponse>("ResetAccount", ResetAccountMessage{id});
    ASSERT_TRUE(reply && reply->NewPlayer && reply->Get<PlayerExpUpdateAttachment>());
    EXPECT_TRUE(reply->NewPlayer->HasReset);  // clients offer it once
    EXPECT_EQ(reply->Get<PlayerExpUpdateAttachment>()->Exp, 0);
    EXPECT_TRUE(Player(reply->NewPlayerId)->HasReset);
    EXPECT_EQ(Refused("AcceptDailyReward", AcceptDailyRewardMessage{id}), 10112);
    // A client that didn't get the answer still asks for the old one.
    EXPECT_EQ(Player(id)->PlayerId, reply->NewPlayerId);
}

TEST_F(ServerTest, AnAccountLeadsToWhoBeganAnew) {
    std::string id = NewPlayer();
    EXPECT_EQ(Refused("BindAccount", BindAccountMessage{id, "ki"}), 0);
    std::string anew = Ask<ResetAccountResponse>("ResetAccount", ResetAccountMessage{id})->NewPlayerId;
    auto load = [&] { return Ask<LoadAccountResponse>("LoadAccount", LoadAccountMessage{"ki"})->PlayerId; };
    EXPECT_EQ(load(), anew);
    EXPECT_EQ(Refused("UnbindAccount", UnbindAccountMessage{anew}), 0);
    EXPECT_EQ(load(), "");
    EXPECT_TRUE(Player(anew)->Account.Accounts.empty());
}

TEST_F(ServerTest, WhoHasNoNameYetGetsOne) {
    auto named = [&](const char* name) {
        return Ask<CreatePlayerResponse>("CreatePlayer", CreatePlayerMessage{name})->Player->PlayerInfo.Name;
    };
    Dice = 0.5;
    EXPECT_EQ(named("Player Name"), "Lumen 5500");
    EXPECT_EQ(named("Ki"), "Ki");
    EXPECT_EQ(Refused("CreatePlayer", CreatePlayerMessage{" "}), 10104);
    EXPECT_EQ(Refused("CreatePlayer", CreatePlayerMessage{"Lanternkeeper"}), 10106);
    EXPECT_EQ(Refused("ChangePlayerName", ChangePlayerNameMessage{NewPlayer(), "  "}), 10104);
    EXPECT_EQ(Refused("ChangePlayerName", ChangePlayerNameMessage{NewPlayer(), "Lénternkeepe"}), 0);
    EXPECT_EQ(Refused("ChangePlayerName", ChangePlayerNameMessage{NewPlayer(), "Lanternkeeper"}), 10106);
}

TEST_F(ServerTest, NobodyShowsAFaceThatHeHasNot) {
    std::string id = NewPlayer();
    struct Case {
        const char *Face, *Frame;
        int Refusal;
    };
    for (const Case& c : {Case{"AVT0010", "FRM0010", 0}, {"Nyra", "FRM0010", 10108}, {"SKN0691", "FRM0010", 10108},
             {"AVT0010", "FRM0030", 10108}, {"FRM0010", "FRM0010", 10108}, {"AVT0010", "AVT0010", 10108}})
        EXPECT_EQ(Refused("ChangeAvatar", ChangeAvatarMessage{id, c.Face, c.Frame}), c.Refusal) << c.Face << c.Frame;
}

template <class... Kinds>
bool IsOneOf(const Shared::ItemDataModel& item) {
    return (dynamic_cast<const Kinds*>(&item) || ...);
}

// A player who has everything; one of the skins is worn.
struct FaceTest : ServerTest {
    FaceTest()
        : ServerTest([](Server::Tables& tables) {
              Shared::PlayerDataModel& player = tables.NewPlayer;
              player.Heroes.Heroes.clear();
              for (const auto& [heroId, face] : tables.HeroFaces)
                  player.Heroes.Heroes.emplace_back(std::make_shared<Shared::HeroRosterData>())->HeroId = heroId;
              for (const auto& item : tables.Items)
                  if (IsOneOf<Shared::ItemSkin, Shared::AvatarDataModel, Shared::FrameDataModel>(*item))
                      player.Inventory.Items[item->ItemId] = 1;
              player.Inventory.Items.Remove("SKN0691");
              player.Heroes.Heroes[0]->Skin = "SKN0691";
          }) {}
};

TEST_F(FaceTest, EveryFaceCanBeShown) {
    std::string id = NewPlayer();
    Server::Tables tables(SOURCE_DIR "/assets/server");
    auto show = [&](const std::string& face, const std::string& frame) {
        EXPECT_EQ(Refused("ChangeAvatar", ChangeAvatarMessage{id, face, frame}), 0) << face << " " << frame;
    };
    for (const auto& [heroId, face] : tables.HeroFaces) show(face, "FRM0010");
    for (const auto& item : tables.Items) {
        if (IsOneOf<Shared::ItemSkin, Shared::AvatarDataModel>(*item)) show(item->ItemId, "FRM0010");
        if (IsOneOf<Shared::FrameDataModel>(*item)) show("AVT0010", item->ItemId);
    }
}

TEST_F(FaceTest, WhatAPlayerShowsOfHimselfStays) {
    std::string id = NewPlayer(), hero = Player(id)->Heroes.Heroes[0]->RosterId;
    EXPECT_EQ(Refused("ChangeAvatar", ChangeAvatarMessage{id, "SKN0691", "FRM0030"}), 0);
    EXPECT_EQ(Refused("ChangePlayerBio", ChangePlayerBioMessage{id, "Up late"}), 0);
    EXPECT_EQ(Refused("ChangePlayerPrimeZivi", ChangePlayerPrimeZiviMessage{id, {hero}}), 0);
    auto shown = Player(id)->PlayerInfo;
    EXPECT_EQ(shown.AvatarId + shown.AvatarFrameId + shown.Bio, "SKN0691FRM0030Up late");
    EXPECT_EQ(shown.PrimeZivi, std::vector{hero});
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
    EXPECT_TRUE(Ask<BaseResponse>("CampaignBattleResult", CampaignBattleResultMessage{.PlayerId = id}));
    EXPECT_FALSE(isAsked()) << "after a defeat";
    Now = Now + Engine::TimeSpan::FromMinutes(10);
    EXPECT_TRUE(Ask<BaseResponse>("TowerBattle", TowerBattleMessage{.PlayerId = id, .Floor = 1}));
    EXPECT_FALSE(isAsked()) << "after one in the tower";
    EXPECT_TRUE(Ask<BaseResponse>("PlayerRatingLater", PlayerRequestRatingLater{id}));
    EXPECT_FALSE(isAsked());
    Now = Now + Engine::TimeSpan::FromDays(7);
    EXPECT_TRUE(isAsked());
    DateTime right = std::exchange(Now, Now + Engine::TimeSpan::FromDays(400));
    EXPECT_TRUE(Ask<BaseResponse>("PlayerRatingLater", PlayerRequestRatingLater{id}));
    for (int day : {0, 1, 7}) {
        Now = right + Engine::TimeSpan::FromDays(day);
        EXPECT_EQ(isAsked(), day == 7) << "put off by a clock that was ahead, " << day;
    }
    EXPECT_EQ(Refused("PlayerRatingSubmit", PlayerSubmitRatingRequest{id, 6}), 10931);
    EXPECT_TRUE(Ask<BaseResponse>("PlayerRatingSubmit", PlayerSubmitRatingRequest{id, 4}));
    EXPECT_FALSE(isAsked());
}

}  // namespace

#include "Fixture.h"
#include "foundation/RecordRules.h"
#include "records/EventMessages.h"
#include "records/HeroMessages.h"
#include "records/ModeMessages.h"
#include "records/StoreMessages.h"

#include <set>

using namespace Shared;

namespace {

// The club through the weeks. Duels are against nobody, and so never won.
struct FightClubTest : ServerTest {
    FightClubTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              for (int i = 0; const char* known : {"012", "013"}) tables.NewPlayer.Heroes.Heroes[i++]->HeroId = known;
              tables.NewPlayer.Currency.Currencies[CurrencyType::Premium] = 1000;
              tables.NewPlayer.Currency.Currencies[CurrencyType::Gold] = 4000;
          }) {}

    std::string Id = NewPlayer();
    std::vector<std::string> Party = [this] {
        std::vector<std::string> ids(6);
        auto player = Player(Id);
        for (size_t i = 0; const auto& hero : player->Heroes.Heroes)
            if (i < 6) ids[i++] = hero->RosterId;
        return ids;
    }();

    std::shared_ptr<GetActiveSeasonsResponse> Seasons() {
        return Ask<GetActiveSeasonsResponse>("FightClubGet", GetActiveSeasonMessage());
    }
    std::string Season() { return Seasons()->ActiveSeasons.front()->SeasonId; }
    template <class Reply, class Message>
    std::shared_ptr<Reply> AskClub(const char* endpoint, const std::string& opponent = "") {
        Message body;
        body.PlayerId = Id;
        body.SeasonId = Season();
        if constexpr (requires { body.OpponentId; }) body.OpponentId = opponent;
        if constexpr (requires { body.Formations; }) body.Formations = Party;
        return Ask<Reply>(endpoint, body);
    }
    std::shared_ptr<PlayerFightClubDataModel> Record() {
        return AskClub<GetPlayerFightClubResponse, GetPlayerFightClubMessage>("FightClubPlayerGet")->PlayerFightClub;
    }
    std::shared_ptr<FightClubSeasonJoinSuccess> Join() {
        return AskClub<FightClubSeasonJoinSuccess, JoinFightClubMessage>("FightClubJoin");
    }
    std::vector<std::string> Mails() {
        std::vector<std::string> titles;
        auto inbox = Ask<GetMailResponse>("GetMail", GetMailMessage{Id});
        for (const auto& mail : inbox->PlayerMail->Mails)
            if (mail->MailId.starts_with("club") && !mail->Reward.Rewards.empty()) titles.push_back(mail->Title);
        return titles;
    }
    std::string Opponent;  // of the last duel
    // Sets out, and never tells the end.
    bool BeginDuel() {
        auto list = AskClub<MatchMakingResponse, MatchMakingMessage>("FightClubMatchMaking");
        if (!list) return false;
        for (const auto& item : list->PlayerFightClub->Items)
            if (auto found = std::dynamic_pointer_cast<PlayerMatchingOpponents>(item))
                Opponent = found->Opponents.front()->PlayerId;
        return AskClub<FightClubChallengeResponse, FightClubChallengeMessage>("FightClubChallenge", Opponent) &&
               AskClub<GetPlayerFightClubResponse, ConfirmBattleFormation>("FightClubConfirmBattleFormation");
    }
};

}  // namespace

TEST_F(FightClubTest, TokensAndRewardsComeWithTime) {
    EXPECT_EQ(Record(), nullptr);
    EXPECT_EQ(Seasons()->ActiveSeasons.front()->Status, SeasonStatus::Ongoing);
    auto joined = Join();
    EXPECT_EQ(joined->StartingToken, 5);
    EXPECT_EQ(Join()->StartingToken, 5);  // on another device
    EXPECT_FALSE(joined->Returning);
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(BeginDuel()) << i;
    EXPECT_FALSE(BeginDuel());
    EXPECT_EQ(Held(Id, "ART"), 0);
    EXPECT_TRUE(Mails().empty());

    // Refills get dearer.
    std::vector<int> gems{Held(Id, CurrencyType::Premium)};
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE((AskClub<FightClubRefillResponse, RefillCostMessage>("RefillCost")));
        gems.push_back(Held(Id, CurrencyType::Premium));
    }
    EXPECT_GT(gems[0], gems[1]);
    EXPECT_GT(gems[1] - gems[2], gems[0] - gems[1]);
    EXPECT_EQ(Held(Id, "ART"), 10);

    Now = Now + TimeSpan::FromDays(2);
    EXPECT_EQ(Record()->NumberRefresh, 0) << "they are as cheap as ever";
    Record();  // as often as he likes
    EXPECT_EQ(Mails(), std::vector<std::string>{"Your share of the gate"});
    EXPECT_EQ(Held(Id, "ART"), 15);  // the day's, and those that he has bought

    std::string arena = Seasons()->ActiveSeasons.front()->ArenaId;
    // The season's rewards wait in the inbox, also for who doesn't come to the club.
    Now = Now + TimeSpan::FromDays(14);
    EXPECT_EQ(Mails().size(), 2u);
    EXPECT_EQ(Record(), nullptr);
    EXPECT_NE(Seasons()->ActiveSeasons.front()->ArenaId, arena);
    EXPECT_EQ(Record(), nullptr);
    EXPECT_EQ(Mails().size(), 2u);
}

TEST_F(FightClubTest, TheDayAlsoChangesForWhoIsThere) {
    Join();
    std::vector<int> gems;
    for (int day = 0; day < 2; ++day) {
        for (int i = 0; i < 5; ++i) EXPECT_TRUE(BeginDuel()) << i;
        Now = Now + TimeSpan::FromDays(day);
        gems.push_back(Held(Id, CurrencyType::Premium));
        EXPECT_TRUE((AskClub<FightClubRefillResponse, RefillCostMessage>("RefillCost")));
    }
    EXPECT_EQ(gems[1] - Held(Id, CurrencyType::Premium), gems[0] - gems[1]);
    EXPECT_EQ(Held(Id, "ART"), 10);  // the day's, and those that he has bought
}

TEST_F(FightClubTest, TokensFromTheStoreComeOnTopOfTheDays) {
    Join();
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(BeginDuel()) << i;
    for (int day = 1; day <= 2; ++day) {  // he only comes on the second one
        Now = Now + TimeSpan::FromDays(1);
        auto store = Ask<GetStoreResponse>("GetStore", GetStoreMessage{Id})->Store;
        for (const auto& offer : store->Items)
            if (auto item = std::dynamic_pointer_cast<GameItemStoreItem>(offer); item && item->ItemId == "ART")
                EXPECT_TRUE(Ask<BuyStoreResponse>("BuyStore", BuyStoreMessage{Id, offer->StoreItemId}));
        EXPECT_EQ(Held(Id, "ART"), 2 + 2 * day);
    }
    Record();
    EXPECT_EQ(Held(Id, "ART"), 9);
    Now = Now + TimeSpan::FromDays(4 * 15);  // in the same arena again
    EXPECT_EQ(Join()->StartingToken, 9);
    EXPECT_EQ(Mails().back(), "The season is over");  // what it was worth isn't lost with it
}

TEST_F(FightClubTest, ADuelCutShortIsLost) {
    Now = Now + TimeSpan::FromDays(2);
    Join();
    EXPECT_TRUE(BeginDuel());
    auto history = [this] {
        return AskClub<FightClubHistoryResponse, FightClubHistoryMessage>("FightClubPlayerHistory")->History;
    };
    EXPECT_TRUE(history().empty());
    Device = "another";  // which may look in meanwhile, and lose an earlier duel with the same opponent
    Record();
    Join();
    EXPECT_FALSE(
        (AskClub<FightClubBattleResultResponse, FightClubBattleResultMessage>("FightClubBattleResult", Opponent)));
    EXPECT_TRUE(history().empty());
    Device = "me";
    Record();
    ASSERT_EQ(history().size(), 1u);
    EXPECT_FALSE(history().front()->Won);
    EXPECT_FALSE(Ask<GetPlayerRatingResponse>("PlayerRatingStatus", GetPlayerRatingStatus{Id})->PlayerRating->Show);
    Device.clear();  // as an older server has kept it
    EXPECT_TRUE(BeginDuel());
    Device = "me";
    Record();
    EXPECT_EQ(history().size(), 2u);
    EXPECT_EQ(Record()->LadderPoint, 0);

    // A party that the arena doesn't know is refused whole.
    Party[0] = "whose?";
    EXPECT_EQ(Join(), nullptr);
    EXPECT_FALSE(BeginDuel());
}

// Others can be looked for once a minute.
TEST_F(FightClubTest, OpponentsDontWaitForAClockThatWasAhead) {
    Now = Now + TimeSpan::FromHours(7);
    Join();
    EXPECT_TRUE((AskClub<MatchMakingResponse, MatchMakingMessage>("FightClubMatchMaking")));
    Now = Now - TimeSpan::FromHours(7);
    Record();
    Now = Now + TimeSpan::FromMinutes(10);
    auto record = Record();
    auto list = ZVK::GetInfo<PlayerMatchingOpponents>(record->Items);
    EXPECT_LE(list->EligibleForRefreshAt, Now);
    std::set<std::string> opponents;
    for (const auto& one : list->Opponents) opponents.insert(one->PlayerId);
    EXPECT_EQ(opponents.size(), 5u);
}

TEST_F(FightClubTest, AGuardIsAsStrongAsThoseWhoAreLeft) {
    Join();
    auto power = [this] { return ZVK::GetInfo<PlayerCombatPoint>(Record()->Items)->Point; };
    int whole = power();
    std::vector<std::string> gone;
    for (const auto& id : Party)
        if (!id.empty() && id != Party[0]) gone.push_back(id);
    EXPECT_TRUE(Ask<BaseResponse>("Sacrifice", SacrificeMessage{Id, gone}));
    EXPECT_GT(power(), 0);
    EXPECT_LT(power(), whole);
}

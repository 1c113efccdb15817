#include "Fixture.h"
#include "records/QuestMessages.h"

namespace {

struct ErrandTest : ServerTest {
    ErrandTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              tables.Errands.clear();
              for (std::string id : {"A", "B", "C", "D"}) {
                  auto errand = std::make_shared<Shared::ErrandDataModel>();
                  errand->ErrandId = id;
                  errand->Tier = errand->Slot = 1;
                  errand->Time = 90;
                  errand->Rewards.Rewards = {std::make_shared<Shared::CurrencyRewardItem>(CurrencyType::Gold, 100)};
                  auto need = std::make_shared<Shared::RarityErrandRequirement>();
                  need->Amount = 1;
                  need->Rarity = id == "B" ? 4 : 1;
                  errand->Requirements = {need};
                  tables.Errands.push_back(errand);
              }
              tables.ErrandLevels = {{.Level = 2, .Solo = 1}};
              tables.NewPlayer.Currency.Currencies = {{CurrencyType::Premium, 100}};
          }) {}

    std::string Id = NewPlayer();
    std::string Three = Player(Id)->Heroes.Heroes[0]->RosterId, Five = Player(Id)->Heroes.Heroes[1]->RosterId;

    std::vector<std::string> Board() {
        std::vector<std::string> ids;
        auto reply = Ask<GetErrandResponse>("GetErrand", GetErrandMessage{Id});
        for (auto& errand : reply->Errands) ids.push_back(errand->ErrandId);
        return ids;
    }
};

TEST_F(ErrandTest, HeroesGoAndComeBackWithTheirPay) {
    EXPECT_EQ(Board(), (std::vector<std::string>{"A", "B", "C"}));
    EXPECT_EQ(Refused("StartErrand", StartErrandMessage{Id, "B", {Three}}), 10804);  // too few stars
    EXPECT_EQ(Refused("StartErrand", StartErrandMessage{Id, "D", {Five}}), 10802);
    ASSERT_TRUE(Ask<StartErrandResponse>("StartErrand", StartErrandMessage{Id, "B", {Five}}));
    EXPECT_EQ(Refused("StartErrand", StartErrandMessage{Id, "A", {Five}}), 10103);
    ASSERT_TRUE(Ask<StartErrandResponse>("StartErrand", StartErrandMessage{Id, "A", {Three}}));

    EXPECT_EQ(Refused("ClaimErrand", ClaimErrandMessage{Id, "A"}), 10103);
    auto hurried = Ask<BaseResponse>("SpeedupErrand", SpeedupErrandMessage{Id, "A"});
    ASSERT_TRUE(hurried && hurried->Get<PaymentAttachment>());
    EXPECT_EQ(Held(Id, CurrencyType::Premium), 100 - 28);  // for 90 minutes

    Now = Now + TimeSpan::FromMinutes(90);
    auto claimed = Ask<ClaimErrandResponse>("ClaimAllErrand", ClaimAllErrandMessage{Id});
    ASSERT_TRUE(claimed);
    EXPECT_TRUE(claimed->IsLevelUp);
    EXPECT_EQ(Held(Id, CurrencyType::Gold), 200);
    EXPECT_EQ(Refused("ClaimErrand", ClaimErrandMessage{Id, "B"}), 10103);
}

TEST_F(ErrandTest, ANewBoardKeepsWhoIsOnTheWay) {
    Board();
    ASSERT_TRUE(Ask<StartErrandResponse>("StartErrand", StartErrandMessage{Id, "C", {Three}}));
    Dice = 0.99;
    for (int premium : {100, 50}) {  // the first is free
        auto fresh = Ask<ResetErrandResponse>("ResetErrand", ResetErrandMessage{Id});
        ASSERT_TRUE(fresh && fresh->Get<PaymentAttachment>());
        EXPECT_EQ(Held(Id, CurrencyType::Premium), premium);
    }
    EXPECT_EQ(Board(), (std::vector<std::string>{"C", "A", "D"}));  // B was there before
    Now = Now + TimeSpan::FromHours(12);                            // C takes no place of the new day's
    EXPECT_EQ(Board(), (std::vector<std::string>{"B", "D", "A", "C"}));
    Now = Now + TimeSpan::FromDays(2);  // nobody claimed it in time, and it stays to say so
    EXPECT_EQ(Board().back(), "C");
    Now = Now + TimeSpan::FromDays(1);
    Board();
    EXPECT_TRUE(Player(Id)->Errand.Errands.empty());
    EXPECT_EQ(Refused("ResetErrand", ResetErrandMessage{Id}), 0);
    EXPECT_EQ(Held(Id, CurrencyType::Premium), 50);  // again the first of a day
}

// A clock that is set right may be far behind in between.
TEST_F(ErrandTest, AnErrandIsPaidAlthoughTheClockJumps) {
    Board();
    DateTime right = std::exchange(Now, Now + TimeSpan::FromDays(20));
    ASSERT_TRUE(Ask<StartErrandResponse>("StartErrand", StartErrandMessage{Id, "B", {Five}}));
    for (DateTime now : {right - TimeSpan::FromDays(400), right, right + TimeSpan::FromMinutes(90)}) {
        Now = now;
        Player(Id);
    }
    EXPECT_EQ(Refused("ClaimErrand", ClaimErrandMessage{Id, "B"}), 0);
    // Without a network it may stay so for an evening.
    DateTime firstDay = Player(Id)->StartDay;
    ASSERT_TRUE(Ask<StartErrandResponse>("StartErrand", StartErrandMessage{Id, "A", {Three}}));
    right = std::exchange(Now, Now - TimeSpan::FromDays(400));
    for (int i = 0; i < 3; ++i, Now = Now + TimeSpan::FromHours(1)) Player(Id);
    Now = right + TimeSpan::FromHours(3);
    EXPECT_EQ(Refused("ClaimErrand", ClaimErrandMessage{Id, "A"}), 0);
    EXPECT_EQ(Player(Id)->StartDay, firstDay);  // from which on the first quests are counted
}

}  // namespace

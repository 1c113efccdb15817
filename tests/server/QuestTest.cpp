#include "Fixture.h"
#include "records/Attachments.h"
#include "records/CampaignMessages.h"
#include "records/HeroMessages.h"
#include "records/QuestMessages.h"

namespace {

struct QuestTest : ServerTest {
    std::string Id = NewPlayer();

    int32_t Achieved(const std::string& quest, const std::string& task) {
        return ServerTest::Achieved(Id, quest, task);
    }
    void WinBattles(int times) {
        for (int i = 0; i < times; ++i)
            Ask<BaseResponse>("CampaignBattleResult", CampaignBattleResultMessage{.PlayerId = Id, .IsWin = true});
    }
};

TEST_F(QuestTest, CountsWhatIsDoneAndPaysForItOnce) {
    EXPECT_EQ(Refused("ClaimQuest", ClaimQuestMessage{Id, "DAILY", "WIN"}), 10103);
    WinBattles(5);
    EXPECT_EQ(Achieved("DAILY", "WIN"), 4);          // 1-1 is a story
    EXPECT_EQ(Achieved("BEGINNER1", "SEGMENT"), 1);  // 1-5, and no other

    auto claimed = Ask<ClaimQuestResponse>("ClaimAllQuest", ClaimAllQuestMessage{Id, "DAILY"});
    ASSERT_TRUE(claimed);
    EXPECT_EQ(claimed->Point, 40);  // for the battles, and for coming
    EXPECT_EQ(Refused("ClaimQuest", ClaimQuestMessage{Id, "DAILY", "WIN"}), 10103);

    EXPECT_EQ(Refused("CollectQuest", CollectQuestMessage{Id, "DAILY", 60}), 10103);
    auto chest = Ask<BaseResponse>("CollectQuest", CollectQuestMessage{Id, "DAILY", 40});
    ASSERT_TRUE(chest && chest->Get<RewardsAttachment>());
    EXPECT_EQ(chest->Get<RewardsAttachment>()->Rewards.Rewards.size(), 2u);  // the smaller one opens with it
    EXPECT_EQ(Refused("CollectQuest", CollectQuestMessage{Id, "DAILY", 20}), 10103);
    EXPECT_EQ(Achieved("WEEKLY", "TASKS"), 2);  // a task may be about other quests
    EXPECT_EQ(Achieved("WEEKLY", "CHESTS"), 0);

    Now = Now + TimeSpan::FromDays(1);  // with no points, and the same chests
    EXPECT_EQ(Refused("CollectQuest", CollectQuestMessage{Id, "DAILY", 20}), 10103);
    EXPECT_EQ(Refused("ClaimQuest", ClaimQuestMessage{Id, "DAILY", "LOGIN"}), 0);
    EXPECT_EQ(Refused("CollectQuest", CollectQuestMessage{Id, "DAILY", 20}), 0);
}

TEST_F(QuestTest, LaterChaptersFillTheChestWithMoreThanMoney) {
    while (Player(Id)->Campaign.CurrentChapter != "4") WinBattles(1);
    EXPECT_EQ(Achieved("BEGINNER2", "CHAPTER"), 1);
    auto empty = [&] { return Ask<BaseResponse>("ClaimPassiveIncome", ClaimPassiveIncomeMessage{Id}); };
    empty();
    auto told = [&](int hours) {
        Now = Now + TimeSpan::FromHours(hours);
        auto seen = Ask<CalculatePassiveIncomeResponse>("CalculatePassiveIncome", CalculatePassiveIncomeMessage{Id});
        std::string all;
        for (const auto& reward : seen->Incomes.Rewards) {
            if (auto item = std::dynamic_pointer_cast<Shared::GameItemRewardItem>(reward))
                all += std::to_string(item->Amount) + item->ItemId + " ";
            if (std::dynamic_pointer_cast<Shared::ExpRewardItem>(reward)) all += std::to_string(reward->Amount) + " ";
        }
        return all;
    };
    int32_t chests = Held(Id, "CHE01");
    auto before = Player(Id);
    EXPECT_GT(before->Level, 1);
    EXPECT_EQ(told(6), "172 1CHE01 ");  // of each a part is left over
    EXPECT_EQ(empty()->Get<RewardsAttachment>()->Rewards.Rewards.size(), 5u);
    EXPECT_EQ(Held(Id, "CHE01"), chests + 1);
    EXPECT_NE(std::pair(Player(Id)->Level, Player(Id)->Exp), std::pair(before->Level, before->Exp));
    EXPECT_EQ(told(6), "173 1CHE01 1CHX01 ");
}

struct LateTaskTest : ServerTest {
    LateTaskTest()
        : ServerTest([](Server::Tables& tables) {
              AddHeroes(tables);
              tables.GoTo("3", "5");
          }) {}
};

// Some can't be done a second time.
TEST_F(LateTaskTest, TasksKnowWhatWasDoneBeforeTheyWereThere) {
    std::string id = NewPlayer();
    for (auto [quest, task, done] : {std::tuple("BEGINNER2", "SEGMENT", 1), {"BEGINNER2", "CHAPTER", 1},
             {"BEGINNER2", "STORE", 1}, {"BEGINNER2", "WIN", 0}, {"BQ-007", "SEGMENT", 0}})
        EXPECT_EQ(Achieved(id, quest, task), done) << quest << " " << task;
}

TEST_F(LateTaskTest, AFinishedChapterPaysOnce) {
    ClaimCampaignCompletionRewardMessage claim{NewPlayer(), "1"};
    int32_t before = Held(claim.PlayerId, CurrencyType::Premium);
    EXPECT_EQ(Refused("ClaimCampaignCompletionReward", claim), 0);
    EXPECT_EQ(Held(claim.PlayerId, CurrencyType::Premium), before + 200);
    EXPECT_EQ(Refused("ClaimCampaignCompletionReward", claim), 10103);
}

TEST_F(QuestTest, DaysAndWeeksBeginAgain) {
    WinBattles(2);  // a story and a battle, on a Friday
    struct Case {
        const char* Moment;
        int Daily, Weekly, Logins;
    };
    for (const Case& c : std::vector<Case>{{"2026-05-01T20:59:00Z", 1, 1, 1}, {"2026-05-01T21:00:00Z", 0, 1, 2},
             {"2026-05-03T20:59:00Z", 0, 1, 3}, {"2026-05-03T21:00:00Z", 0, 0, 1}}) {
        Now = *DateTime::Parse(c.Moment);
        EXPECT_EQ(Achieved("DAILY", "WIN"), c.Daily) << c.Moment;
        EXPECT_EQ(Achieved("WEEKLY", "WIN"), c.Weekly) << c.Moment;
        EXPECT_EQ(Achieved("WEEKLY", "LOGIN"), c.Logins) << c.Moment;
    }
}

TEST_F(QuestTest, EveryReplyTellsOfTheNewDayUntilTheClientLoadsIt) {
    auto isTold = [&](const char* endpoint = "CalculatePassiveIncome") {
        auto reply = Ask<BaseResponse>(endpoint, GetPlayerMessage{Id});
        return reply->Get<NewDayNotificationAttachment>() != nullptr;
    };
    EXPECT_FALSE(isTold());  // who was only just created
    Now = *DateTime::Parse("2026-05-01T20:59:00Z");
    EXPECT_FALSE(isTold());
    Now = *DateTime::Parse("2026-05-01T21:00:00Z");
    EXPECT_TRUE(isTold());
    EXPECT_TRUE(isTold("GetPlayerQuestStatus"));  // the first may have come during a lesson
    EXPECT_TRUE(isTold("GetPlayer"));             // which isn't always a start
    EXPECT_FALSE(isTold("GetPlayer"));
    EXPECT_FALSE(isTold());
}

TEST_F(QuestTest, TheLastChapterCountsWhenItsLastSegmentIsWon) {
    auto isDone = [&] {
        auto reply = Ask<GetMilestoneResponse>("GetMilestone", GetMilestoneMessage{Id});
        for (auto& item : reply->Milestone->Milestones)
            if (item->MilestoneItemId == "chapter-4") return item->Achieved >= item->Amount;
        return false;
    };
    auto stand = [&] { return Player(Id)->Campaign; };
    while (stand().CurrentChapter != "4" || stand().CurrentSegment != "10") WinBattles(1);
    EXPECT_FALSE(isDone());
    int32_t chests = Held(Id, "CHE02");
    WinBattles(2);  // there is nothing behind it, so that it can be won again
    EXPECT_EQ(Held(Id, "CHE02"), chests + 1);
    EXPECT_TRUE(isDone());
    auto done = stand().CompletedCampaign;
    EXPECT_EQ(std::ranges::count_if(done, [](auto& one) { return one.ChapterId == "4" && one.SegmentId == "10"; }), 1);
}

TEST_F(QuestTest, MilestonesFollowThePlayer) {
    auto find = [&](const std::string& id) {
        auto reply = Ask<GetMilestoneResponse>("GetMilestone", GetMilestoneMessage{Id});
        for (auto& item : reply->Milestone->Milestones)
            if (item->MilestoneItemId == id) return item;
        return std::shared_ptr<Shared::MilestoneItem>();
    };
    EXPECT_EQ(find("heroes-5")->Achieved, 2);
    EXPECT_EQ(Refused("ClaimMilestone", ClaimMilestoneMessage{Id, "discord"}), 10904);
    int32_t before = Held(Id, CurrencyType::Premium);
    EXPECT_TRUE(Ask<BaseResponse>("JoinDiscord", JoinDiscordMessage{Id}));
    EXPECT_TRUE(Ask<BaseResponse>("ClaimMilestone", ClaimMilestoneMessage{Id, "discord"}));
    EXPECT_TRUE(find("discord")->IsClaimed);
    EXPECT_EQ(Held(Id, CurrencyType::Premium), before + 30);
    EXPECT_EQ(Refused("ClaimAllMilestone", ClaimAllMilestoneMessage{Id}), 10904);
    EXPECT_TRUE(Ask<BaseResponse>("FollowTwitter", FollowTwitterMessage{Id}));
    EXPECT_TRUE(Ask<BaseResponse>("FillSurvey", FillSurveyMessage{Id}));
    for (const char* visited : {"twitter", "survey"}) EXPECT_EQ(find(visited)->Achieved, 1) << visited;

    // Gold counts when it comes, and stays counted when it is spent.
    WinBattles(5);
    int32_t earned = find("gold-20000")->Achieved;
    EXPECT_EQ(earned, Held(Id, CurrencyType::Gold));
    EXPECT_TRUE(Ask<BaseResponse>("HeroLevelUp", HeroLevelUpMessage{Player(Id)->Heroes.Heroes[0]->RosterId, Id, 1}));
    EXPECT_LT(Held(Id, CurrencyType::Gold), earned);
    EXPECT_EQ(find("gold-20000")->Achieved, earned);
}

}  // namespace

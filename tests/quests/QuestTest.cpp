#include "../hub/MenuWorld.h"
#include "data/player/Landing.h"
#include "data/player/PlayerProgress.h"
#include "data/player/PlayerTasks.h"
#include "data/quests/QuestDataManager.h"
#include "engine/widgets/Button.h"
#include "quests/board/BeginnerQuestUiHandler.h"
#include "quests/board/OutgameQuestMenuUiHandler.h"
#include "quests/board/QuestMenuUiHandler.h"
#include "quests/board/QuestSignals.h"
#include "quests/community/CommunityQuestView.h"
#include "records/Player.h"

namespace ZVK {

using namespace Shared;

// The quests of a new player who is past his first lessons. The server counts his visit as a task that is done.
struct QuestTest : MenuWorld {
    std::vector<std::string> Earned;

    QuestTest()
        : MenuWorld([](Server::Tables& tables) {
              tables.NewPlayer.Campaign.ChapterId = 1;
              tables.Quests.at(0)->Items.front()->Point = 60;
              auto visit = std::make_shared<LoginQuestItem>();
              visit->QuestItemId = visit->Description = "Come";
              visit->Amount = 1;
              visit->Point = 100;
              for (const char* id : {"BEGINNER1", "BEGINNER2"})
                  (*std::ranges::find(tables.Quests, id, &QuestDataModel::QuestId))->Items.front() = visit;
              auto round = std::make_shared<LoginQuestItem>(*visit);
              round->QuestItemId = "Round";
              round->Point = 50;
              auto& lamplighters = **std::ranges::find(tables.Quests, "LAMPLIGHTERS", &QuestDataModel::QuestId);
              lamplighters.Items = {round, visit};
              lamplighters.Rewards.resize(1);
              std::erase_if(tables.Milestones, [](const auto& milestone) {
                  const std::string& id = milestone->MilestoneItemId;
                  return id != "discord" && id != "twitter" && id != "player-level-40";
              });
              tables.CommunityQuests.front()->CommunityQuest->Items.back()->Rewards.front().Point = 10;
          }) {}

    void SetUp() override {
        MenuWorld::SetUp();
        auto& signals = Get<SignalManager>();
        signals.Subscribe<BaseEconomyEarnedAnalyticWithSourceDetailSignal>(&signals, [this](const auto& earned) {
            Earned.push_back(earned.SourceDetail + " " + std::to_string(earned.Amount) + " " + earned.Currency);
        });
        Visit(MainTabScreen::Campaign);
    }
    void OpenQuests() {
        ASSERT_TRUE(Hand.Tap("Right/Buttons/Quests/Button"));
        ASSERT_TRUE(Hand.WaitFor("Daily/Scroll/Content/Task"));
        Hand.Wait(0.5);
    }
    std::string FirstTask(std::string_view panel) {
        return Shown(std::string(panel) + "/Scroll/Content/Task/Description");
    }
    bool CanTap(std::string_view button) { return Hand.Find(button)->Get<Button>()->IsInteractable(); }
};

TEST_F(QuestTest, TheListBeginsAtItsTop) {
    auto top = [this] { return Hand.Find("Daily/Scroll/Content")->ScreenArea().Y; };
    OpenQuests();
    auto first = top();
    Hand.Drag({360, 1000}, {360, 500}, 0.3);
    Hand.Wait(1);
    EXPECT_LT(top(), first);
    ASSERT_TRUE(Hand.Tap("Tabs/Weekly"));
    ASSERT_TRUE(Hand.Tap("Quests/Back"));
    Hand.Wait(0.5);
    OpenQuests();
    EXPECT_EQ(top(), first);
    EXPECT_TRUE(Hand.Tap("Tabs/Weekly") && Hand.Find("Weekly/Scroll/Content/Task"));
}

TEST_F(QuestTest, NoWayLeadsToALockedChest) {
    auto& screen = *Get<Scenes>().Active()->GetAll<QuestMenuUiHandler>().at(0);
    ClaimPassiveIncomeQuestItem task;
    EXPECT_FALSE(screen.CheckRedirectButton(task));
    Player().Campaign.CurrentChapter = "0";
    Player().Campaign.CurrentSegment = "4";
    EXPECT_TRUE(screen.CheckRedirectButton(task));
}

TEST_F(QuestTest, ADaysWorkOpensItsChests) {
    auto& player = Get<PlayerDataManager>();
    int gold = player.GetCurrency(CurrencyType::Gold);
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("Buttons/Quests/Badge/Number") == "2"; }));
    Player().Quest.Quests.clear();  // only the server knows yet what is done
    OpenQuests();
    ASSERT_TRUE(Hand.Tap("Daily/Scroll/Content/Task/Claim"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("Daily/Medal/Points") == "60"; }));
    ASSERT_TRUE(Hand.Tap("Daily/Scroll/Content/Task/Go"));  // a second tap in the same place leads nowhere
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Daily/Scroll/Content/Task/Claim"));
    EXPECT_FALSE(CanTap("Quests/ClaimAll"));
    EXPECT_EQ(Shown("Buttons/Quests/Badge/Number"), "4");

    // One that is still closed shows what is in it. A second tap hides that.
    for (bool isShown : {true, false}) {
        ASSERT_TRUE(Hand.Tap("Daily/Chests/5"));
        Hand.Wait(0.1);
        EXPECT_EQ(Hand.Find("Quests/Contents") != nullptr, isShown);
    }
    ASSERT_TRUE(Hand.Tap("Daily/Chests/5"));
    Hand.PressBack();  // likewise
    Hand.Wait(0.5);
    EXPECT_TRUE(!Hand.Find("Quests/Contents") && Hand.Find("Quests/ClaimAll"));
    ASSERT_TRUE(Hand.Tap("Daily/Chests/5"));
    ASSERT_TRUE(Hand.Tap("Quests/Back"));  // leaves
    Hand.Wait(0.5);
    EXPECT_FALSE(Hand.Find("Quests/ClaimAll"));
    OpenQuests();
    EXPECT_FALSE(Hand.Find("Quests/Contents"));

    int opened = 0;
    Get<SignalManager>().Subscribe<ClaimChestSuccessSignal>(&player, [&opened] { ++opened; });
    for (const char* chest : {"Daily/Chests/1", "Daily/Chests/3"}) {
        ASSERT_TRUE(Hand.Tap(chest));
        ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
        Hand.Wait(0.5);
    }
    EXPECT_EQ(opened, 3);  // one went along
    EXPECT_EQ(player.GetCurrency(CurrencyType::Gold), gold + 500);
    EXPECT_EQ(Earned, (std::vector<std::string>{"DailyQuest 500 Gold", "DailyQuest 400 XP", "DailyQuest 10 Soul"}));
    EXPECT_FALSE(CanTap("Daily/Chests/2"));  // went along
    EXPECT_FALSE(CanTap("Daily/Chests/3"));
    EXPECT_TRUE(CanTap("Daily/Chests/4"));
    EXPECT_EQ(Shown("Buttons/Quests/Badge/Number"), "1");
    EXPECT_TRUE(Hand.Tap("Tabs/Beginner") && CanTap("Quests/ClaimAll"));
    ASSERT_TRUE(Hand.Tap("Tabs/Daily") && Hand.Tap("Daily/Scroll/Content/Task/Go"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Quests/ClaimAll"); }));
}

TEST_F(QuestTest, ItsBadgeFollowsWhatIsDoneElsewhere) {
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("Buttons/Quests/Badge/Number") == "2"; }));
    int before = Game.Requests("GetPlayerQuestStatus");
    Get<PlayerProgress>().JoinDiscord({});  // there is a milestone for it
    for (int i = 0; i < 20; ++i) {
        Get<SignalManager>().Fire(PlayerDataUpdatedSignal());
        Hand.Wait(0.1);
    }
    EXPECT_TRUE(Hand.WaitUntil([this] { return Shown("Buttons/Quests/Badge/Number") == "3"; }));
    EXPECT_LE(Game.Requests("GetPlayerQuestStatus"), before + 2);
}

TEST_F(QuestTest, TheLargestRewardOfAPhaseClosesItForTheDay) {
    for (const char* button : {"Buttons/Events/Button", "Events/Tabs/First", "Events/First/Cards/Card"})
        ASSERT_TRUE(Hand.Tap(button));
    ASSERT_TRUE(Hand.WaitFor("Beginner/Scroll/Content/Task"));
    EXPECT_EQ(Shown("Beginner/Phase"), "1st Phase");
    EXPECT_EQ(FirstTask("Beginner"), "Come");
    ASSERT_TRUE(Hand.Tap("Quests/ClaimAll"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("Beginner/Medal/Points") == "100"; }));
    ASSERT_TRUE(Hand.Tap("Beginner/MainReward/Root"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("Beginner/Scroll"));
    EXPECT_EQ(Shown("Beginner/Notice/Phase"), "2nd Phase");

    EXPECT_FALSE(CanTap("Quests/ClaimAll"));
    Later(TimeSpan::FromHours(9.05));  // past 21:00 UTC
    EXPECT_TRUE(Hand.WaitFor("Beginner/Scroll", 3));
    EXPECT_FALSE(Hand.Find("Beginner/Notice"));
    EXPECT_TRUE(CanTap("Quests/ClaimAll"));  // what was done meanwhile counts

    // After the last phase its tasks are worth nothing.
    WaitForServer();  // or its answer would undo what follows
    auto& beginner = *Get<Scenes>().Active()->GetAll<BeginnerQuestUiHandler>().at(0);
    EXPECT_EQ(beginner.TotalNotif(), 1);
    for (const char* id : {"BEGINNER1", "BEGINNER2", "BQ-007"})
        for (const QuestReward& chest : Get<QuestDataManager>().GetQuest(id)->Rewards)
            Player().Quest.RewardsCollected.push_back({id, chest.Point});
    const QuestDataModel& last = *Get<QuestDataManager>().GetQuest("BQ-007");
    Player().Quest.Quests.push_back(std::make_shared<QuestPerformed>(
        QuestPerformed{last.QuestId, last.Items.front()->QuestItemId, last.Items.front()->Amount}));
    EXPECT_EQ(beginner.TotalNotif(), 0);
    Get<Scenes>().Active()->GetAll<QuestMenuUiHandler>().at(0)->DisplayAllQuest();
    EXPECT_TRUE(Hand.Find("Beginner/MainReward/Root/Veil")) << "its main reward is marked as taken";
    Hand.PressBack();
    EXPECT_TRUE(Hand.WaitFor("Events/Back")) << "whence he came";
    Hand.Wait(0.5);
    Hand.PressBack();
    OpenQuests();
    EXPECT_FALSE(Hand.Find("Tabs/Beginner"));
}

TEST_F(QuestTest, MilestonesPayOnceTheServerAgrees) {
    auto& player = Get<PlayerDataManager>();
    int gems = player.GetCurrency(CurrencyType::Premium);
    Get<PlayerProgress>().JoinDiscord({});
    Get<PlayerProgress>().FollowTwitter({});
    WaitForServer();
    OpenQuests();
    ASSERT_TRUE(Hand.Tap("Tabs/Campaign"));
    ASSERT_TRUE(Hand.WaitFor("Campaign/Content/Milestone/Claim"));
    EXPECT_EQ(Shown("Campaign/Content/Milestone/Description"), "Join the players' chat");  // reached ones come first

    // Nothing covers the rewards before the player has seen them, also when the server refuses them.
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Campaign/Content/Milestone/Claim"));
    Hand.Wait(1);
    EXPECT_TRUE(TakeTold().empty());
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), Lines{"popup.milestone_claim_reward_failed"});
    Hand.Wait(0.5);

    ASSERT_TRUE(Hand.Tap("Campaign/Content/Milestone/Claim"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Hand.Wait(1);
    EXPECT_EQ(player.GetCurrency(CurrencyType::Premium), gems + 30);
    EXPECT_EQ(Earned, std::vector<std::string>{"CampaignQuest 30 Premium"});

    // All that are left, by somebody who is faster than the server.
    Game.SetMood(Server::Mood::Slow);
    ASSERT_TRUE(Hand.Tap("Quests/ClaimAll"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("Reward/Panel"); }));
    EXPECT_EQ(player.GetCurrency(CurrencyType::Premium), gems + 60);
    EXPECT_FALSE(Hand.Find("Campaign/Content/Milestone/Claim"));
    EXPECT_FALSE(CanTap("Quests/ClaimAll"));
    EXPECT_TRUE(Told.empty());
}

TEST_F(QuestTest, AnEventsTasksWinItsTrophies) {
    auto& player = Get<PlayerDataManager>();
    auto& screen = *Get<Scenes>().Active()->GetAll<OutgameQuestMenuUiHandler>().at(0);
    int gold = player.GetCurrency(CurrencyType::Gold), left = 0;
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("Buttons/Events/Badge/Number") == "2"; }));
    std::vector<std::string> events;
    Get<SignalManager>().Subscribe<OutgameQuestSignal>(
        &screen, [&](const OutgameQuestSignal& signal) { events.push_back(signal.ToEvent().PayloadID); });
    Player().Quest.Quests.clear();  // only the server knows yet what is done
    screen.ShowEvent("lamplighters", {&screen, [&left] { ++left; }});
    WaitForServer();
    int eventLists = Game.Requests("GetAvailableEvent");
    auto waits = [this] { return std::pair(!!Hand.Find("Trophies/Dot"), !!Hand.Find("Tasks/Dot")); };
    EXPECT_EQ(waits(), std::pair(false, true));
    ASSERT_TRUE(Hand.Tap("EventQuest/Information"));
    ASSERT_TRUE(Hand.Tap("FeatureInformation/Panel/Close"));
    ASSERT_TRUE(Hand.Tap("EventQuest/Tabs/Tasks"));
    ASSERT_TRUE(Hand.Tap("Tasks/Scroll/Content/Task/Claim"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("EventQuest/Medal/Points") == "50"; }));
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Tasks/ClaimAll"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Tasks/ClaimAll"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shown("EventQuest/Medal/Points") == "150"; }));
    EXPECT_EQ(waits(), std::pair(true, false));
    ASSERT_TRUE(Hand.Tap("EventQuest/Tabs/Trophies"));
    EXPECT_TRUE(Hand.Find("Screen/EventQuest"));
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Trophies/Content/Trophy/Claim") && Hand.Tap("Notice/Panel/Buttons/Yes"));
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Trophies/Content/Trophy/Claim"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return events.back() == "claim_outgame_trophy"; }));
    EXPECT_FALSE(Hand.Find("Screen/EventQuest"));  // it was the last one
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Hand.Wait(0.5);
    EXPECT_EQ(player.GetCurrency(CurrencyType::Gold), gold + 3000);
    EXPECT_FALSE(Hand.Find("Trophies/Content/Trophy/Claim"));
    EXPECT_EQ(Earned, std::vector<std::string>{"LAMPLIGHTERS 3000 Gold"});
    EXPECT_EQ(
        events, (std::vector<std::string>{"open_outgame_screen", "complete_outgame_quest", "claim_outgame_trophy"}));
    Hand.PressBack();
    Hand.Wait(0.5);
    EXPECT_EQ(left, 1);
    EXPECT_FALSE(Hand.Find("Buttons/Events/Badge"));
    EXPECT_EQ(Game.Requests("GetAvailableEvent"), eventLists + 1);  // with its last reward it may be over
}

TEST_F(QuestTest, ACommunitysPointsArePaidToEachPlayer) {
    auto& player = Get<PlayerDataManager>();
    int experience = player.GetCurrency(CurrencyType::XP);
    auto& view = *Get<Scenes>().Active()->GetAll<CommunityQuestView>().at(0);
    Game.SetMood(Server::Mood::Refusing);
    view.ShowCommunityQuest("harbour-lights-quest");
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), Lines{"popup.quest_get_failed"});
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Community/Back"));
    Hand.Wait(0.5);
    view.ShowCommunityQuest("harbour-lights-quest");
    // One goal has nothing to give yet. Of the other's four milestones, one is reached by this visit.
    ASSERT_TRUE(Hand.WaitFor("Community/Scroll/Content/Goal/Claim"));
    EXPECT_EQ(Shown("Community/Scroll/Content/Goal/Count"), "0/50");
    Game.SetMood(Server::Mood::Refusing);
    ASSERT_TRUE(Hand.Tap("Community/ClaimAll"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    EXPECT_EQ(TakeTold(), Lines{"popup.not_done"});
    Game.SetMood(Server::Mood::Fine);
    ASSERT_TRUE(Hand.Tap("Community/Scroll/Content/Goal/Claim"));
    ASSERT_TRUE(Hand.Tap("Reward/Panel/Buttons/Collect"));
    Hand.Wait(0.5);
    EXPECT_EQ(player.GetCurrency(CurrencyType::XP), experience + 800);
    EXPECT_FALSE(Hand.Find("Community/Scroll/Content/Goal/Claim"));
    EXPECT_FALSE(CanTap("Community/ClaimAll"));
    EXPECT_TRUE(Told.empty());
}

TEST_F(QuestTest, ATaskLeadsToItsScreen) {
    OpenQuests();
    auto& menu = *Get<Scenes>().Active()->GetAll<QuestMenuUiHandler>().at(0);
    menu.Redirect(QuestRedirection::Episode);
    Hand.Wait(1);
    Game.SetMood(Server::Mood::Refusing);  // who comes back is told once what he can't see
    Hand.PressBack();
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    EXPECT_EQ(std::ranges::count(TakeTold(), "popup.quest_get_failed"), 1);
    Game.SetMood(Server::Mood::Fine);
    EXPECT_TRUE(CanTap("Quests/Back"));
    menu.Redirect(QuestRedirection::ZiviList);
    Hand.Wait(0.05);
    EXPECT_TRUE(Hand.Find("Main/Heroes") && Hand.Find("Leaving/Picture")) << "the tab before would shine up";
    EXPECT_FALSE(Hand.Find("Main/PageStill"));
    Hand.Wait(1);
    EXPECT_FALSE(Hand.Find("Quests/ClaimAll"));
    EXPECT_EQ(Get<Landing>().FooterIdx, MainTabScreen::ZiviList);
    auto& event = *Get<Scenes>().Active()->GetAll<OutgameQuestMenuUiHandler>().at(0);
    event.ShowEvent("lamplighters", {});
    Hand.Wait(1);
    ClaimQuestRewardQuestItem chest;
    ClaimQuestItem task;
    chest.QuestId = "WEEKLY";
    task.QuestId = "DAILY";
    event.GoTo(chest);
    Hand.Wait(1);
    EXPECT_TRUE(Hand.Find("Weekly/Scroll/Content/Task") && !Hand.Find("EventQuest/Back"));
    menu.GoTo(task);
    EXPECT_TRUE(Hand.Find("Daily/Scroll/Content/Task"));
    menu.GoTo(ClaimPassiveIncomeQuestItem());
    EXPECT_TRUE(Hand.WaitFor("Income/Panel/Collect", 3)) << "the chest is open";
}

TEST_F(QuestTest, ClaimsStandOnTopAndClaimedOnesLast) {
    QuestDataModel quest;
    quest.QuestId = "Q";
    for (auto [id, achieved, isClaimed] : {std::tuple("claimed", 2, true), std::tuple("A", 2, false),
             std::tuple("running", 1, false), std::tuple("B", 3, false)}) {
        auto task = std::make_shared<QuestItem>();
        task->QuestItemId = id;
        task->Amount = 2;
        quest.Items.push_back(task);
        Player().Quest.Quests.push_back(std::make_shared<QuestPerformed>(QuestPerformed{"Q", id, achieved, isClaimed}));
    }
    std::string order;
    for (const auto& task : WithClaimsOnTop(quest, Get<PlayerTasks>())) order += task->QuestItemId + " ";
    EXPECT_EQ(order, "B A running claimed ");
}

TEST(QuestRules, MilestonesThatAreClaimedTogetherAddUp) {
    Milestones milestones;
    for (int amount : {50, 25}) {
        auto& rewards = milestones.emplace_back(std::make_shared<MilestoneItem>())->Reward.Rewards;
        rewards.push_back(std::make_shared<CurrencyRewardItem>(CurrencyType::Premium, amount));
        rewards.push_back(std::make_shared<CurrencyRewardItem>(CurrencyType::Gold, 1));
    }
    auto sum = RewardsOf(milestones);
    ASSERT_EQ(sum.size(), 2u);
    EXPECT_EQ(sum.front()->Amount, 75);
    EXPECT_EQ(milestones.front()->Reward.Rewards.front()->Amount, 50);
}

TEST(QuestRules, TheEndIsToldInItsLargestUnitRoundedUp) {
    struct Case {
        double Hours;
        const char* Text;
    };
    for (const Case& c : std::initializer_list<Case>{{25, "2 Day(s)"}, {3.5, "4 Hour(s)"}, {0.5, "30 Minute(s)"},
             {40.0 / 3600, "40 Second(s)"}, {-1, "0 Second(s)"}})
        EXPECT_NE(BeginnerQuestEnd(TimeSpan::FromHours(c.Hours)).find(c.Text), std::string::npos) << c.Text;
}

}  // namespace ZVK

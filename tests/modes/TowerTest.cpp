// The tower that stays, with a real server behind it.

#include "TowerWorld.h"
#include "data/requests/ModeRequests.h"

using namespace ZVK;

namespace {

struct TowerTest : TowerWorld {
    explicit TowerTest(const Party& party = Strong, int level = 100) : TowerWorld(party, level) {
        Login();
        EXPECT_TRUE(Open());
    }
    TowerController& Controller() { return Get<TowerController>(); }
    TowerDataManager& Tower() { return Get<TowerDataManager>(); }
    bool Open() {
        Controller().IsActive = false;
        Controller().OpenTower("Main", {});
        return RunUntil([&] { return Controller().IsActive || !Popups.empty(); }) && Controller().IsActive;
    }
};

struct FreshTowerTest : TowerTest {
    // As the campaign has made them when the tower opens.
    FreshTowerTest() : TowerTest({"044", "083", "069", "075", "038", "050"}, 20) {}
};

}  // namespace

TEST_F(TowerTest, IsClimbedFloorByFloor) {
    EXPECT_EQ(Scene(), "Tower");
    EXPECT_EQ(Tower().MaximumFloorNumber(), 30);
    int changes = 0;
    for (int floor = 1; floor <= 30; ++floor) {
        ASSERT_EQ(Tower().CurrentFloorNumber(), floor);
        ASSERT_FALSE(Tower().TowerIsCompleted);
        auto promised = Tower().CurrentRewards;
        Controller().StartFloorChangeSequence.Set({&Controller(), [&](Callback<>) { ++changes; }});
        if (Tower().IsChestFloor(floor)) {
            EXPECT_EQ(floor % 7, 0);
            Controller().InitiateEvent();
            Controller().InitiateEvent();  // a second tap
            ASSERT_TRUE(RunUntil([&] { return Tower().CurrentFloorNumber() != floor; }));
            EXPECT_EQ(changes, 1);
            changes = 0;
        } else {
            ASSERT_TRUE(Controller().InitiateBattle(false));
            auto result = Fight();
            ASSERT_TRUE(result.IsWin) << floor;
            auto shown = Report(result);
            ASSERT_TRUE(shown) << floor;
            EXPECT_EQ(*shown, promised);
            EXPECT_TRUE(Controller().LastBattleWon());
        }
        EXPECT_TRUE(Popups.empty());
    }
    EXPECT_TRUE(Tower().TowerIsCompleted);
    EXPECT_EQ(Tower().CurrentFloorNumber(), 30);
    Controller().OnTowerSceneLoaded();  // the last battle leads nowhere
    EXPECT_EQ(changes, 0);

    std::string purse = Purse();
    EXPECT_EQ(purse, PurseOfServer());
    ASSERT_TRUE(Open());
    EXPECT_TRUE(Tower().TowerIsCompleted);
}

TEST_F(TowerTest, OnlyWhatTheServerTakesCounts) {
    std::string purse = Purse();
    ASSERT_TRUE(Controller().InitiateBattle(false));
    auto result = Fight();
    auto forged = result;
    forged.SkillInputs->front().push_back(99);
    ExpectErrorLine("Battle Request Failed");
    EXPECT_FALSE(Report(forged));  // the client begins anew then
    EXPECT_TRUE(RunUntil([&] { return !Get<TowerRequestManager>().GetData.IsRequesting(); }));

    // One that finds the server in trouble may be sent again, or given up.
    Popups.clear();
    ASSERT_TRUE(Controller().InitiateBattle(false));
    auto won = Fight();
    Game.SetMood(Server::Mood::Refusing);
    ExpectErrorLine("Battle Request Failed");
    EXPECT_FALSE(Report(won));
    Game.SetMood(Server::Mood::Fine);
    ASSERT_EQ(Popups, std::vector<std::string>{"popup.segment_result_failed"});
    Ok();
    EXPECT_TRUE(RunUntil([&] { return Tower().CurrentFloorNumber() == 2; }));
    EXPECT_NE(Purse(), purse);
    purse = Purse();
    EXPECT_EQ(purse, PurseOfServer());

    // A lost battle changes nothing, and counts for no way to the next floor.
    ASSERT_TRUE(Controller().InitiateBattle(false));
    Popups.clear();
    EXPECT_TRUE(Report({}));
    EXPECT_EQ(Tower().CurrentFloorNumber(), 2);
    EXPECT_FALSE(Controller().LastBattleWon());
    EXPECT_EQ(purse, Purse());

    // Nobody is asked about one that isn't taken, and he goes on where he has come to on another device.
    ASSERT_TRUE(Controller().InitiateBattle(false));
    won = Fight();
    TowerBattleMessage elsewhere{.PlayerId = Player().PlayerId(), .Floor = 2, .IsWin = true};
    elsewhere.BattleSeed = won.BattleSeed;
    elsewhere.Formation = Get<Battle::BattleFormationData>().TempPlayerParty;
    elsewhere.SkillInputs = won.SkillInputs;
    EXPECT_TRUE(
        Wait<TowerBattleResponse>([&](auto done) { Get<TowerRequestManager>().Battle(elsewhere, done); })->IsSuccess);
    ExpectErrorLine("Battle Request Failed");
    EXPECT_TRUE(Report({}));
    EXPECT_EQ(Popups, std::vector<std::string>());
    EXPECT_EQ(Tower().CurrentFloorNumber(), 3);
}

// It should last for a while.
TEST_F(FreshTowerTest, StopsAPartyAtItsLimits) {
    int floor = 1;
    for (; floor < 30; ++floor) {
        ASSERT_EQ(Tower().CurrentFloorNumber(), floor);
        if (Tower().IsChestFloor(floor)) {
            Controller().InitiateEvent();
            ASSERT_TRUE(RunUntil([&] { return Tower().CurrentFloorNumber() != floor; }));
            continue;
        }
        ASSERT_TRUE(Controller().InitiateBattle(false));
        auto result = Fight(5);
        if (!result.IsWin) break;
        ASSERT_TRUE(Report(result));
    }
    EXPECT_GE(floor, 9);
    EXPECT_LE(floor, 15);
}

TEST(TowerData, TheNearestChestIsNotRightAbove) {
    struct Tower : BaseTowerDataManager {
        void Build(std::initializer_list<int> chests, int current) {
            _towerFloorList.clear();
            for (int number = 1; number <= 20; ++number) {
                auto floor = std::make_shared<Shared::TowerModel>();
                floor->Floor = number;
                floor->Type = std::ranges::count(chests, number) ? Shared::TowerType::Event : Shared::TowerType::Battle;
                _towerFloorList.push_back(floor);
            }
            MaximumFloorIndex = 19;
            CurrentFloorIndex = current - 1;
        }
    } tower;
    EXPECT_EQ(tower.CurrentFloorNumber(), 0);
    EXPECT_EQ(tower.PreviousFloorNumber(), -1);
    tower.Build({7, 14}, 5);
    EXPECT_EQ(tower.GetNearestChestFloorNumber(), 14);
    tower.Build({7}, 5);
    EXPECT_EQ(tower.GetNearestChestFloorNumber(), -1);
    tower.Build({7}, 4);
    EXPECT_EQ(tower.GetNearestChestFloorNumber(), 7);
}

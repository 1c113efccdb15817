#include "Fixture.h"
#include "records/ModeMessages.h"

#include <limits>
#include <set>

using Kind = Shared::LabyrinthRoomType;

namespace {

struct LabyrinthServerTest : ServerTest {
    LabyrinthServerTest()
        : ServerTest([](Server::Tables& tables) {
              tables.NewPlayer.Heroes.Heroes.clear();
              for (const char* id : {"043", "044", "071"}) {
                  auto hero = tables.NewPlayer.Heroes.Heroes.emplace_back(std::make_shared<Shared::HeroRosterData>());
                  hero->HeroId = id;
                  hero->Level = 40;
              }
          }) {}
    std::string Id = NewPlayer();

    std::shared_ptr<LabyrinthDataResponse> Get() {
        return Ask<LabyrinthDataResponse>("LabyrinthPlayerData", LabyrinthDataMessage{Id});
    }
};

}  // namespace

TEST_F(LabyrinthServerTest, EachLabyrinthKeepsTheRules) {
    std::set<std::string> layouts;
    for (int i = 0; i < 60; ++i, Now = Now + TimeSpan::FromDays(2)) {
        auto reply = Get();
        const Shared::LabyrinthModel& labyrinth = *reply->LabyrinthData;
        layouts.insert(WriteJson(labyrinth.Floors));
        EXPECT_LE(labyrinth.StartTime, Now);
        EXPECT_GT(labyrinth.ResetTime, Now);
        EXPECT_EQ(labyrinth.ResetTime.Ticks % TimeSpan::FromDays(1).Ticks, TimeSpan::FromHours(21).Ticks);
        ASSERT_EQ(labyrinth.Floors.size(), 3u);
        std::multiset<int32_t> values, bosses;
        for (const auto& floor : labyrinth.Floors) {
            std::multiset<Shared::LabyrinthRoomType> kinds;
            std::set<std::pair<int, int>> places;
            int last = floor.back().RoomNo;
            EXPECT_TRUE(last >= 6 && last <= 8);
            for (const Shared::LabyrinthRoom& door : floor) {
                kinds.insert(door.RoomType);
                values.insert(door.Value);
                if (door.RoomType == Kind::BossBattle) bosses.insert(door.Value);
                EXPECT_TRUE(places.emplace(door.RoomNo, door.DoorNo).second && door.DoorNo >= 0 && door.DoorNo <= 2);
                EXPECT_EQ(door.RoomType == Kind::BossBattle, door.RoomNo == last - 1);
                EXPECT_EQ(door.RoomType == Kind::Stairs, door.RoomNo == last);
                EXPECT_EQ(door.Reward.Rewards.empty(), door.RoomType == Kind::Heal || door.RoomType == Kind::Resurrect);
            }
            for (auto kind :
                {Kind::Heal, Kind::Resurrect, Kind::Event, Kind::Challenge, Kind::BossBattle, Kind::Stairs})
                EXPECT_EQ(kinds.count(kind), 1u);
        }
        for (int32_t boss : bosses) EXPECT_EQ(values.count(boss), 1u);
        for (const Shared::LabyrinthEnemies& door : reply->PlayerData->EnemiesInDoors) {
            EXPECT_EQ(door.Enemies.size(), 6u);
            EXPECT_TRUE(std::ranges::any_of(
                door.Enemies, [](const auto& one) { return one->HealthRatio == 1 && one->Level > 1; }));
        }
        EXPECT_FALSE(reply->PlayerData->EnemiesInDoors.empty());
    }
    EXPECT_EQ(layouts.size(), 60u);
}

TEST_F(LabyrinthServerTest, OnlyWhatIsDueCounts) {
    auto now = Get();
    std::string labyrinth = now->LabyrinthData->LabyrinthId;
    int door = now->PlayerData->EnemiesInDoors.front().DoorNo;
    auto open = [&](int number) {
        return Refused("LabyrinthOpenDoor", LabyrinthOpenDoorMessage{Id, labyrinth, number});
    };
    EXPECT_EQ(Refused("LabyrinthOpenDoor", LabyrinthOpenDoorMessage{Id, "labyrinth-1", door}), 20001);
    EXPECT_NE(open(7), 0);
    EXPECT_EQ(open(door), 0);
    EXPECT_NE(open(door), 0);
    EXPECT_NE(Refused("LabyrinthHeal", LabyrinthHealMessage{Id, labyrinth}), 0);
    EXPECT_NE(Refused("LabyrinthEvent", LabyrinthEventMessage{Id, labyrinth}), 0);
    EXPECT_NE(Refused("LabyrinthAdvance", LabyrinthAdvanceMessage{Id, labyrinth}), 0);
    EXPECT_NE(Refused("LabyrinthElixir", LabyrinthElixirMessage{Id, labyrinth}), 0);  // there is none

    // A defeat can't make anybody better than well, and leaves somebody at the door.
    std::string hero = Player(Id)->Heroes.Heroes.front()->RosterId;
    LabyrinthBattleMessage lost{.PlayerId = Id, .LabyrinthId = labyrinth, .Formation = {hero}};
    lost.Heroes = {{hero, 7, -1}, {"somebody else's", 1, 1}};
    for (const auto& enemy : now->PlayerData->EnemiesInDoors.front().Enemies)
        lost.Enemies.push_back({enemy->HeroId, 0, 0});
    auto after = Ask<LabyrinthBattleResponse>("LabyrinthBattle", lost)->PlayerData;
    ASSERT_EQ(after->HeroesCondition.size(), 1u);
    EXPECT_EQ(after->HeroesCondition.front().HealthRatio, 1);
    EXPECT_EQ(after->HeroesCondition.front().EnergyRatio, 0);
    EXPECT_TRUE(std::ranges::any_of(
        after->EnemiesInDoors.front().Enemies, [](const auto& one) { return one->HealthRatio > 0; }));
    EXPECT_EQ(after->Room, 0);

    lost.Heroes = {{hero, 0, 0}};
    Ask<LabyrinthBattleResponse>("LabyrinthBattle", lost);
    lost.IsWin = true;  // with the fallen
    lost.SkillInputs = {{{}}};
    EXPECT_EQ(Refused("LabyrinthBattle", lost), 10015);
}

TEST_F(LabyrinthServerTest, AClockThatIsWrongForAMomentLosesNoWay) {
    auto begun = Get();
    int door = begun->PlayerData->EnemiesInDoors.front().DoorNo;
    EXPECT_EQ(Refused("LabyrinthOpenDoor", LabyrinthOpenDoorMessage{Id, begun->LabyrinthData->LabyrinthId, door}), 0);
    for (int days : {1, -400, 20}) {
        DateTime right = std::exchange(Now, Now + TimeSpan::FromDays(days));
        Get();
        Now = right;
        EXPECT_FALSE(Get()->PlayerData->Route.empty()) << days;
    }
}

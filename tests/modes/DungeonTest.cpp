// The dungeons of events, with a real server behind them.

#include "TowerWorld.h"
#include "battle/TeamPresets.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Clock.h"
#include "modes/dungeon/DungeonDataManager.h"

using namespace ZVK;
using namespace ZVK::Shared;

namespace {

constexpr auto Bellworks = "drowned-bellworks-dungeon", Orchard = "paper-orchard-dungeon";

struct DungeonTest : TowerWorld {
    DateTime Now = DateTime::From({.Year = 2024, .Month = 5, .Day = 7, .Hour = 12});  // a Tuesday
    Server::GameServer Timed{{.Content = SOURCE_DIR "/assets/server",
        .Now = [this] { return Now; },
        .SkipsPrologue = true,
        .Adapt = [](Server::Tables& tables) { GiveHeroes(tables, Mixed, 60); }}};

    DungeonTest() : TowerWorld(Mixed, 60) {
        Address = Timed.Address();
        Login();
        Pass(0);
    }
    ~DungeonTest() override { App = nullptr; }  // the server waits for its clients to leave
    // For both; the first answer then tells of the new day.
    void Pass(int days) {
        Now = Now + TimeSpan::FromDays(days);
        static_cast<ManualClock&>(Get<Clock>()).Start = Now;
        auto& events = Get<EventDataManager>();
        auto before = events.Item("lamplighters");  // which is always open
        Get<SignalManager>().Fire(UpdateEventDataSignal());
        EXPECT_TRUE(RunUntil([&] { return events.Item("lamplighters") != before; }));
    }
    Dungeon::DungeonDataManager& Dungeons() { return Get<Dungeon::DungeonDataManager>(); }
    DungeonTowerController& Controller() { return Get<DungeonTowerController>(); }
    DungeonTowerDataManager& Tower() { return Get<DungeonTowerDataManager>(); }

    std::string Available() {
        std::string ids;
        bool isThere = false;
        Dungeons().GetAvailableDungeon();
        Dungeons().GetAvailableDungeon({&Dungeons(), [&](const auto& available) {  // the same answer
                                            for (const auto& [event, dungeon] : available->DungeonEventPairs)
                                                ids += event;
                                            isThere = true;
                                        }});
        EXPECT_TRUE(RunUntil([&] { return isThere; }));
        return ids;
    }
    bool Enter(const std::string& event) {
        Controller().IsActive = false;
        Popups.clear();
        Controller().EnterTowerDungeon(event);
        Controller().EnterTowerDungeon(event);  // a second tap
        RunUntil([&] { return Controller().IsActive || !Popups.empty(); });
        return Controller().IsActive;
    }
};

}  // namespace

TEST_F(DungeonTest, TakeTurnsAndBeginAnew) {
    EXPECT_EQ(Available(), Bellworks);
    EXPECT_FALSE(Enter(Orchard));
    EXPECT_EQ(Popups, std::vector<std::string>{"popup.dungeon_failed"});
    ASSERT_TRUE(Enter(Bellworks));
    EXPECT_TRUE(Dungeons().FirstTimerInActiveEventId);
    ASSERT_TRUE(Controller().InitiateBattle(false));
    ASSERT_TRUE(Report(Fight()));
    EXPECT_EQ(Tower().CurrentFloorNumber(), 2);

    Pass(1);  // still the same opening
    ASSERT_TRUE(Enter(Bellworks));
    EXPECT_FALSE(Dungeons().FirstTimerInActiveEventId);
    EXPECT_EQ(Tower().CurrentFloorNumber(), 2);
    Pass(2);
    // Those who only want to know whether there is one hear of the new day, too.
    EXPECT_FALSE(Dungeons().IsDungeonAvailable(Orchard));
    Dungeons().LoadDungeons({});
    EXPECT_TRUE(RunUntil([this] { return Dungeons().IsDungeonAvailable(Orchard); }));
    EXPECT_TRUE(Enter(Orchard));
    Pass(4);
    ASSERT_TRUE(Enter(Bellworks));
    EXPECT_EQ(Tower().CurrentFloorNumber(), 1);
}

// To send the victory again couldn't help.
TEST_F(DungeonTest, CloseDuringABattle) {
    ASSERT_TRUE(Enter(Bellworks));
    ASSERT_TRUE(Controller().InitiateBattle(false));
    auto result = Fight();
    WaitForServer();
    Now = Now + TimeSpan::FromDays(3);
    ExpectErrorLine("CompleteDungeonRoomBattle Failed");
    auto shown = Report(result);
    EXPECT_TRUE(shown && shown->empty());
    EXPECT_EQ(Popups, std::vector<std::string>{"popup.event_dungeon_tower_shifting"});
}

// Also for a client whose clock is late.
TEST_F(DungeonTest, CloseWhenTheServerSaysSo) {
    ASSERT_TRUE(Enter(Bellworks));
    EXPECT_EQ(Dungeons().GetDungeonTitle(Bellworks), "The Drowned Bellworks");
    EXPECT_EQ(Dungeons().GetDungeonItemHighlightText(Bellworks), "{0} in every room");
    WaitForServer();
    Now = Now + TimeSpan::FromDays(3);
    ExpectErrorLine("Open Room Chest Failed");
    Controller().InitiateEvent();
    ASSERT_TRUE(RunUntil([&] { return !Popups.empty(); }));
    EXPECT_EQ(Popups, std::vector<std::string>{"popup.event_dungeon_tower_shifting"});
    WaitForServer();  // a late answer would bring the later time back
    Now = Now - TimeSpan::FromDays(3);
    EXPECT_EQ(Available(), Bellworks);
    EXPECT_GT(*Dungeons().GetDungeonEventTimeLeft(Bellworks), TimeSpan());
}

TEST_F(DungeonTest, WhoFightsWhileTheyCloseHasWon) {
    ASSERT_TRUE(Enter(Bellworks));
    ASSERT_TRUE(Controller().InitiateBattle(false));
    auto won = Fight();
    WaitForServer();
    Now = Now + TimeSpan::FromHours(33.5);  // they closed half an hour ago
    Pass(0);                                // and the new day's events are known
    EXPECT_TRUE(Report(won));
    EXPECT_EQ(Popups, std::vector<std::string>());
    EXPECT_EQ(Dungeons().GetDungeonEventTimeLeft(Bellworks), TimeSpan());  // so he is brought back
}

TEST_F(DungeonTest, EachRoomHasItsWay) {
    for (const char* event : {Bellworks, Orchard}) {
        if (event == Orchard) Pass(3);
        EXPECT_EQ(Available(), event);
        ASSERT_TRUE(Enter(event));
        auto& formation = Get<Battle::BattleFormationData>();
        for (int rooms = Tower().MaximumFloorNumber(), room = 1; room <= rooms; ++room) {
            ASSERT_EQ(Tower().CurrentFloorNumber(), room) << event;
            if (Tower().IsChestFloor(room)) {
                Controller().InitiateEvent();
                Controller().InitiateEvent();
                Dungeons().QuitDungeon();  // he doesn't wait for the answer
                ASSERT_TRUE(RunUntil([&] { return Tower().CurrentFloorNumber() != room || Tower().TowerIsCompleted; }));
                EXPECT_FALSE(Dungeons().CurrentActivePlayerDungeon);
                ASSERT_TRUE(Enter(event));
                EXPECT_NE(Dungeons().GetCurrentDungeonFormation(), std::vector<std::string>(6));
                continue;
            }
            auto rules = Dungeons().GetRestrictions();
            ASSERT_TRUE(Controller().InitiateBattle(false));
            auto lent = Get<Battle::IBattleManager>().TeamPreset;
            auto result = Fight();
            ASSERT_TRUE(result.IsWin) << event << room;
            for (const auto& rule : rules) {
                auto mayFight = [&](const std::string& id) {
                    const auto& hero = *Get<PlayerHeroes>().HeroFrontDetails[id];
                    return std::ranges::all_of(rule->Unbundled(), [&hero](const IFormationRestriction* part) {
                        return Allows(*part, hero.HeroClassType(), hero.Faction(), hero.Rarity());
                    });
                };
                if (std::ranges::all_of(
                        formation.TempPlayerParty, [&](const std::string& id) { return id.empty() || mayFight(id); }))
                    continue;
                // First with everybody, then with those who may, and whom the room lends.
                ExpectErrorLine("breaks the room's rule");
                EXPECT_FALSE(Report(result)) << event << room;
                EXPECT_EQ(Popups, std::vector<std::string>{"popup.segment_result_failed"});
                for (std::string& id : formation.TempPlayerParty)
                    if (!id.empty() && !mayFight(id)) id.clear();
                TeamPreset::OverrideFormation(formation.TempPlayerParty, lent.get());
                Popups.clear();
            }
            auto before = Dungeons().GetCurrentDungeonFormation();
            auto shown = Report(result);
            ASSERT_TRUE(shown && !shown->empty()) << event << room;
            EXPECT_TRUE(Popups.empty());
            // Whoever had to stay away has his place again.
            auto after = Dungeons().GetCurrentDungeonFormation();
            EXPECT_LE(std::ranges::count(after, ""), std::ranges::count(before, "")) << event << room;
        }
        EXPECT_TRUE(Tower().TowerIsCompleted && Dungeons().WasDungeonCompleted(event));
        std::string purse = Purse();
        EXPECT_EQ(purse, PurseOfServer());
    }
}

TEST(DungeonTower, FollowsTheFirstWayThatIsNew) {
    auto dungeon = std::make_shared<DungeonDataModel>();
    dungeon->StarterRoom = "a";
    auto add = [&](const char* id, std::vector<std::string> ways) {
        auto room = dungeon->Rooms.emplace_back(std::make_shared<DungeonRoom>());
        auto relation = std::make_shared<RoomRelation>();
        relation->ConnectedRooms = std::move(ways);
        room->RoomId = id;
        room->Elements = {relation, std::make_shared<OpenChestCompletionActivity>()};
    };
    add("a", {"nowhere", "b", "c"});
    add("b", {"a"});
    add("c", {});
    DungeonTowerDataManager tower;
    EXPECT_EQ(tower.CreateTowerFloorList(dungeon.get()).size(), 2u);  // c is never reached
    EXPECT_TRUE(tower.CreateTowerFloorList(nullptr).empty());
    EXPECT_EQ(Dungeon::DungeonDataManager::GetRoomsConnectedTo(dungeon.get(), "a"), std::vector<std::string>{"b"});
    EXPECT_EQ(Dungeon::ParseBulletPoint("[>] one"), "<sprite name=\"tmp_arrow_yellow\"> one");
}

// The labyrinth, with a real server behind it.

#include "TowerWorld.h"
#include "battle/view/BattleViewController.h"
#include "data/requests/ModeRequests.h"
#include "engine/Clock.h"
#include "foundation/GlobalFadeController.h"
#include "modes/labyrinth/LabyrinthController.h"
#include "simulation/Exploration.h"

using namespace ZVK;
using Kind = Shared::LabyrinthRoomType;

namespace {

// One row of the table in KnowsWhereThePlayerStands. Floor, Room and Route go into the server's
// reply, and the other fields are what the data manager must work out from it.
struct Position {
    const char* Name;
    int Floor, Room;  // by the record
    // One list of door numbers per floor, in the order taken. A list longer than Room means that
    // its last door is open but not finished: Room 0 with {{2}} is inside the first room, and Room
    // 1 with {{2}} is after it.
    std::vector<std::vector<int32_t>> Route;
    // May run ahead of the record. Opening a fountain's door shows room 1 while the record still
    // says 0, but an open battle door leaves the player where he was.
    int ShownFloor, ShownRoom;
    Kind Shown;
    // -1 does not mean that nothing is left to do: at the fountain it is -1 while Behind is still
    // Heal.
    int OpenDoor;
    Kind Behind;
    size_t Doors;
};

void GiveParty(Server::Tables& tables) {
    TowerWorld::GiveHeroes(
        tables, {"043", "044", "071", "061", "033", "041", "083", "036", "073", "015", "037", "050"}, 60);
    tables.NewPlayer.Inventory.Items["ELX"] = 1000;
}

// The fixture for all tests that need a server. It runs its own server on a clock that the test
// can move, and drives the controller and data manager as the scene would, waiting after each
// action until the client is at rest.
struct LabyrinthTest : TowerWorld {
    // Only the server reads this. The client has its own Clock, so moving Now alone makes the
    // server's day change before the client notices. It is declared before Timed, which reads it
    // through a lambda.
    DateTime Now = DateTime::From({.Year = 2024, .Month = 5, .Day = 7, .Hour = 12});
    Server::GameServer Timed{{.Content = SOURCE_DIR "/assets/server",
        .Now = [this] { return Now; },
        .SkipsPrologue = true,
        .Adapt = GiveParty}};
    // Counts fights, won or lost. Choose uses it to decide when an event is welcome.
    int Battles = 0;

    LabyrinthTest() : TowerWorld(Strong, 60) {
        // Must come before Login, so that the player is logged in on Timed and not on the address
        // set before.
        Address = Timed.Address();
        Login();
        // Nothing draws the curtain here, so the test itself runs what should happen once the
        // screen is hidden.
        Get<SignalManager>().Subscribe<GlobalFadeOutSignal>(
            &Data(), [](const GlobalFadeOutSignal& curtain) { curtain.OnHideAction(); });
        EXPECT_TRUE(Open());
    }
    // Timed is destroyed after this body but before the base class, so the client has to go here
    // and not with the base.
    ~LabyrinthTest() override { App = nullptr; }  // the server waits for its clients to leave

    LabyrinthController& Controller() { return Get<LabyrinthController>(); }
    LabyrinthDataManager& Data() { return Get<LabyrinthDataManager>(); }
    bool Settle() {
        return RunUntil([&] { return !Controller().IsRequesting && !Data().IsUpdatingData; });
    }
    bool Open() {
        bool isLoaded = false;
        // The scene hands over its load step and does not go on until it is called. Settle is
        // asked only after that, because the flags could still be down before loading has begun.
        Controller().OpenLabyrinth("Main", {&Controller(), [&](Callback<> load) {
                                                isLoaded = true;
                                                load();
                                            }});
        return RunUntil([&] { return isLoaded; }) && Settle();
    }
    // Where the player stands and how everybody is, here and by a freshly loaded client.
    std::string State() {
        // The indices and room types are derived from the player's record, so they are refreshed
        // before they are read.
        Data().UpdateLabyrinthData();
        EXPECT_TRUE(Settle());
        // Derived values and raw record go into one string, with the purse. Two states are equal
        // only if position, wounds and belongings all agree.
        std::vector<int32_t> place{Data().CurrentFloorIndex, Data().CurrentRoomIndex, Data().UnfinishedDoorIndex,
            static_cast<int32_t>(Data().CurrentRoomType), static_cast<int32_t>(Data().UnfinishedRoomType)};
        return WriteJson(place) + WriteJson(*Data().LabyrinthPlayerModel) + Purse();
    }
    // Loads the player first and the labyrinth second, each awaited, and then builds the string
    // through State, so that a difference can come only from the data.
    std::string StateOfServer() {
        bool isLoaded = false;
        // Subscribed before the reload so that the signal cannot be missed, and only once because
        // the handler writes to a local variable.
        Get<SignalManager>().SubscribeOnce<PlayerDataReloadedSignal>(&Data(), [&] { isLoaded = true; });
        Player().ReloadPlayerData();
        EXPECT_TRUE(RunUntil([&] { return isLoaded; }));
        // Without this the second wait would end at once.
        isLoaded = false;
        Controller().LoadLabyrinthData({&Controller(), [&] { isLoaded = true; }});
        EXPECT_TRUE(RunUntil([&] { return isLoaded; }));
        return State();
    }

    // Runs an action of the scene. False when nothing follows.
    bool Act(const std::function<void(Callback<>, Callback<>)>& action) {
        // Counters and not flags, so that a callback that runs twice, or both of them running,
        // shows up in the sum below.
        int followed = 0, failed = 0;
        action({&Controller(), [&] { ++followed; }}, {&Controller(), [&] { ++failed; }});
        EXPECT_TRUE(RunUntil(
            [&] {
                // The popup is taken off the list, so Ok is pressed once for each time it appears.
                // Other popups stay for the test to look at.
                if (std::erase(Popups, "popup.request_retry")) Ok();  // an answer was lost
                return followed + failed > 0;
            },
            0.01));
        EXPECT_EQ(followed + failed, 1);
        EXPECT_TRUE(Settle());
        return followed;
    }
    // The way through a door, which shows no pictures here.
    OnDoorAnimationDone Ride(Callback<> arrived) {
        // The controller passes in the step that completes its action. It must run before arrived,
        // which tells Act that the action is through.
        return {&Controller(), [arrived](Callback<> goOn) {
                    goOn();
                    arrived();
                }};
    }
    bool OpenDoor(int door) {
        // True means only that the door is open. What waits behind it is left for Resolve.
        return Act([&](auto done, auto failed) { Controller().OpenDoor(door, Ride(done), false, false, {}, failed); });
    }
    bool EnterBattle(int door) {
        Data().GetDoorReward(door, {});  // as the popup before it does
        // The reward has to be there before the battle begins, since Win reads it as the promise
        // to compare with.
        EXPECT_TRUE(Settle());
        return Act([&](auto done, auto failed) { Controller().InitiateBattle(door, Ride(done), failed); });
    }
    // What waits in the room is done.
    bool Resolve() {
        return Act([&](auto done, auto failed) {
            switch (Data().CurrentRoomType) {
                case Kind::Heal: return Controller().InitiateHeal(done, failed);
                case Kind::Resurrect: return Controller().InitiateResurrect(done, failed);
                case Kind::Event: return Controller().InitiateEvent(done, failed);
                // Also reached from a beaten boss's room: the type is then still BossBattle, and
                // the stairs are the next thing to do.
                default: return Controller().InitiateStaircase(done, failed);
            }
        });
    }

    // Those who are best off stand against the enemies.
    Battle::BattleConfirmResult FightOn() {
        auto& formation = Get<Battle::BattleFormationData>();
        auto& battles = Get<Battle::IBattleManager>();
        // A battle must have been set up by EnterBattle or RestartBattle, or there is nothing to
        // dereference.
        auto& battle = *battles.CurrentBattleInfo();
        auto heroes = Get<PlayerHeroes>().HeroRosters();
        auto health = [&](const auto& hero) { return Data().GetHeroCondition(hero->RosterId).HealthRatio; };
        // Healthiest first. Heroes with equal ratios keep their roster order, so the same state
        // gives the same party.
        std::ranges::stable_sort(heroes, std::greater(), health);
        formation.Reset();
        // The roster must hold at least six heroes, as each slot is indexed before health is
        // looked at.
        for (int slot = 0; slot < 6; ++slot) {
            const auto& hero = heroes[static_cast<size_t>(slot)];
            // The list is sorted, so nobody after the first fallen hero can stand either. Ratios
            // of 1, 0.4 and 0 fill two slots and leave the rest empty.
            if (health(hero) <= 0) break;
            formation.TempPlayerParty[static_cast<size_t>(slot)] = hero->RosterId;
            // The hero enters with his present condition, so wounds from earlier rooms count in
            // this battle.
            battle.AddLeftSide(Get<PlayerHeroes>().HeroFrontDetails[hero->RosterId].get(), slot,
                Data().GetHeroCondition(hero->RosterId), Battle::ExplorerBoost(Data().ExplorerLevel()));
        }
        Battle::BattleSceneInput input;
        Battle::BattleGeneratable course(battle, &input, Battle::BattleSettings());
        // The same object serves as input and recorder, so what is done during the fight can be
        // handed in with a win.
        course.InputRecorder = &input;
        course.GenerateBattle();
        battles.SetResult(course.GetResult());
        ++Battles;
        // Here a winner of 0 or above means that the player has not won. A defeat returns an empty
        // result, while a win carries the seed and the inputs up to the last round.
        if (course.GetResult().Winner >= 0) return {};
        return {
            .IsWin = true, .BattleSeed = battle.BattleSeed, .SkillInputs = input.GetRecordedInputs(course.DoneRound())};
    }
    void Drink() {
        ASSERT_TRUE(Act([&](auto done, auto failed) {
            // The single answer is split into the two callbacks that Act counts. They are copied,
            // because the reply comes after this lambda has returned.
            Data().DrinkElixir({&Data(), [=](bool isDrunk) { isDrunk ? done() : failed(); }});
        }));
    }
    // Until it is won. Whoever loses tries again with others, and drinks when too many have fallen.
    void Win(int door) {
        ASSERT_TRUE(EnterBattle(door));
        for (int tries = 0; tries < 30; ++tries) {
            // Kept from before the report, to be compared with what is then paid out.
            auto promised = Data().CurrentReward;
            auto result = FightOn();
            auto shown = Report(result);
            ASSERT_TRUE(shown && Popups.empty());
            if (result.IsWin) {
                ASSERT_TRUE(promised);
                EXPECT_EQ(*shown, promised->Rewards);
                return;
            }
            // A defeat does not close the door: the player still stands before the same battle.
            EXPECT_EQ(Data().UnfinishedDoorIndex, door);
            EXPECT_EQ(State(), StateOfServer());
            // Drinks after the second, fourth and sixth defeat and so on, at most 15 times in 30
            // tries.
            if (tries % 2) Drink();
            // The next FightOn adds its heroes to the current battle, so it needs one that is set
            // up anew.
            Get<Battle::IBattleManager>().RestartBattle();
        }
        FAIL() << "nobody gets past this door";
    }
    // The door that a careful player takes.
    int Choose() {
        auto conditions = Data().LabyrinthPlayerModel->HeroesCondition;
        // Below half health counts as wounded, so a fallen hero makes both this and hasFallen
        // true.
        bool isWounded = std::ranges::any_of(conditions, [](const auto& hero) { return hero.HealthRatio < 0.5f; });
        bool hasFallen = std::ranges::any_of(conditions, [](const auto& hero) { return hero.HealthRatio <= 0; });
        // The lowest worth is taken. With a hero at 0.4 and nobody fallen, Heal gives -2 and beats
        // a battle of value 2, while Resurrect gives 50 and is left alone.
        auto worth = [&](const Shared::LabyrinthRoom& door) {
            if (door.RoomType == Kind::Resurrect) return hasFallen ? -3 : 50;
            if (door.RoomType == Kind::Heal) return isWounded ? -2 : 50;
            // Events are sought at 0, 3, 6 battles and so on, and otherwise taken only before a
            // useless fountain or resurrection.
            if (door.RoomType == Kind::Event) return Battles % 3 ? 40 : -1;
            return door.Value;
        };
        // There must be at least one door, so this may not be asked after the last floor. Of equal
        // doors the first is taken.
        return std::ranges::min_element(Data().CurrentRoomDoors, {}, worth)->DoorNo;
    }
    // Takes one whole step: the stairs after a boss, a battle until it is won, or a peaceful room
    // opened and resolved. Its assertions leave only this method, so callers check
    // HasFatalFailure.
    void GoOn() {
        if (Data().CurrentRoomType == Kind::BossBattle) {
            ASSERT_TRUE(Resolve());  // the stairs
            Data().ClaimReward({});
            return;
        }
        int door = Choose();
        Kind type = Data().GetCurrentRoomDoorType(door);
        // Win opens the door itself, and a won battle leaves nothing to resolve.
        if (type == Kind::Battle || type == Kind::BossBattle || type == Kind::Challenge) return Win(door);
        ASSERT_TRUE(OpenDoor(door));
        EXPECT_EQ(Data().CurrentRoomType, type);
        auto fallen = [this] {
            return std::ranges::count_if(
                Data().LabyrinthPlayerModel->HeroesCondition, [](const auto& hero) { return hero.HealthRatio <= 0; });
        };
        auto before = fallen();
        ASSERT_TRUE(Resolve());
        // A resurrection raises exactly one: two fallen become one, and none stay none. Healing
        // and events neither raise nor fell anybody.
        EXPECT_EQ(fallen(), type == Kind::Resurrect && before > 0 ? before - 1 : before);
        Data().ClaimReward({});
        // If this paid again, the purse would differ from the server's when the test compares
        // states.
        Data().ClaimReward({});  // a second tap
    }
    // The floor index runs one past the end: with floors 0 and 1 it is 2 when all is done.
    bool IsThrough() { return Data().CurrentFloorIndex > Data().MaxFloorIndex; }
};

}  // namespace

TEST(LabyrinthData, KnowsWhereThePlayerStands) {
    auto labyrinth = std::make_shared<Shared::LabyrinthModel>();
    auto door = [](int room, int number, Kind type, int value = 0) {
        return Shared::LabyrinthRoom{.RoomType = type, .RoomNo = room, .DoorNo = number, .Value = value};
    };
    // RoomNo counts from 1, while the indices asked for below count from 0. Door numbers may have
    // gaps, as in the second room with 0 and 2, so a door's number is not its place in the list.
    labyrinth->Floors = {
        {door(1, 0, Kind::Battle, 1), door(1, 1, Kind::Event), door(1, 2, Kind::Heal), door(2, 0, Kind::Battle, 2),
            door(2, 2, Kind::Resurrect), door(3, 1, Kind::BossBattle, 5), door(4, 1, Kind::Stairs)},
        {door(1, 0, Kind::Battle, 6), door(1, 1, Kind::Challenge, 8), door(2, 1, Kind::BossBattle, 9),
            door(3, 1, Kind::Stairs)}};
    const Position cases[] = {
        {"at the first door", 0, 0, {}, 0, 0, Kind::None, -1, Kind::None, 3},
        {"before a battle", 0, 0, {{0}}, 0, 0, Kind::None, 0, Kind::Battle, 3},
        {"at a fountain", 0, 0, {{2}}, 0, 1, Kind::Heal, -1, Kind::Heal, 2},
        {"after it", 0, 1, {{2}}, 0, 1, Kind::Heal, -1, Kind::None, 2},
        {"before the second battle", 0, 1, {{2, 0}}, 0, 1, Kind::Heal, 0, Kind::Battle, 2},
        {"after the boss", 0, 3, {{2, 0, 1}}, 0, 3, Kind::BossBattle, -1, Kind::None, 1},
        {"on the stairs", 0, 3, {{2, 0, 1, 1}}, 1, 0, Kind::Stairs, -1, Kind::Stairs, 1},
        {"on the next floor", 1, 0, {{2, 0, 1, 1}}, 1, 0, Kind::Stairs, -1, Kind::None, 2},
        {"before a challenge there", 1, 0, {{2, 0, 1, 1}, {1}}, 1, 0, Kind::Stairs, 1, Kind::Challenge, 2},
        {"after the last floor", 2, 0, {{2, 0, 1, 1}, {1, 1, 1}}, 2, 0, Kind::Stairs, -1, Kind::None, 0},
    };
    LabyrinthController controller;
    controller.IsRequesting = true;  // nothing is asked for
    LabyrinthDataManager data;
    for (const Position& at : cases) {
        SCOPED_TRACE(at.Name);
        LabyrinthDataResponse reply;
        reply.LabyrinthData = labyrinth;
        reply.PlayerData = std::make_shared<Shared::LabyrinthPlayerModel>();
        reply.PlayerData->Floor = at.Floor;
        reply.PlayerData->Room = at.Room;
        reply.PlayerData->Route = at.Route;
        data.SetLabyrinthData(reply, controller);
        EXPECT_EQ(data.CurrentFloorIndex, at.ShownFloor);
        EXPECT_EQ(data.CurrentRoomIndex, at.ShownRoom);
        EXPECT_EQ(data.CurrentRoomType, at.Shown);
        EXPECT_EQ(data.UnfinishedDoorIndex, at.OpenDoor);
        EXPECT_EQ(data.UnfinishedRoomType, at.Behind);
        // Follows what is behind the door and not the open door's number, which is -1 in a
        // fountain room that is still to be used.
        EXPECT_EQ(data.HasUnfinishedBusiness, at.Behind != Kind::None);
        EXPECT_EQ(data.CurrentRoomDoors.size(), at.Doors);
        EXPECT_FALSE(data.IsUpdatingData);
    }
    // Seven doors have been taken by now, three of them on the second floor. Four back therefore
    // reaches into the first floor's list, and nine back lies before the start.
    EXPECT_EQ(data.GetLastXDoorIndex(4), 1);  // back on the first floor
    EXPECT_EQ(data.GetLastXDoorIndex(9), -1);
    // The first floor has rooms 0 to 3. An index beyond them leads to the next floor's first room,
    // which has two doors.
    EXPECT_EQ(data.GetDoorsInRoom(0, 11).size(), 2u);
    EXPECT_EQ(data.GetDoorsInRoom(1, -1).front().RoomType, Kind::Stairs);
    EXPECT_TRUE(data.GetDoorsInRoom(3, 0).empty());
    // Room 4 is one past the first floor's end, so door 1 is the next floor's challenge.
    EXPECT_EQ(data.GetRoomType(0, 4, 1), Kind::Challenge);
    // These numbers are the doors' values: 9 belongs to the second boss and 8 to the challenge
    // beside him.
    EXPECT_TRUE(data.IsBossDoor(9));
    EXPECT_FALSE(data.IsBossDoor(8));
    // The boss has RoomNo 3, which is index 2. A floor that does not exist gives -1 for its
    // stairs.
    EXPECT_EQ(data.GetBossRoomIndex(0), std::vector<int>{2});
    EXPECT_EQ(data.GetStairRoomIndex(1), 2);
    EXPECT_EQ(data.GetStairRoomIndex(2), -1);
    // Levels below zero count as zero and give the plain 100 percent.
    for (auto [level, percent] : {std::pair(-3, 100), {0, 100}, {1, 104}, {2, 110}, {5, 127}, {10, 162}})
        EXPECT_EQ(LabyrinthDataManager::GetStatBoost(level, true), static_cast<float>(percent));
}

TEST(Exploration, WoundsSurviveTheirRatio) {
    // Health is kept between battles as a ratio. Multiplied back and truncated, it must give the
    // same points, or a hero would lose one without being hit. The step grows with the part, 1 to
    // 9 and then 11, 13, so large totals stay quick.
    for (int whole : {1, 7, 100, 4327, 99991})
        for (int part = 1; part <= whole; part += 1 + part / 9)
            EXPECT_EQ(Battle::Truncate(static_cast<float>(whole) * Battle::AsRatio(part, whole)), part) << whole;
}

TEST_F(LabyrinthTest, IsWalkedFromTheFirstDoorToTheLastChest) {
    EXPECT_EQ(Scene(), "Labyrinth");
    for (int labyrinths = 0; labyrinths < 2; ++labyrinths) {
        // The limit of 40 ends a walk that gets nowhere, and the assertion after the loop then
        // fails.
        for (int steps = 0; !IsThrough() && steps < 40; ++steps) {
            GoOn();
            ASSERT_FALSE(HasFatalFailure());
            ASSERT_EQ(State(), StateOfServer());
        }
        ASSERT_TRUE(IsThrough());
        // Two days on the server's clock are enough for a new labyrinth, which must have another
        // id.
        Now = Now + TimeSpan::FromDays(2);
        std::string last = Data().LabyrinthModel->LabyrinthId;
        ASSERT_TRUE(Open());
        EXPECT_NE(Data().LabyrinthModel->LabyrinthId, last);
        if (labyrinths > 0) continue;
        Player().ReloadPlayerData();  // tells of the new day, once
        EXPECT_TRUE(RunUntil([&] { return !Popups.empty(); }, 0.01));
        // Win demands that no popup is open, so the news must be gone before the second walk.
        Popups.clear();
    }
}

// Each action finds the server in trouble first. Then its reply is lost, though the server has done it.
TEST_F(LabyrinthTest, ARefusalChangesNothing) {
    for (int steps = 0; !IsThrough() && steps < 40; ++steps) {
        std::string before = State();
        // The refused action is the argument, so it has run before this body starts. The mood must
        // be Fine again before State, which is then compared with the state before the action.
        auto refused = [&](bool followed) {
            EXPECT_FALSE(followed);
            EXPECT_EQ(Popups, std::vector<std::string>{"popup.labyrinth_refused"});
            Popups.clear();
            Timed.SetMood(Server::Mood::Fine);
            EXPECT_EQ(State(), before);
        };
        ExpectErrorLine("Request Failed");
        // After a boss there is no door to choose. The type found for -1 is not used, since that
        // case is taken first below.
        int door = Data().CurrentRoomType == Kind::BossBattle ? -1 : Choose();
        Kind type = Data().GetCurrentRoomDoorType(door);
        Timed.SetMood(Server::Mood::Refusing);
        if (door < 0) {
            refused(Resolve());
            // GoOn repeats the stairs below, and this time the reply is lost. Act then answers the
            // retry popup.
            Timed.SetMood(Server::Mood::Cut, 1);
        } else if (type == Kind::Battle || type == Kind::BossBattle || type == Kind::Challenge) {
            // Does not go through EnterBattle, which would ask for the reward first while the
            // server is refusing.
            refused(Act([&](auto done, auto failed) { Controller().InitiateBattle(door, Ride(done), failed); }));
        } else {
            refused(OpenDoor(door));
            Timed.SetMood(Server::Mood::Cut, 1);
            ASSERT_TRUE(OpenDoor(door));
            // The open door has changed the state, and refused compares with this variable, so it
            // is taken again.
            before = State();
            ExpectErrorLine("Request Failed");
            Timed.SetMood(Server::Mood::Refusing);
            refused(Resolve());
            // The client is closed, and comes back into the same room.
            ASSERT_TRUE(Open());
            EXPECT_EQ(State(), before);
            ASSERT_TRUE(Resolve());
            Controller().QuitLabyrinth();  // takes what was opened
            ASSERT_EQ(State(), StateOfServer());
            // This step is complete. GoOn would already choose the next door.
            continue;
        }
        GoOn();
        ASSERT_FALSE(HasFatalFailure());
        ASSERT_EQ(State(), StateOfServer());
    }
    EXPECT_TRUE(IsThrough());
}

TEST_F(LabyrinthTest, OnlyThoseWhoStillStandHavePower) {
    int door = std::ranges::find(Data().CurrentRoomDoors, Kind::Battle, &Shared::LabyrinthRoom::RoomType)->DoorNo;
    auto enemies = Data().GetEnemiesInDoor(door);
    // Reads the list by reference, so each call counts the enemies as they are at that moment.
    auto power = [&] { return Data().GetEnemiesCombatPoint(enemies, 1); };
    int all = power();
    // The enemy found is replaced by a copy before his health is set to 0, so the data manager's
    // own enemy stays whole.
    auto fallen =
        std::ranges::find_if(enemies, [](const auto& enemy) { return LabyrinthDataManager::IsWaiting(enemy.get()); });
    ASSERT_NE(fallen, enemies.end());
    *fallen = std::make_shared<Shared::HeroNPCWithRatio>(**fallen);
    (*fallen)->HealthRatio = 0;
    int withFallen = power();
    enemies.erase(fallen);
    // A fallen enemy must count exactly as one who is not there at all.
    EXPECT_EQ(withFallen, power());
    EXPECT_LT(withFallen, all);
}

TEST_F(LabyrinthTest, ADefeatLeavesWounds) {
    int door = std::ranges::find(Data().CurrentRoomDoors, Kind::Battle, &Shared::LabyrinthRoom::RoomType)->DoorNo;
    ASSERT_TRUE(EnterBattle(door));
    // What comes out is ignored, and a defeat is reported even if the heroes have won.
    FightOn();
    ASSERT_TRUE(Report(Battle::BattleConfirmResult::Lost()));
    auto heroes = Data().LabyrinthPlayerModel->HeroesCondition;
    EXPECT_TRUE(std::ranges::any_of(heroes, [](const auto& hero) { return hero.HealthRatio < 1; }));
}

// He has gone on with another device.
TEST_F(LabyrinthTest, ARefusalShowsWhereThePlayerStands) {
    int door = Choose(), resets = 0;
    bool isOpen = false, isReloaded = false;
    // Sent past the controller and the data manager, so the server has the door open while this
    // client still shows it closed.
    Get<LabyrinthRequestManager>().OpenDoor({Player().PlayerId(), Data().LabyrinthModel->LabyrinthId, door},
        {&Data(), [&](std::shared_ptr<LabyrinthOpenDoorResponse> reply) { isOpen = reply->IsSuccess; }});
    ASSERT_TRUE(RunUntil([&] { return isOpen; }));
    Controller().OnLabyrinthViewReset.Add({&Data(), [&] { ++resets; }});
    Get<SignalManager>().SubscribeOnce<PlayerDataReloadedSignal>(&Data(), [&] { isReloaded = true; });
    ExpectErrorLine("Open Door Request Failed");
    // The server refuses a door that is already open. The client must then fetch the true state
    // and reset its view, without a popup.
    Controller().InitiateBattle(door, {});
    ASSERT_TRUE(RunUntil([&] { return resets > 0; }));
    EXPECT_TRUE(RunUntil([&] { return isReloaded; }));  // he may have earned something there
    EXPECT_EQ(Data().UnfinishedDoorIndex, door);
    EXPECT_TRUE(Popups.empty());
}

TEST_F(LabyrinthTest, MayShiftInTheMidstOfABattle) {
    auto& battles = Get<Battle::IBattleManager>();
    std::string first = Data().LabyrinthModel->LabyrinthId;
    int door = std::ranges::find(Data().CurrentRoomDoors, Kind::Battle, &Shared::LabyrinthRoom::RoomType)->DoorNo;
    for (bool isWon : {true, false}) {
        ASSERT_TRUE(EnterBattle(door));
        auto result = FightOn();
        // The labyrinth ends on the server while the battle is still running here. The client's
        // clock stays, so it learns of this only from the refusal.
        Now = Now + TimeSpan::FromDays(2);
        std::string purse = Purse();
        ExpectErrorLine("Battle Request Failed");
        bool isTold = false;
        // The win is answered with empty rewards, and the purse must stay as it was.
        if (isWon)
            battles.WinBattle(result, {&Data(), [&](const Rewards& rewards) { isTold = rewards.empty(); }});
        else
            battles.LoseBattle({&Data(), [&] { isTold = true; }});
        ASSERT_TRUE(RunUntil([&] { return isTold; }));
        EXPECT_NE(Data().LabyrinthModel->LabyrinthId, first);
        first = Data().LabyrinthModel->LabyrinthId;
        EXPECT_EQ(std::ranges::count(Popups, "popup.labyrinth_shifted"), 1);
        Popups.clear();
        EXPECT_EQ(Purse(), purse);
        // What was left over from the old labyrinth may not carry into the new one.
        EXPECT_FALSE(Data().HasUnfinishedBusiness || Controller().LastActionIsBattle || Controller().LastBattleWasWon);
        ASSERT_TRUE(Settle());
        // The new labyrinth has other doors, so the number found before no longer holds.
        door = std::ranges::find(Data().CurrentRoomDoors, Kind::Battle, &Shared::LabyrinthRoom::RoomType)->DoorNo;
    }

    // Any other action leads into the new one.
    Now = Now + TimeSpan::FromDays(2);
    ExpectErrorLine("Open Door Request Failed");
    Controller().OpenDoor(door, {});
    ASSERT_TRUE(RunUntil([&] { return Data().LabyrinthModel->LabyrinthId != first; }));
    ASSERT_TRUE(Settle());

    // When the client sees the end come, no battle begins, and the player is led out, and told so once.
    door = std::ranges::find(Data().CurrentRoomDoors, Kind::Battle, &Shared::LabyrinthRoom::RoomType)->DoorNo;
    ASSERT_TRUE(EnterBattle(door));
    auto battle = battles.CurrentBattleInfo();
    int begun = 0;
    auto begin = [&] {
        // The battle goes on only if it calls back, so begun shows whether it was let through.
        dynamic_cast<Battle::IBattleStartListener&>(*battle).OnBattleStart({&Controller(), [&] { ++begun; }});
    };
    begin();
    EXPECT_EQ(begun, 1);
    Popups.clear();
    // Now it is the client's clock that moves, and not the server's. The client has to notice the
    // end by itself.
    static_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromDays(2));
    begin();
    EXPECT_EQ(begun, 1);
    ASSERT_TRUE(RunUntil([&] { return Scene() == "Labyrinth"; }));
    // Neither action may go ahead or add a second popup while the player is being led out.
    Controller().OpenDoor(door, {});
    Controller().InitiateStairs({});
    EXPECT_EQ(Popups, std::vector<std::string>{"popup.labyrinth_shifting"});
    Ok();
    EXPECT_TRUE(RunUntil([&] { return Scene() == "Main"; }));

    // Also the next time.
    ASSERT_TRUE(Open());
    // Being told once holds for one visit only: after coming in again, the player must get the
    // message anew.
    static_cast<ManualClock&>(Get<Clock>()).Advance(TimeSpan::FromDays(2));
    Popups.clear();
    Controller().OpenDoor(door, {});
    EXPECT_EQ(Popups, std::vector<std::string>{"popup.labyrinth_shifting"});
}

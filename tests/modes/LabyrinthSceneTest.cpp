// The labyrinth as a player sees it: through its doors, and what waits behind them.

#include "../items/ItemWorld.h"
#include "TowerWorld.h"
#include "engine/Camera.h"
#include "engine/Scenes.h"
#include "engine/widgets/ProgressBar.h"
#include "foundation/GlobalFadeController.h"
#include "modes/labyrinth/LabyrinthController.h"
#include "modes/labyrinth/LabyrinthEnvironments.h"
#include "modes/labyrinth/LabyrinthFloorProgressHandler.h"
#include "modes/labyrinth/LabyrinthMenuUiHandler.h"
#include "modes/labyrinth/LabyrinthView.h"
#include "simulation/Exploration.h"

using namespace ZVK;
using RoomType = Shared::LabyrinthRoomType;

namespace {

struct LabyrinthSceneTest : ItemWorld {
    LabyrinthSceneTest()
        : ItemWorld({{"ELX", 99}}, {}, [](Server::Tables& tables) {
              Shared::PlayerCampaign& campaign = tables.NewPlayer.Campaign;
              campaign.CurrentChapter = "4";
              campaign.CurrentSegment = "9";
              campaign.ChapterId = 4;
              campaign.SegmentId = 9;
              TowerWorld::GiveHeroes(tables, TowerWorld::Strong, 60);
          }) {
        ServerTime = ServerTime + TimeSpan::FromDays(48);  // when the first room has a chest, and the next a fountain
    }

    LabyrinthDataManager& Labyrinth() { return Get<LabyrinthDataManager>(); }
    template <class T>
    T& InScene() {
        return *Get<Scenes>().Active()->GetContainer()->Find<T>();
    }
    bool IsIn(const char* scene) {
        return Hand.WaitUntil([&] { return Get<Scenes>().Active()->Name() == scene; });
    }
    const Shared::LabyrinthRoom* FindDoor(RoomType type) {
        for (const auto& door : Labyrinth().CurrentRoomDoors)
            if (door.RoomType == type) return &door;
        return nullptr;
    }
    void Enter() {
        Visit(MainTabScreen::City);
        ASSERT_TRUE(Hand.Tap("Entries/Labyrinth"));
        ASSERT_TRUE(IsIn("Labyrinth"));
        Hand.Wait(1);
        TakeTold();
    }
    void TapInRoom(const SceneObject& thing) {
        Camera* camera = Get<Scenes>().Active()->Find("Scenery/Cameras/Way/Steps/Main")->Get<Camera>();
        Vector3 place = camera->WorldToScreen(thing.WorldPosition());
        Hand.TapAt({place.X, place.Y});
    }
    void TapDoor(int number) {
        TapInRoom(InScene<LabyrinthMainRoomEnvironmentHandler>().Doors()[static_cast<size_t>(number)]->Object());
        Hand.Wait(0.5);
    }
    // The battle behind a door, with everybody well rested.
    void Win(RoomType type) {
        Labyrinth().DrinkElixir({});
        WaitForServer();
        TapDoor(FindDoor(type)->DoorNo);
        ASSERT_TRUE(Hand.Tap("LabyrinthBattle/Panel/Buttons/Battle"));
        ASSERT_TRUE(IsIn("Battle"));
        auto& battles = Get<Battle::IBattleManager>();
        auto& party = Get<Battle::BattleFormationData>().TempPlayerParty;
        party.clear();
        for (const auto& hero : Get<PlayerHeroes>().HeroRosters()) {
            battles.CurrentBattleInfo()->AddLeftSide(Get<PlayerHeroes>().HeroFrontDetails[hero->RosterId].get(),
                static_cast<int>(party.size()), Labyrinth().GetHeroCondition(hero->RosterId),
                Battle::ExplorerBoost(Labyrinth().ExplorerLevel()));
            party.push_back(hero->RosterId);
        }
        bool isTold = false;
        battles.WinBattle(WinBattle(*battles.CurrentBattleInfo()), {&Labyrinth(), [&](const auto&) { isTold = true; }});
        ASSERT_TRUE(Hand.WaitUntil([&] { return isTold; }));
        Get<SignalManager>().Fire(GlobalFadeOutSignal({&Labyrinth(), [&] { battles.CloseBattle(); }}));
        ASSERT_TRUE(IsIn("Labyrinth"));
    }
    SceneObject* Room() { return Get<Scenes>().Active()->Find("Scenery/Rooms/Main"); }
};

}  // namespace

TEST_F(LabyrinthSceneTest, AChestWaitsBehindADoor) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    ASSERT_TRUE(FindDoor(RoomType::Event));
    int door = FindDoor(RoomType::Event)->DoorNo;

    // A door that was left alone, or that the server keeps shut, opens later, also when it never told what lies there.
    Labyrinth().CurrentRoomRewards.clear();
    TapDoor(door);
    ASSERT_TRUE(Hand.Tap("Preview/Panel/Buttons/No"));
    Hand.Wait(0.5);
    TapDoor(door);
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    ExpectErrorLine("Open Door Request Failed");
    ASSERT_TRUE(Hand.Tap("Preview/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    TapDoor(door);
    ASSERT_TRUE(Hand.Tap("Preview/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Labyrinth().CurrentRoomType == RoomType::Event; }));
    Hand.Wait(3);
    EXPECT_EQ(Get<Scenes>().Active()->Find("Scenery/Dark")->Opacity, 0);

    // No way on before the chest is open. That counts once, also when it didn't at first.
    SceneObject& chest = *Room()->Find("Event");
    bool hasHopped = false;
    Hand.FramePassed = [&, rest = chest.Position()] { hasHopped |= chest.Position() != rest; };
    TapDoor(Labyrinth().CurrentRoomDoors.front().DoorNo);
    Hand.FramePassed = {};
    EXPECT_TRUE(hasHopped);
    EXPECT_FALSE(Hand.Find("LabyrinthBattle/Panel"));
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    ExpectErrorLine("Event Request Failed");
    TapInRoom(chest);
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Hand.Wait(0.5);
    auto purse = Player().Currency.Currencies;
    auto bag = Player().Inventory.Items;
    TapInRoom(chest);
    TapInRoom(chest);
    ASSERT_TRUE(Hand.WaitFor("Claim/Panel"));
    Hand.Wait(0.5);
    Hand.PressBack();  // takes it all the same
    Hand.Wait(1);
    EXPECT_TRUE(purse != Player().Currency.Currencies || bag != Player().Inventory.Items);
    EXPECT_FALSE(Labyrinth().HasUnfinishedBusiness);

    // Panels hold the doors off, and give them back.
    int elixirs = Data().GetItemCount("ELX");
    ASSERT_TRUE(Hand.Tap("Panels/Heroes"));
    ASSERT_TRUE(Hand.Tap("Panels/Elixir"));
    ASSERT_TRUE(Hand.Tap("ElixirPanel/Use"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Data().GetItemCount("ELX") == elixirs - 1; }));
    EXPECT_EQ(Labyrinth().GetHeroCondition(Player().Heroes.Heroes[0]->RosterId).EnergyRatio, 1);
    Hand.Wait(3);
    ASSERT_TRUE(Hand.Tap("Panels/Elixir"));
    ASSERT_TRUE(Hand.Tap("ElixirPanel/Use"));
    WaitForServer();
    EXPECT_EQ(Data().GetItemCount("ELX"), elixirs - 1);  // everybody is well
    ASSERT_TRUE(Hand.Tap("Panels/Elixir"));
    ASSERT_TRUE(Hand.Tap("Header/Info"));
    ASSERT_TRUE(Hand.WaitFor("Panel/Text/Scroll/Content/Guide"));
    ASSERT_TRUE(Hand.Tap("Panel/Close"));
    Hand.Wait(0.5);

    // The next room has a fountain, and no way on before somebody drinks.
    ASSERT_TRUE(FindDoor(RoomType::Heal));
    for (const char* answer : {"Healing/Panel/No", "Healing/Panel/Yes"}) {
        TapDoor(FindDoor(RoomType::Heal)->DoorNo);
        ASSERT_TRUE(Hand.Tap(answer));
        Hand.Wait(0.5);
        EXPECT_FALSE(Hand.Find("Healing/Panel"));
    }
    ASSERT_TRUE(Hand.WaitUntil([this] { return Labyrinth().CurrentRoomType == RoomType::Heal; }));
    Hand.Wait(3);
    EXPECT_FALSE(chest.IsActive());
    // Until then nobody knows who waits behind the doors.
    int fight = FindDoor(RoomType::Battle)->DoorNo;
    SceneObject& figure = *Room()->Find(Format("Door_{}/Battle/Mark", fight));
    EXPECT_FALSE(figure.IsActive());
    TapInRoom(*Room()->Find("Heal"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Labyrinth().HasUnfinishedBusiness; }));
    Hand.Wait(0.5);
    EXPECT_TRUE(figure.IsActive());
    TapDoor(fight);
    ASSERT_TRUE(Hand.Tap("LabyrinthBattle/Panel/Paper/Close"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return !Hand.Find("LabyrinthBattle/Panel"); }));
}

TEST_F(LabyrinthSceneTest, LeadsOnToTheLastChest) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    ASSERT_NO_FATAL_FAILURE(Win(RoomType::Battle));
    ASSERT_TRUE(Hand.WaitFor("Progress/Panel/Buttons/Yes"));
    EXPECT_EQ(Shown("Progress/Panel/Level/Before") + Shown("Progress/Panel/Level/After"), "01");
    EXPECT_EQ(Shown("Progress/Panel/Strength/Before") + Shown("Progress/Panel/Strength/After"), "100%104%");
    ASSERT_TRUE(Hand.Tap("Progress/Panel/Buttons/Yes"));
    Hand.Wait(0.5);

    ASSERT_TRUE(FindDoor(RoomType::Resurrect));
    TapDoor(FindDoor(RoomType::Resurrect)->DoorNo);
    ASSERT_TRUE(Hand.Tap("Question/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Labyrinth().CurrentRoomType == RoomType::Resurrect; }));
    Hand.Wait(3);
    EXPECT_TRUE(Hand.Find("Header/Back"));
    EXPECT_FALSE(Room()->Find("Door_1/Resurrect")->IsActive());  // the next room has fewer doors
    TapInRoom(*Room()->Find("Resurrect"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return !Labyrinth().HasUnfinishedBusiness; }));
    Hand.Wait(0.5);

    for (bool isLast : {false, false, true}) {
        while (FindDoor(RoomType::Battle)) {
            ASSERT_NO_FATAL_FAILURE(Win(RoomType::Battle));
            ASSERT_TRUE(Hand.Tap("Progress/Panel/Buttons/Yes"));
            Hand.Wait(0.5);
        }
        ASSERT_NO_FATAL_FAILURE(Win(RoomType::BossBattle));
        if (!isLast) ASSERT_TRUE(Hand.Tap("Progress/Panel/Buttons/Yes"));
        Hand.Wait(3);
        TapInRoom(*Get<Scenes>().Active()->Find(isLast ? "Scenery/Rooms/Last/Chest" : "Scenery/Rooms/Stairs/Chest"));
        ASSERT_TRUE(Hand.Tap("Claim/Panel/Buttons/Yes"));
        Hand.Wait(3);
    }
    EXPECT_EQ(TakeTold().back(), "popup.labyrinth_ending");
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(IsIn("Main"));
    ASSERT_NO_FATAL_FAILURE(Enter());
    EXPECT_TRUE(Hand.Find("Footer/Done"));
    EXPECT_FALSE(Hand.Find("Panels/Elixir"));  // there is nothing left to drink for
    ASSERT_TRUE(Hand.Tap("Footer/Store"));
    EXPECT_TRUE(IsIn("Main"));
}

TEST_F(LabyrinthSceneTest, ABattleThatWasLeftHoldsTheOtherDoorsShut) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    int fought = FindDoor(RoomType::Battle)->DoorNo, other = -1;
    for (const auto& door : Labyrinth().CurrentRoomDoors)
        if (door.DoorNo != fought) other = door.DoorNo;
    TapDoor(fought);
    ASSERT_TRUE(Hand.Tap("LabyrinthBattle/Panel/Buttons/Battle"));
    ASSERT_TRUE(IsIn("Battle"));
    ASSERT_TRUE(Hand.Tap("SelectionHeader/Back"));
    ASSERT_TRUE(IsIn("Labyrinth"));
    Hand.Wait(3);
    TakeTold();
    TapDoor(other);
    EXPECT_EQ(TakeTold(), Lines{"popup.labyrinth_door_locked"});
    TapDoor(fought);
    ASSERT_TRUE(Hand.Tap("LabyrinthBattle/Panel/Buttons/Battle"));
    ASSERT_TRUE(IsIn("Battle"));
    ASSERT_TRUE(Hand.Tap("SelectionHeader/Back"));
    ASSERT_TRUE(IsIn("Labyrinth"));
    Hand.Wait(3);

    // An elixir is gone from the bag, though nobody waited for it.
    int elixirs = Data().GetItemCount("ELX");
    ASSERT_TRUE(Hand.Tap("Panels/Elixir"));
    WaitForServer();
    Game.SetMood(Server::Mood::Slow, 1);
    ASSERT_TRUE(Hand.Tap("ElixirPanel/Use"));
    for (int i = 0; i < 2; ++i) Close<LabyrinthMenuUiHandler>();  // first the panel
    EXPECT_TRUE(IsIn("Main"));
    EXPECT_TRUE(Hand.WaitUntil([&] { return Data().GetItemCount("ELX") == elixirs - 1; }));
}

TEST_F(LabyrinthSceneTest, WhoTapsADoorTooLateIsLedIntoTheNewLabyrinth) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    std::string first = Labyrinth().LabyrinthModel->LabyrinthId;
    TapDoor(FindDoor(RoomType::Battle)->DoorNo);
    ServerTime = ServerTime + TimeSpan::FromDays(2);
    ExpectErrorLine("Open Door Request Failed");
    ASSERT_TRUE(Hand.Tap("LabyrinthBattle/Panel/Buttons/Battle"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return Labyrinth().LabyrinthModel->LabyrinthId != first; }));
    Hand.Wait(1);
    EXPECT_EQ(TakeTold(), Lines{"popup.labyrinth_shifted"});
    EXPECT_TRUE(IsIn("Labyrinth"));
}

TEST_F(LabyrinthSceneTest, AllDoorsStayInAWindowThatBecomesNarrow) {
    SdlGraphics wide(96, 128), narrow(72, 128);
    Get<Screen>().SetCanvas(wide.Screen());
    ASSERT_NO_FATAL_FAILURE(Enter());
    Get<Screen>().SetCanvas(narrow.Screen());
    Camera* camera = Get<Scenes>().Active()->Find("Scenery/Cameras/Way/Steps/Main")->Get<Camera>();
    SceneObject& last = InScene<LabyrinthMainRoomEnvironmentHandler>().Doors()[2]->Sign();
    float place = camera->WorldToScreen(last.WorldPosition()).X;
    EXPECT_LT(place, 620);
    Hand.Wait(0.1);
    EXPECT_NEAR(Hand.Find("Signs/2")->ScreenArea().Center().X, place, 1);
}

TEST_F(LabyrinthSceneTest, RoomsHangOnAStringAsLongAsTheFloor) {
    ASSERT_NO_FATAL_FAILURE(Enter());
    auto& progress = InScene<LabyrinthFloorProgressHandler>();
    SceneObject& way = *progress.Object().Find("Way");
    auto seen = [&] {
        std::string rooms;
        for (const auto& room : progress.Object().Find("Rooms")->Children())
            if (room->IsActive())
                rooms += (room->Find("Here")->IsActive() ? "(" : "") + std::string(room->Name == "Master" ? "M" : "r") +
                         (room->Find("Lit")->IsActive() ? "+" : "-");
        return rooms;
    };
    progress.Setup(3, 11, {8});
    EXPECT_EQ(seen(), "r+r+(r+r-r-r-r-r-M-r-");
    EXPECT_NEAR(way.Get<ProgressBar>()->Value(), 2 / 9.f, 0.0001f);
    progress.Setup(1, 2, {});
    EXPECT_EQ(seen(), "(r+");
    EXPECT_EQ(way.Get<ProgressBar>()->Value(), 0);
    progress.Setup(2, 2, {});
    EXPECT_EQ(way.Get<ProgressBar>()->Value(), 1);
    progress.Setup(1, 1, {});
    EXPECT_EQ(seen(), "");
    EXPECT_FALSE(way.IsActive());
}

// The tower as a player sees it: from the city to its floors, and on to the next one.

#include "../items/ItemWorld.h"
#include "data/events/EventDataManager.h"
#include "engine/Camera.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "engine/World.h"
#include "engine/widgets/Text.h"
#include "modes/dungeon/DungeonDataManager.h"
#include "modes/tower/DungeonEventSelectionPopup.h"
#include "modes/tower/TowerController.h"
#include "modes/tower/TowerDataManager.h"
#include "modes/tower/TowerEnvironmentHandler.h"
#include "modes/tower/TowerFloorManager.h"

using namespace ZVK;

namespace {

struct TowerSceneTest : ItemWorld {
    // Far enough for the tower, whose first two floors are chests here.
    explicit TowerSceneTest(size_t floors = 30)
        : ItemWorld({}, {}, [floors](Server::Tables& tables) {
              Shared::PlayerCampaign& campaign = tables.NewPlayer.Campaign;
              campaign.CurrentChapter = "4";
              campaign.CurrentSegment = "9";
              campaign.ChapterId = 4;
              campaign.SegmentId = 9;
              for (size_t i : {0, 1}) {
                  tables.Tower[i]->Type = Shared::TowerType::Event;
                  tables.Tower[i]->Enemies.clear();
              }
              tables.Tower.resize(floors);
          }) {}

    std::string SceneName() { return Get<Scenes>().Active()->Name(); }
    TowerFloorManager& Column() { return *Get<Scenes>().Active()->GetContainer()->Find<TowerFloorManager>(); }
    float HeightOf(int floor) { return Column().GetActiveFloorWithNumber(floor)->Object().Position().Y; }
    bool Shows(int floor, const char* part) {
        return Column().GetActiveFloorWithNumber(floor)->Object().Find(part)->IsActive();
    }
    void OpenChest() {
        ASSERT_TRUE(Hand.Tap("Standard/Action"));
        ASSERT_TRUE(Hand.Tap("Buttons/Collect"));
    }
    void GoToTower() {
        Visit(MainTabScreen::City);
        ASSERT_TRUE(Hand.Tap("Entries/Events"));
        ASSERT_TRUE(Hand.WaitFor("Banners/Content/Banner"));
        Hand.Wait(0.5);
        ASSERT_TRUE(Hand.Tap("Banners/Content/Banner"));
        ASSERT_TRUE(Hand.WaitUntil([this] { return SceneName() == "Tower"; }));
        Hand.Wait(1);
    }
};

struct LowTowerTest : TowerSceneTest {
    LowTowerTest() : TowerSceneTest(2) {}
};

}  // namespace

TEST_F(TowerSceneTest, AFingerThrowsTheColumnOn) {
    GoToTower();
    auto& pointer = Get<Pointer>();
    pointer.Press({700, 640}, 1);  // a thumb that rests, but has rolled a little
    pointer.Move({700, 660}, 1);
    Hand.Wait(0.1);
    auto glide = [&](float from, float to) {
        pointer.Press({360, from});
        for (int i = 0; i <= 8; ++i) {
            if (i == 4) pointer.Press({20, 900}, 2);  // a palm
            pointer.Move({360, from + (to - from) * static_cast<float>(i) / 8});
            Hand.Wait(0.016);
        }
        pointer.Release({360, to});  // in a frame of its own
        float left = HeightOf(4);
        Hand.Wait(1);
        return HeightOf(4) - left;
    };
    for (int i = 0; i < 2; ++i) EXPECT_LT(glide(500, 700), -1);
    EXPECT_GT(glide(700, 500), 1);
}

TEST_F(TowerSceneTest, TheLowestFloorStaysAboveTheButtonInAWindowThatBecomesWide) {
    GoToTower();
    SdlGraphics wide(96, 128);
    Get<Screen>().SetCanvas(wide.Screen());
    Hand.Wait(0.1);
    Camera* camera = Get<Scenes>().Active()->Find("MainCamera")->Get<Camera>();
    Vector3 floor = Column().GetActiveFloorWithNumber(1)->Object().WorldPosition();
    EXPECT_LT(camera->WorldToScreen(floor).Y, Hand.Find("Standard/Action")->ScreenArea().Y);
}

TEST_F(LowTowerTest, StaysLitWhenItIsDone) {
    GoToTower();
    EXPECT_FALSE(Shows(2, "Light"));
    OpenChest();
    ASSERT_TRUE(Hand.WaitUntil([this] { return Shows(2, "Sparks"); }));
    Hand.Wait(2);
    EXPECT_FALSE(Hand.Find("Standard/Done"));
    OpenChest();
    ASSERT_TRUE(Hand.WaitFor("Standard/Done"));
    Hand.Wait(3);
    EXPECT_FALSE(Hand.Find("Standard/Action"));
    for (int floor : {1, 2}) {
        EXPECT_TRUE(Shows(floor, "Light"));
        EXPECT_FALSE(Shows(floor, "Sparks"));
    }
    // An opened chest stays open when the scenery was away.
    auto face = [this] {
        return Column().GetActiveFloorWithNumber(1)->Object().Find("Chest/Face")->Get<SpriteRenderer>()->Shown;
    };
    Sprite open = face();
    auto& scenery = *Get<Scenes>().Active()->GetContainer()->Find<TowerEnvironmentHandler>();
    scenery.HideTower();
    Hand.Wait(0.1);
    scenery.ShowTower();
    Hand.Wait(0.5);
    EXPECT_EQ(face(), open);

    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitUntil([this] { return SceneName() == "Main"; }));
    EXPECT_TRUE(Hand.WaitFor("Banner/Complete"));
}

TEST_F(TowerSceneTest, LeadsFromFloorToFloor) {
    GoToTower();
    float line = HeightOf(1);
    EXPECT_EQ(HeightOf(3), line + 28);

    // The column stays under the finger, and stops where it began.
    Hand.Drag({360, 500}, {360, 700}, 0.6);
    Hand.Wait(2);
    EXPECT_LT(HeightOf(3), line + 28 - 10);
    Get<TowerDataManager>().NearestChestNumber = 12;  // so high that the first floor leaves the picture
    for (int i = 0; i < 6; ++i) Hand.Drag({360, 500}, {360, 900}, 0.2);
    Hand.Drag({360, 700}, {360, 300}, 0.2);
    for (int i = 0; i < 6; ++i) Hand.Drag({360, 900}, {360, 200}, 0.2);
    Hand.Wait(2);
    ASSERT_TRUE(Column().GetActiveFloorWithNumber(1));
    EXPECT_NEAR(HeightOf(1), line, 0.01f);

    // A chest that the server keeps shut can be opened later.
    WaitForServer();
    Game.SetMood(Server::Mood::Refusing, 1);
    ExpectErrorLine("Event Request Failed");
    ASSERT_TRUE(Hand.Tap("Standard/Action"));
    ASSERT_TRUE(Hand.Tap("Buttons/Collect"));
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    ASSERT_TRUE(Hand.Tap("Standard/Action"));
    ASSERT_TRUE(Hand.Tap("Buttons/Collect"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Get<TowerDataManager>().CurrentFloorNumber() == 2; }));
    // No popup that closes meanwhile lets a finger into the way to the next floor.
    int drags = 0;
    Column().OnDraggingStarted.Add({&Column(), [&drags] { ++drags; }});
    Column().SetActiveFloorDrag(true);
    Hand.Drag({360, 500}, {360, 700}, 0.2);
    EXPECT_EQ(drags, 0);
    ASSERT_TRUE(Hand.WaitUntil([&] { return std::abs(HeightOf(2) - line) < 0.01f; }));

    // An impatient player opens the next chest while its floor still lights up.
    ASSERT_TRUE(Hand.Tap("Standard/Action"));
    ASSERT_TRUE(Hand.Tap("Buttons/Collect"));
    ASSERT_TRUE(Hand.WaitUntil([&] { return std::abs(HeightOf(3) - line) < 0.01f; }));
    Hand.Wait(2);
    EXPECT_FALSE(Shows(2, "Sparks"));
    EXPECT_TRUE(Shows(3, "Sparks"));
    auto follows = [this] {
        float before = HeightOf(3);
        Hand.Drag({360, 500}, {360, 600}, 0.6);
        Hand.Wait(1);
        return HeightOf(3) < before - 1;
    };
    EXPECT_TRUE(follows());

    // The way back works also out of the popup before a battle.
    ASSERT_TRUE(Hand.Tap("Standard/Info"));
    ASSERT_TRUE(Hand.Tap("FeatureInformation/Panel/Close"));
    ASSERT_TRUE(Hand.Tap("Standard/Action"));
    EXPECT_GT(std::stoi(Shown("TowerBattlePopup/Panel/Power/Value")), 0);
    ASSERT_TRUE(Hand.Tap("TowerBattlePopup/Panel/Paper/Close"));
    Hand.Wait(0.5);
    EXPECT_TRUE(follows());
    ASSERT_TRUE(Hand.Tap("Standard/Action"));
    ASSERT_TRUE(Hand.Tap("TowerBattlePopup/Panel/Buttons/Battle"));
    EXPECT_TRUE(Hand.WaitUntil([this] { return SceneName() == "Battle"; }));
}

// And back from there to the events, whether he could go in or not.
TEST_F(TowerSceneTest, AnEventLeadsStraightIntoItsDungeon) {
    auto tapDungeon = [this] {
        ASSERT_TRUE(Hand.WaitFor("Events/All/Cards/Card"));
        Hand.Wait(0.5);
        for (SceneObject* card : Cells("Events/All/Cards"))
            if (card->Find("Tag")->Get<Text>()->Value() == "Event dungeon")
                return Hand.TapAt(card->ScreenArea().Center());
        FAIL() << "there is no dungeon";
    };
    Visit(MainTabScreen::Campaign);
    ASSERT_TRUE(Hand.Tap("Buttons/Events/Button"));
    Game.SetMood(Server::Mood::Refusing);
    tapDungeon();
    ASSERT_TRUE(Hand.Tap("Notice/Panel/Buttons/Yes"));
    Game.SetMood(Server::Mood::Fine);
    tapDungeon();
    ASSERT_TRUE(Hand.WaitUntil([this] { return SceneName() == "Tower"; }));
    Hand.Wait(1);
    const std::string guide = Shown("Panel/Text/Scroll/Content/Guide");  // at the first visit
    ASSERT_TRUE(Hand.Tap("Panel/Close"));
    SceneObject* scenery = Get<Scenes>().Active()->Find("Scenery");
    for (const char* button : {"Event/Store", "Event/Deals"}) {
        ASSERT_TRUE(Hand.Tap(button));
        ASSERT_TRUE(Hand.WaitUntil([scenery] { return !scenery->IsActive(); }));
        ASSERT_TRUE(Hand.Tap("EventStore/Back"));
        EXPECT_TRUE(Hand.WaitUntil([scenery] { return scenery->IsActive(); }));
    }
    ASSERT_TRUE(Hand.Tap("Event/Back"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return SceneName() == "Main"; }));
    EXPECT_TRUE(Hand.WaitFor("Events/All/Cards/Card"));
    Get<SignalManager>().Fire(ShowInformationSignal(InformationType::Tower));
    ASSERT_TRUE(Hand.WaitFor("Panel/Text/Scroll/Content/Guide"));
    EXPECT_NE(Shown("Panel/Text/Scroll/Content/Guide"), guide);  // the tower has words of its own
    EXPECT_EQ(Shown("Panel/Ribbon/Title"), "Tower");
    ASSERT_TRUE(Hand.Tap("Panel/Lore"));
    EXPECT_TRUE(Shown("Panel/Text/Scroll/Content/Lore").starts_with("Nobody remembers"));
    ASSERT_TRUE(Hand.Tap("Panel/Guide"));
    EXPECT_TRUE(Shown("Panel/Text/Scroll/Content/Guide").starts_with("On most floors"));
    EXPECT_FALSE(Hand.Find("Panel/Text/Scroll/Content/Lore"));
}

TEST_F(TowerSceneTest, ADungeonWaitsUntilItsEventIsOpen) {
    Data().Player().Campaign.CurrentChapter = "1";
    Data().Player().Campaign.CurrentSegment = "7";
    Visit(MainTabScreen::City);
    auto& known = Get<Dungeon::DungeonDataManager>().DungeonEventPairs;
    ASSERT_TRUE(Hand.WaitUntil([&known] { return !known.empty(); }));
    known["lamplighters"] = "";  // has been withdrawn since
    ASSERT_TRUE(Hand.Tap("Entries/Events"));
    ASSERT_TRUE(Hand.WaitUntil([this] { return Cells("Banners/Content").size() == 2; }));
    Hand.Wait(0.5);
    TakeTold();
    Hand.TapAt(Cells("Banners/Content")[1]->ScreenArea().Center());
    EXPECT_EQ(TakeTold(), (Lines{"popup.event_locked"}));

    known.clear();  // the new day's events come without it
    Get<SignalManager>().Fire(UpdateEventDataSignal());
    EXPECT_TRUE(Hand.WaitUntil([this] { return Cells("Banners/Content").size() == 1; }));
}

TEST_F(TowerSceneTest, TheWayBackEndsAtTheSelection) {
    GoToTower();
    Hand.PressBack();
    ASSERT_TRUE(Hand.WaitUntil([this] { return SceneName() == "Main"; }));
    EXPECT_TRUE(Hand.WaitFor("Banners/Content/Banner"));
    EXPECT_FALSE(Get<TowerController>().IsActive);

    // Who goes back before the answer isn't led on by it.
    Hand.Wait(1);
    Game.SetMood(Server::Mood::Slow);
    ASSERT_TRUE(Hand.Tap("Banners/Content/Banner"));
    Close<DungeonEventSelectionPopup>();
    Hand.Wait(6);
    Game.SetMood(Server::Mood::Fine);
    EXPECT_EQ(SceneName(), "Main");
    EXPECT_TRUE(Hand.Find("City/Entries"));
}

#include "modes/tower/TowerPages.h"

#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "modes/dungeon/DungeonDataManager.h"
#include "modes/tower/DungeonEventSelectionPopup.h"
#include "modes/tower/DungeonTowerController.h"
#include "modes/tower/TowerController.h"
#include "modes/tower/TowerInfoUiHandler.h"
#include "modes/tower/TowerSelectionMenuUiHandler.h"

namespace ZVK {

namespace {

bool IsIn(Pilot& pilot, const char* scene) {
    return pilot.WaitUntil([&] { return pilot.Client().Get<Scenes>().Active()->Name() == scene; });
}

void ShowTower(Pilot& pilot, SceneObject&) {
    pilot.Client().Get<DungeonTowerController>().QuitTower();
    pilot.Client().Get<TowerController>().OpenTower("Main", {});
    IsIn(pilot, "Tower");
}

void ShowTowerBattle(Pilot& pilot, SceneObject& stage) {
    ShowTower(pilot, stage);
    pilot.Wait(0.5);
    pilot.Tap("Standard/Action");
}

void ShowTowerInformation(Pilot& pilot, SceneObject& stage) {
    ShowTower(pilot, stage);
    SceneObject* popups = pilot.Client().Get<Scenes>().Active()->Find("Interface/Popup");
    pilot.Client().Get<Layouts>().Build("tower/info", *popups)->Get<TowerInfoUiHandler>()->FadeIn();
}

void ShowDungeonInformation(Pilot& pilot, SceneObject&) {
    auto& dungeons = pilot.Client().Get<Dungeon::DungeonDataManager>();
    dungeons.LoadDungeons({&dungeons, [&] {
                               if (!dungeons.DungeonEventPairs.empty())
                                   pilot.Client().Get<DungeonTowerController>().EnterTowerDungeon(
                                       dungeons.DungeonEventPairs.begin()->first);
                           }});
    IsIn(pilot, "Tower");
}

void ShowDungeon(Pilot& pilot, SceneObject& stage) {
    ShowDungeonInformation(pilot, stage);  // which opens on the first visit only
    pilot.Wait(0.5);
    pilot.Tap("FeatureInformation/Panel/Close");
    pilot.Wait(0.5);
}

SceneObject* ShowCity(Pilot& pilot) {
    EnterMain(pilot, MainTabScreen::City);
    return pilot.Client().Get<Scenes>().Active()->Find("Interface/Popup");
}

void ShowSelection(Pilot& pilot, SceneObject&) {
    ShowCity(pilot)->Find("TowerSelection")->Get<DungeonEventSelectionPopup>()->Show();
}

void ShowOlderSelection(Pilot& pilot, SceneObject&) {
    SceneObject* popups = ShowCity(pilot);
    auto menu = pilot.Client().Get<Layouts>().Build("dungeon/menu", *popups)->Get<TowerSelectionMenuUiHandler>();
    menu->DisplayTowerSelectionMenu();
}

constexpr GalleryPage towerPages[] = {
    {"tower", &ShowTower},
    {"tower battle popup", &ShowTowerBattle},
    {"tower information of old", &ShowTowerInformation},
    {"dungeon information", &ShowDungeonInformation},
    {"dungeon", &ShowDungeon},
    {"tower selection", &ShowSelection},
    {"tower selection of old", &ShowOlderSelection},
};

}  // namespace

GalleryPages TowerPages() { return towerPages; }

}  // namespace ZVK

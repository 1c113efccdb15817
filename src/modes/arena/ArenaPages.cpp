#include "modes/arena/ArenaPages.h"

#include "data/player/Landing.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Layouts.h"
#include "engine/Scenes.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "modes/arena/ArenaController.h"
#include "modes/arena/ArenaScreens.h"

namespace ZVK {

using namespace Engine;

namespace {

// Nothing leads to the older arena, so it is bound here.
void ShowArena(Pilot& pilot, SceneObject&) {
    Application& client = pilot.Client();
    client.Services().Bind<ArenaDataManager>().IfNotBound();
    client.Services().Bind<ArenaController>().IfNotBound();
    auto& data = client.Get<ArenaDataManager>();
    EnterMain(pilot, MainTabScreen::City);
    data.PlayerIsAFirstTimer = !data.PlayerArenaAvailability();
    // Other pages have changed his heroes, which the server doesn't know.
    client.Get<PlayerDataManager>().ReloadPlayerData();
    WaitForServer(pilot);
    const auto& heroes = client.Get<PlayerDataManager>().Player().Heroes.Heroes;
    data.SetDefenseTeam({heroes.front()->RosterId}, {&data, [&data] { data.GetArenaData(); }}, {});
    pilot.WaitUntil([&] { return !data.LeaderboardList.empty(); });
    client.Get<Landing>().QuickMenu = QuickMenu::NONE;
    SceneObject* overlay = client.Get<Scenes>().Active()->Find("Interface/Overlay");
    client.Get<Layouts>().Build("arena/menu", *overlay)->Get<ArenaMenuUiHandler>()->Show();
    pilot.Wait(0.5);
}

void ShowArenaRewards(Pilot& pilot, SceneObject& stage) {
    ShowArena(pilot, stage);
    pilot.Tap("Arena/Holder/Tabs/Rewards");
    pilot.Wait(0.3);
}

void ShowArenaOpponents(Pilot& pilot, SceneObject& stage) {
    ShowArena(pilot, stage);
    pilot.Tap("Arena/Holder/Challenge");
    pilot.Wait(0.5);
}

constexpr GalleryPage arenaPages[] = {
    {"arena", &ShowArena},
    {"arena rewards", &ShowArenaRewards},
    {"arena opponents", &ShowArenaOpponents},
};

}  // namespace

GalleryPages ArenaPages() { return arenaPages; }

}  // namespace ZVK

#include "shell/hub/HubPages.h"

#include "data/player/DailyBonusDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Scenes.h"
#include "shell/hub/HubSignals.h"

namespace ZVK {

using namespace Engine;

namespace {

template <MainTabScreen Tab>
void ShowTab(Pilot& pilot, SceneObject&) {
    pilot.Client().Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;  // it would cover the menu
    pilot.Client().Get<PlayerDataManager>().FooterIdx = static_cast<int>(Tab);
    pilot.Client().Get<Scenes>().Load("Main");
    pilot.Wait(0.1);
}

constexpr GalleryPage pages[] = {
    {"main menu", &ShowTab<MainTabScreen::Campaign>},
    {"main menu base", &ShowTab<MainTabScreen::Base>},
    {"main menu city", &ShowTab<MainTabScreen::City>},
};

}  // namespace

GalleryPages HubPages() { return pages; }

}  // namespace ZVK

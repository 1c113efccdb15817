#include "store/general/GeneralStorePages.h"

#include "data/player/DailyBonusDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Scenes.h"
#include "shell/hub/MainMenuController.h"

namespace ZVK {

using namespace Engine;

namespace {

void ShowStore(Pilot& pilot, SceneObject&) {
    Application& client = pilot.Client();
    auto& player = client.Get<PlayerDataManager>();
    client.Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
    player.FooterIdx = static_cast<int>(MainTabScreen::City);
    client.Get<Scenes>().Load("Main");
    pilot.Wait(0.5);
    client.Get<Scenes>().Active()->GetAll<MainMenuController>().at(0)->ShowSubMenu(SubMenu::Store, true);
    pilot.Wait(1);
}

// Opens an offer by its place.
template <int Place>
void ShowOffer(Pilot& pilot, SceneObject& stage) {
    ShowStore(pilot, stage);
    pilot.TapAt({128.f + 232.f * (Place % 3), 640.f + 308.f * (Place / 3)});
    pilot.Wait(0.5);
}

constexpr GalleryPage pages[] = {
    {"store", &ShowStore},
    {"store currency", &ShowOffer<0>},
    {"store shards", &ShowOffer<3>},
    {"store equipment", &ShowOffer<4>},
};

}  // namespace

GalleryPages GeneralStorePages() { return pages; }

}  // namespace ZVK

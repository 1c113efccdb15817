#include "social/settings/SettingPages.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "hub/MainMenuController.h"
#include "social/rating/RatingSignals.h"

namespace ZVK {

using namespace Engine;

namespace {

void ShowSettings(Pilot& pilot, SceneObject&) {
    Application& client = pilot.Client();
    client.Get<PlayerDataManager>().Player().PlayerInfo.Bio = "I came for the lanterns and stayed for the soup.";
    EnterMain(pilot, MainTabScreen::Campaign);
    InScene<MainMenuController>(pilot).ShowSubMenu(SubMenu::Setting, true);
    pilot.Wait(1);
}

template <const char* Tile>
void ShowPopup(Pilot& pilot, SceneObject& stage) {
    ShowSettings(pilot, stage);
    pilot.Tap(Tile);
    pilot.Wait(0.5);
}
constexpr char audio[] = "Menu/Audio", language[] = "Menu/Language", notifications[] = "Menu/Notifications",
               battles[] = "Menu/Battles", illustrations[] = "Menu/Illustrations", power[] = "Menu/Power",
               credits[] = "Menu/Credits", questions[] = "Menu/Questions", redeem[] = "Menu/Redeem",
               topUp[] = "Menu/TopUp", name[] = "Card/Name", bio[] = "Card/Bio", face[] = "Card/Face",
               playerId[] = "Card/Ids/Player", heroes[] = "Card/Heroes/Button";

void ShowAnswers(Pilot& pilot, SceneObject& stage) {
    ShowPopup<questions>(pilot, stage);
    pilot.Tap("Topics/Scroll/Content/Asked/Topic");
    pilot.Wait(0.5);
}

void ShowShowcase(Pilot& pilot, SceneObject& stage) {
    for (const char* id : {"041", "042", "072", "043", "044", "046", "069"}) {
        auto hero = std::make_shared<Shared::HeroRosterData>();
        hero->HeroId = hero->RosterId = id;
        hero->Level = 30;
        pilot.Client().Get<PlayerHeroes>().UpdateHeroDetail(hero);
    }
    ShowPopup<heroes>(pilot, stage);
}

void ShowRating(Pilot& pilot, SceneObject&) {
    EnterMain(pilot, MainTabScreen::Campaign);
    pilot.Client().Get<SignalManager>().Fire(ShowPopupRatingSignal());
    pilot.Tap("Stars/4");
    pilot.Wait(0.5);
}

constexpr GalleryPage settingPages[] = {
    {"settings", &ShowSettings},
    {"settings sound", &ShowPopup<audio>},
    {"settings language", &ShowPopup<language>},
    {"settings notifications", &ShowPopup<notifications>},
    {"settings battles", &ShowPopup<battles>},
    {"settings illustrations", &ShowPopup<illustrations>},
    {"settings power saving", &ShowPopup<power>},
    {"settings credits", &ShowPopup<credits>},
    {"settings questions", &ShowPopup<questions>},
    {"settings answers", &ShowAnswers},
    {"settings code", &ShowPopup<redeem>},
    {"settings id", &ShowPopup<topUp>},
    {"settings player id", &ShowPopup<playerId>},
    {"settings name", &ShowPopup<name>},
    {"settings bio", &ShowPopup<bio>},
    {"settings face", &ShowPopup<face>},
    {"settings heroes", &ShowShowcase},
    {"settings rating", &ShowRating},
};

}  // namespace

GalleryPages SettingPages() { return settingPages; }

}  // namespace ZVK

#include "heroes/summoning/SummoningPages.h"

#include "data/player/PlayerDataManager.h"
#include "heroes/summoning/GachaPopupUiHandler.h"
#include "hub/HubPages.h"
#include "hub/HubSignals.h"
#include "hub/MainMenuController.h"

namespace ZVK {

using namespace Engine;

namespace {

void ShowScreen(Pilot& pilot, SceneObject&) {
    Application& client = pilot.Client();
    auto& player = client.Get<PlayerDataManager>();
    player.AddItems("TCK001", 12 - player.GetItemCount("TCK001"));
    player.AddCurrencies(Shared::CurrencyType::Premium, 2340 - player.GetCurrency(Shared::CurrencyType::Premium));
    player.Player().SpiritPoint = 64;
    EnterMain(pilot, MainTabScreen::Base);
    InScene<MainMenuController>(pilot).ShowSubMenu(SubMenu::Gacha, true);
    pilot.WaitFor("Summoning/Banners/Content/Banner/Shown");
    pilot.Wait(1);
}

template <int Page>
void ShowBanner(Pilot& pilot, SceneObject& stage) {
    ShowScreen(pilot, stage);
    for (int i = 0; i < Page; ++i) pilot.Tap("Strip/Arrows/Right");
    pilot.Wait(1);
}

void ShowRates(Pilot& pilot, SceneObject& stage) {
    ShowBanner<1>(pilot, stage);
    pilot.Tap("Shown/Rates");
    pilot.WaitFor("Rates/Panel");
    pilot.Wait(0.5);
}

void Reveal(Pilot& pilot, std::initializer_list<const char*> heroIds) {
    GachaPopupUiHandler::Heroes heroes;
    for (const char* id : heroIds) {
        heroes.push_back(std::make_shared<Shared::HeroRosterData>());
        heroes.back()->HeroId = id;
        heroes.back()->Level = 1;
    }
    InScene<GachaPopupUiHandler>(pilot).DisplayGacha(GachaType::Summon, heroes, 0);
}

void ShowLantern(Pilot& pilot, SceneObject& stage) {
    ShowScreen(pilot, stage);
    Reveal(pilot, {"072"});
    pilot.Wait(2.2);
}

// Steps out of the light: an outline, then the hero.
template <int Tenths>
void ShowComing(Pilot& pilot, SceneObject& stage) {
    ShowLantern(pilot, stage);
    pilot.TapAt({360, 700});
    pilot.Wait(Tenths * 0.1);
}

void ShowResult(Pilot& pilot, SceneObject& stage) {
    ShowScreen(pilot, stage);
    Reveal(pilot, {"041"});
    pilot.Wait(0.2);
    pilot.Tap("Reveal/Skip");
    pilot.Wait(1.2);
}

void ShowResults(Pilot& pilot, SceneObject& stage) {
    ShowScreen(pilot, stage);
    Reveal(pilot, {"046", "072", "069", "028", "050", "041", "044", "033", "062", "035"});
    pilot.Wait(0.2);
    pilot.Tap("Reveal/Skip");
    pilot.Wait(1.6);
}

constexpr GalleryPage summoningPages[] = {
    {"summoning", &ShowScreen},
    {"summoning candle", &ShowBanner<2>},
    {"summoning rates", &ShowRates},
    {"summon lantern", &ShowLantern},
    {"summon outline", &ShowComing<13>},
    {"summon hero", &ShowComing<44>},
    {"summon result", &ShowResult},
    {"summon results", &ShowResults},
};

}  // namespace

GalleryPages SummoningPages() { return summoningPages; }

}  // namespace ZVK

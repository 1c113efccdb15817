#include "heroes/HeroScreenPages.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/player/DailyBonusDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Scenes.h"
#include "shell/hub/HubSignals.h"

#include <algorithm>

namespace ZVK {

using namespace Engine;

namespace {

void MakeRich(PlayerDataManager& player, const Hero::HeroDataLibrary& catalogue) {
    if (player.HeroRosters().size() > 30) return;
    using enum Shared::CurrencyType;
    for (auto [currency, amount] : {std::pair{Gold, 128450}, {Premium, 2340}, {Soul, 5210}, {XP, 3120}})
        player.AddCurrencies(currency, amount - player.GetCurrency(currency));
    int level = 60;
    for (const auto& [id, hero] : catalogue.GetAllData()) {
        if (id.starts_with('5')) continue;
        auto owned = std::make_shared<Shared::HeroRosterData>();
        owned->HeroId = id;
        owned->RosterId = "sample " + id;
        owned->Level = std::max(1, --level);
        owned->Rank = std::min(4, hero->HeroData.Star);
        player.UpdateHeroDetail(owned);
    }
    player.LockedHeroes.push_back("sample 041");
}

// Opens the heroes' tab of the main menu.
void EnterHeroes(Pilot& pilot) {
    auto& player = pilot.Client().Get<PlayerDataManager>();
    MakeRich(player, pilot.Client().Get<Hero::HeroDataLibrary>());
    pilot.Client().Get<DailyBonusDataManager>().IsPlayerHasSeenDailyLoginThisSession = true;
    player.FooterIdx = static_cast<int>(MainTabScreen::ZiviList);
    pilot.Client().Get<Scenes>().Load("Main");
    pilot.Wait(0.5);
}

void ShowHeroes(Pilot& pilot, SceneObject&) { EnterHeroes(pilot); }

void ShowAltar(Pilot& pilot, SceneObject&) {
    EnterHeroes(pilot);
    pilot.Tap("Heroes/Tabs/Altar");
    for (size_t card : {2, 5, 6}) {
        auto& cards = pilot.Find("Heroes/Scroll/Cards")->Children();
        pilot.TapAt(cards[card]->ScreenArea().Center());
    }
}

void ShowFarewell(Pilot& pilot, SceneObject& stage) {
    ShowAltar(pilot, stage);
    pilot.Tap("Retire/Button");
}

// Opens a hero by its place in the list.
template <int Place>
void ShowHero(Pilot& pilot, SceneObject&) {
    EnterHeroes(pilot);
    pilot.TapAt(pilot.Find("Heroes/Scroll/Cards")->Children()[Place + 1]->ScreenArea().Center());
    pilot.Wait(0.5);
}

void ShowHeroAlone(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    pilot.Tap("HeroDetail/View");
}

void ShowSkill(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    pilot.Tap("Skills/1");
}

void ShowStats(Pilot& pilot, SceneObject& stage) {
    ShowHero<3>(pilot, stage);
    pilot.Tap("Paper/Stats");
}

constexpr GalleryPage pages[] = {
    {"heroes", &ShowHeroes},
    {"heroes altar", &ShowAltar},
    {"heroes farewell", &ShowFarewell},
    {"hero", &ShowHero<3>},
    {"hero of water", &ShowHero<2>},
    {"hero alone", &ShowHeroAlone},
    {"hero skill", &ShowSkill},
    {"hero stats", &ShowStats},
};

}  // namespace

GalleryPages HeroScreenPages() { return pages; }

}  // namespace ZVK

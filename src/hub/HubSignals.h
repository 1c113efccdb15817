#pragma once

#include "data/player/Landing.h"
#include "foundation/ActivitySignals.h"

// Where the player is on the main menu, and what is told of it.

namespace ZVK {

// The screens behind the tabs.
enum class SubMenu {
    None,
    Gacha,
    Ascension,
    Blacksmith,
    Errand,
    Labyrinth,
    Arena,
    Tower,
    Store,
    Compendium,
    FightClub,
    Setting,
    DungeonTower,
    LendZivi
};
ENUM_NAMES(SubMenu, None, Gacha, Ascension, Blacksmith, Errand, Labyrinth, Arena, Tower, Store, Compendium, FightClub,
    Setting, DungeonTower, LendZivi)

// A tab is shown. The footer has gone to it before the old one faded, so `Previous` is the new one too then.
struct MainMenuUpdateSignal : ISignal {
    MainMenuUpdateSignal(MainTabScreen current, MainTabScreen previous) : Current(current), Previous(previous) {}
    std::string_view SoundName() const override {
        return Current == MainTabScreen::City && Previous == MainTabScreen::City ? "SFX_ScreenBack" : "";
    }
    MainTabScreen Current, Previous;
};
// The same once it has come to rest.
struct ChangeMainMenuSignal : ActivitySignal {
    ChangeMainMenuSignal(MainTabScreen mainScreen, MainTabScreen previous)
        : ActivitySignal(ActionType::MainMenuChanged, std::string(NameOf(mainScreen))),
          MainScreen(mainScreen),
          Previous(previous) {}
    MainTabScreen MainScreen, Previous;
};
struct OpenSubMenuSignal : ISignal {
    explicit OpenSubMenuSignal(ZVK::SubMenu subMenu) : SubMenu(subMenu) {}
    std::string_view SoundName() const override { return "SFX_ScreenOpen"; }
    ZVK::SubMenu SubMenu;
};

// The first segment of the first chapter has other banners to summon from.
struct CheckSummonListSignal : ISignal {};

// The player goes on from the summons to his inbox: this isn't the way back to where he came from.
struct SummonsToInboxSignal : ISignal {};

// Asks for the stores of real money anew.
struct UpdatePremiumStoreDataSignal : ISignal {};

}  // namespace ZVK

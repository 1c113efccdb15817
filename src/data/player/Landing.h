#pragma once

#include "engine/Container.h"
#include "engine/Record.h"

#include <string>

namespace ZVK {

using namespace Engine;

// The tabs of the main menu's footer, in their order there.
enum class MainTabScreen { Campaign, ZiviList, Base, City, Friend };
ENUM_NAMES(MainTabScreen, Campaign, ZiviList, Base, City, Friend)

// A screen to open right after the way back to the main menu.
enum class QuickMenu {
    NONE,
    GACHA,
    DAILYBONUS,
    EPISODE,
    ARENA,
    ZIVILIST,
    FIGHTCLUB,
    PREMIUMSHOP,
    PREMIUMSHOPDIAMOND,
    GENERALSTORE,
    EVENTSELECTION,
    CHRONICLE,
    SKINSHOP,
    EVENTLIST
};

// What screens leave for each other: where the main menu opens next. It outlives the scenes.
struct Landing : Service {
    MainTabScreen FooterIdx = MainTabScreen::Campaign;
    ZVK::QuickMenu QuickMenu = ZVK::QuickMenu::NONE;
    std::string LastChronicleZiviId;
    // Where the way back from his page leads, other than to the compendium.
    bool LeadsBackToChronicles = false, LeadsBackToAscension = false;
    bool IsWaitGlobalFadeInQuickMenu = false;
    // From the store, to whatever something was missing for.
    bool LeadsBackToLabyrinth = false;
    std::string LeadsBackToHero;  // by roster id
};

}  // namespace ZVK

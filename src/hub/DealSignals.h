#pragma once

#include "data/player/Landing.h"
#include "foundation/SignalManager.h"

// The premium shop, for whoever doesn't know the main menu's features.

namespace ZVK {

// Asks for its deals, its gems (`PREMIUMSHOPDIAMOND`) or its skins (`SKINSHOP`).
struct DisplayDealsPopup : ISignal {
    explicit DisplayDealsPopup(QuickMenu customQuickMenu = QuickMenu::PREMIUMSHOP) : CustomQuickMenu(customQuickMenu) {}
    std::string_view SoundName() const override { return "SFX_ButtonAccept"; }
    QuickMenu CustomQuickMenu;
};
// The player goes back from it. The sound is that of every screen.
struct PremiumShopBackSignal : ISignal {};

}  // namespace ZVK

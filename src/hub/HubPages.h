#pragma once

#include "foundation/Module.h"

namespace ZVK {

enum class MainTabScreen;

// Opens the main menu on a tab, for pages that go on from there. The daily bonus doesn't greet the player.
void EnterMain(Engine::Pilot& pilot, MainTabScreen tab);

// The tabs of the main menu, as the player who has signed in sees them.
GalleryPages HubPages();

}  // namespace ZVK

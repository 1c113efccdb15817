#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The tabs of the main menu, as the player who has signed in sees them.
GalleryPages HubPages();

}  // namespace ZVK

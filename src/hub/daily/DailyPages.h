#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The daily bonus, and the small popups and panels of the main menu. They show the player who has signed in.
GalleryPages DailyPages();

}  // namespace ZVK

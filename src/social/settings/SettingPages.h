#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The settings of the player who has signed in, with all their popups.
GalleryPages SettingPages();

}  // namespace ZVK

#pragma once

#include "shell/Gallery.h"

namespace ZVK {

// What is seen in battles.
GalleryPages BattlePages();

}  // namespace ZVK

#pragma once

#include "foundation/Module.h"

namespace ZVK {

// What is seen in battles.
GalleryPages BattlePages();

}  // namespace ZVK

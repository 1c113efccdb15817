#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The summoning screen, and what a summon looks like from the lantern to the results.
GalleryPages SummoningPages();

}  // namespace ZVK

#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The screens around the heroes of a player who has come far. They stand last, since they make the player rich.
GalleryPages HeroScreenPages();

}  // namespace ZVK

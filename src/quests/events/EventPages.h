#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The events that are open to the player who has signed in.
GalleryPages EventPages();

}  // namespace ZVK

#pragma once

#include "shell/Gallery.h"

namespace ZVK {

// The events that are open to the player who has signed in.
GalleryPages EventPages();

}  // namespace ZVK

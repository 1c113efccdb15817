#pragma once

#include "shell/Gallery.h"

namespace ZVK {

// The general store, and an offer of each kind.
GalleryPages GeneralStorePages();

}  // namespace ZVK

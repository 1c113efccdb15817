#pragma once

#include "shell/Gallery.h"

namespace ZVK {

// Views that many screens are made of.
GalleryPages FoundationPages();

}  // namespace ZVK

#pragma once

#include "foundation/Module.h"

namespace ZVK {

// Views that many screens are made of.
GalleryPages FoundationPages();

}  // namespace ZVK

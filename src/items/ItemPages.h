#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The bag and the smith's workshop, with all that stands in them.
GalleryPages ItemPages();

}  // namespace ZVK

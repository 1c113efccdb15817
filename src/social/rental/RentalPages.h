#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The lending screen, on both of its pages, with friends who lend heroes.
GalleryPages RentalPages();

}  // namespace ZVK

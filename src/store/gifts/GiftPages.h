#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The gifts on sale.
GalleryPages GiftPages();

}  // namespace ZVK

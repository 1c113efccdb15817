#pragma once

#include "shell/Gallery.h"

namespace ZVK {

// The gifts on sale.
GalleryPages GiftPages();

}  // namespace ZVK

#pragma once

#include "shell/Gallery.h"

namespace ZVK {

// The standard popups, the notices and the curtain.
GalleryPages PopupPages();

}  // namespace ZVK

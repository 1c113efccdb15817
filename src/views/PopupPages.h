#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The standard popups, the notices and the curtain.
GalleryPages PopupPages();

}  // namespace ZVK

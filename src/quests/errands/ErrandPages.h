#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The board of a player whose heroes are out already, an errand opened, and the two popups.
GalleryPages ErrandPages();

}  // namespace ZVK

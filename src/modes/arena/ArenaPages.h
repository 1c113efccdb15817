#pragma once

#include "foundation/Module.h"

namespace ZVK {

GalleryPages ArenaPages();

}  // namespace ZVK

#pragma once

#include "foundation/Module.h"

namespace ZVK {

GalleryPages TowerPages();

}  // namespace ZVK

#pragma once

#include "foundation/Module.h"

namespace ZVK {

GalleryPages HeroPages();

}  // namespace ZVK

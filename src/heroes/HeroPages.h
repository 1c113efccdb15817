#pragma once

#include "shell/Gallery.h"

namespace ZVK {

GalleryPages HeroPages();

}  // namespace ZVK

#pragma once

#include "shell/Gallery.h"

namespace ZVK {

GalleryPages StoryPages();

}  // namespace ZVK

#pragma once

#include "foundation/Module.h"

namespace ZVK {

GalleryPages StoryPages();

}  // namespace ZVK

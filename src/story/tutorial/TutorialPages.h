#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The steps of lessons.
GalleryPages TutorialPages();

}  // namespace ZVK

#pragma once

#include "shell/Gallery.h"

namespace ZVK {

// The steps of lessons.
GalleryPages TutorialPages();

}  // namespace ZVK

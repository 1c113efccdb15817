#pragma once

#include "foundation/Module.h"

namespace ZVK {

GalleryPages LabyrinthPages();

}  // namespace ZVK

#pragma once

#include "foundation/Module.h"

namespace ZVK {

GalleryPages EpisodePages();

}  // namespace ZVK

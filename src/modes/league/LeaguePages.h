#pragma once

#include "foundation/Module.h"

namespace ZVK {

GalleryPages LeaguePages();

}  // namespace ZVK

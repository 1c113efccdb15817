#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The quests of the player who has signed in, as they look after some work.
GalleryPages QuestPages();

}  // namespace ZVK

#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The friends' tab of the player who has signed in, while he makes his first friends.
GalleryPages FriendPages();

}  // namespace ZVK

#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The inbox of the player who has signed in, and his first letter.
GalleryPages MailPages();

}  // namespace ZVK

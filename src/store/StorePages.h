#pragma once

#include "shell/Gallery.h"

namespace ZVK {

// The general store, an event's store and the shop for real money, with their popups.
GalleryPages StorePages();

}  // namespace ZVK

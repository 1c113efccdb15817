#pragma once

#include "foundation/Module.h"

namespace ZVK {

// The general store, an event's store and the shop for real money, with their popups.
GalleryPages StorePages();

}  // namespace ZVK

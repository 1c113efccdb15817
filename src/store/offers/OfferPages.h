#pragma once

#include "foundation/Module.h"

namespace ZVK {

// Special offers, each kind of them.
GalleryPages OfferPages();

}  // namespace ZVK

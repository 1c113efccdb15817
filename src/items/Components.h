#pragma once

#include "engine/Component.h"

namespace ZVK {

// What layouts find of the bag, equipment, mudras and the smith's workshop.
Engine::ComponentTable ItemComponents();

}  // namespace ZVK

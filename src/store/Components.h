#pragma once

#include "engine/Component.h"

namespace ZVK {

// What layouts find in this folder.
Engine::ComponentTable StoreComponents();

}  // namespace ZVK

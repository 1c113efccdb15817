#pragma once

#include "engine/Component.h"

namespace ZVK {

// The components of the foundation, for layouts to name.
Engine::ComponentTable FoundationComponents();

}  // namespace ZVK

#pragma once

#include "engine/Component.h"

namespace ZVK {

// The components of the shell, for layouts to name.
Engine::ComponentTable ShellComponents();

}  // namespace ZVK

#pragma once

#include "engine/Component.h"

namespace Engine {

// The components that the engine brings, for layouts to name.
ComponentTable EngineComponents();

}  // namespace Engine

#pragma once

#include "engine/Component.h"

namespace ZVK {

Engine::ComponentTable TutorialComponents();

}  // namespace ZVK

#pragma once

#include "engine/Component.h"

namespace ZVK {

// What layouts find of equipment and mudras.
Engine::ComponentTable EquipmentComponents();

}  // namespace ZVK

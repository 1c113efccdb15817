#pragma once

#include "engine/Component.h"

namespace ZVK::Battle {

Engine::ComponentTable BattleViewComponents();

}  // namespace ZVK::Battle

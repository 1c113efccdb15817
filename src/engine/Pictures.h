#pragma once

#include "engine/Canvas.h"
#include "engine/Container.h"

#include <memory>
#include <string>

namespace Engine {

// A picture that a component shows, null when there is none. Layouts name it by its id.
using Sprite = std::shared_ptr<const Picture>;

}  // namespace Engine

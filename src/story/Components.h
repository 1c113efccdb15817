#pragma once

#include "engine/Component.h"

namespace ZVK {

// What layouts find by name in this module.
Engine::ComponentTable StoryComponents();

// The commands that the scripts of the stories name.
void AddStoryCommands();

}  // namespace ZVK

#pragma once

#include "../../data/World.h"
#include "engine/Layouts.h"
#include "shell/Modules.h"

namespace ZVK {

// The client with lessons, in scenes that hold next to nothing.
struct TutorialWorld : World {
    TutorialWorld() {
        ContentFolders = {SOURCE_DIR "/tests/story/assets", SOURCE_DIR "/assets"};
        Tables = [](Layouts& layouts) { AddModules(layouts); };
    }
};

}  // namespace ZVK

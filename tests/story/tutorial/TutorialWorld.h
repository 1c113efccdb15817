#pragma once

#include "../../data/World.h"
#include "engine/Layouts.h"
#include "foundation/Components.h"
#include "shell/Components.h"
#include "story/tutorial/Components.h"

namespace ZVK {

// The client with lessons, in scenes that hold next to nothing.
struct TutorialWorld : World {
    TutorialWorld() {
        ContentFolders = {SOURCE_DIR "/tests/story/assets", SOURCE_DIR "/assets"};
        Tables = [](Layouts& layouts) {
            layouts.AddComponents(FoundationComponents());
            layouts.AddComponents(ShellComponents());
            layouts.AddComponents(TutorialComponents());
        };
    }
};

}  // namespace ZVK

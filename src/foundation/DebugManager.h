#pragma once

#include "engine/Scenes.h"

namespace ZVK {

using namespace Engine;

// Loads the scene "Permanent" before every other. It holds what is there in all of them and outlives them: the standard
// popups, the curtain and the back key.
class DebugManager : public Service {
public:
    DebugManager() { _scenes->Load("Permanent", true); }

private:
    Inject<Scenes> _scenes;
};

}  // namespace ZVK

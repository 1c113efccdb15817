#pragma once

#include "foundation/Module.h"

// Who brings something into the game, from the ground up. Each is a folder with a Module.cpp.
#define MODULES(M)                                                                                                     \
    M(Foundation)                                                                                                      \
    M(Integrations)                                                                                                    \
    M(Views) M(Battle) M(Story) M(Hub) M(Heroes) M(Items) M(Store) M(Quests) M(Social) M(Modes) M(Sample) M(Shell)

namespace Engine {
class Layouts;
}

namespace ZVK {

#define DECLARE_MODULE(Name) Module Name##Module();
MODULES(DECLARE_MODULE)
#undef DECLARE_MODULE

const std::vector<Module>& AllModules();

// Their components, and the services of scenes, for layouts to name.
void AddModules(Engine::Layouts& layouts);

}  // namespace ZVK

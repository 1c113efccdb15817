#pragma once

namespace Engine {
class Container;
}

namespace ZVK {

// Registers every service that lives as long as the application, in the order in which their hooks run unless a
// priority says otherwise.
void InstallGame(Engine::Container& container);

// The title's own. With them the start begins.
void InstallFront(Engine::Container& container);

}  // namespace ZVK

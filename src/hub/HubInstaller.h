#pragma once

namespace Engine {
class Container;
}

namespace ZVK {

// The services of the main menu's scene.
void InstallMain(Engine::Container& container);

}  // namespace ZVK

#pragma once

namespace Engine {
class Container;
}

namespace ZVK {

// The services behind all stores.
void InstallStores(Engine::Container& container);

}  // namespace ZVK

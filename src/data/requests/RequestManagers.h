#pragma once

#include "engine/Container.h"

namespace ZVK {

// Binds all that talks to the game server: the request managers, the worker, the retries and the master data. It needs
// the tables of addresses, `ServerUrlPreset` and `ExternalUrlPreset`.
void InstallRequestManagers(Engine::Container& container);

}  // namespace ZVK

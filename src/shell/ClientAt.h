#pragma once

#include "engine/DateTime.h"
#include "shell/Client.h"

namespace ZVK {

// The client of somebody whose clock goes by the frames. It shows `now` before the first service looks at it.
std::unique_ptr<Engine::Application> MakeClientAt(Engine::DateTime now, const ClientSetup& setup);

}  // namespace ZVK

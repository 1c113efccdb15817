#pragma once

#include "engine/Container.h"

#include <string>

namespace ZVK {

// What every request says of the client that sends it. The version manager and the remote configuration keep it up to
// date.
struct ClientIdentity : Engine::Service {
    std::string SaltedClientVersion;
    int ServerVersion = 2;  // until the health check tells
    std::string Country;
};

}  // namespace ZVK

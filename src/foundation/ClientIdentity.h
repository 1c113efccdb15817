#pragma once

#include "engine/Container.h"

#include <string>

namespace ZVK {

// What every request says of the client that sends it, and who plays. The version manager, the remote configuration and
// the player's state keep it up to date.
struct ClientIdentity : Engine::Service {
    std::string SaltedClientVersion;
    int ServerVersion = 2;  // until the health check tells
    std::string Country;
    std::string PlayerId;  // empty until he is loaded
};

}  // namespace ZVK

#pragma once

#include <string>

namespace Server {

// Refuses what can't be a player's name.
void CheckPlayerName(const std::string& name);

}  // namespace Server

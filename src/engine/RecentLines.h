#pragma once

#include <string>
#include <vector>

namespace Engine::Log {

// The last lines, the newest at the end; those below the level that is written, too.
std::vector<std::string> RecentLines();

}  // namespace Engine::Log

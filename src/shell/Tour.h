#pragma once

#include "engine/Application.h"

#include <string>

namespace ZVK {

// Plays through what the client can do so far, by taps on the screen, and tells what it sees. Whether it got to the
// end.
bool RunTour(Engine::Application& client, const std::string& pictureFolder);

// The same for the labyrinth, the tower and a dungeon, with a server whose players begin at 4-9.
bool VisitCity(Engine::Application& client, const std::string& pictureFolder);

}  // namespace ZVK

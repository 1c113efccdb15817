#pragma once

#include <map>
#include <string>

namespace Engine {
class Content;
}

// The battle figures of all skins, as layouts by the names of their assets: "Battle_Kharzag". The one without a name is
// for heroes who have none of their own.
std::map<std::string, std::string> MakeFigures(Engine::Content& content);

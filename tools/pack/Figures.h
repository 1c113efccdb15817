#pragma once

#include "records/Items.h"

#include <map>

namespace Engine {
class Content;
}

// The battle figures of all skins, as layouts by the names of their assets: "Battle_Kharzag". The one without a name is
// for heroes who have none of their own. The items tell who wears the skins that players get or buy.
std::map<std::string, std::string> MakeFigures(
    Engine::Content& content, const std::vector<std::shared_ptr<ZVK::Shared::ItemDataModel>>& items);

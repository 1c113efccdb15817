#pragma once

#include "server/Call.h"

namespace Server {

// Whether the player may know of it; false for an event that there isn't.
bool IsEventOpen(const Call& call, const Shared::PlayerDataModel& player, const std::string& eventId);

}  // namespace Server

#pragma once

#include "server/Call.h"

namespace Server {

// Whether it is open for the player, who has finished the quest that comes before it; false for an event that there
// isn't.
bool IsEventOpen(const Call& call, const Shared::PlayerDataModel& player, const std::string& eventId);
// When an event is open, or the one that it belongs to. Null when there is none.
const Shared::EventAvailability* AvailabilityOf(const Call& call, const std::string& eventId);
// When an open event last opened; nothing for one that never closes. It may last for several days.
Engine::DateTime BeginningOf(const Call& call, const std::string& eventId, Engine::DateTime now);

}  // namespace Server

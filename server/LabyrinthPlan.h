#pragma once

#include "server/Call.h"

namespace Server {

// The labyrinth of these two days, the same for all players: floors of rooms, the last but one with a boss behind its
// only door, the last with the stairs.
std::shared_ptr<Shared::LabyrinthModel> PresentLabyrinth(const Call& call);

// The doors of a room, by its index. Nothing beyond the last floor.
std::vector<Shared::LabyrinthRoom> DoorsOf(const Shared::LabyrinthModel& labyrinth, int32_t floor, int32_t room);

bool IsFoughtFor(Shared::LabyrinthRoomType type);
// How strong one of the player's heroes is, with all that he has.
int32_t RatingOf(const Call& call, const Shared::PlayerDataModel& player, const std::string& rosterId);
// Who waits behind the doors of that room, as strong as the player's six best heroes let them be.
std::vector<Shared::LabyrinthEnemies> MeetEnemies(const Call& call, const Shared::PlayerDataModel& player,
    const Shared::LabyrinthModel& labyrinth, int32_t floor, int32_t room);

}  // namespace Server

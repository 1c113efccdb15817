#pragma once

#include <string>

namespace Server {

class Call;

// Refuses what can't be a player's name.
void CheckPlayerName(const std::string& name);

// Who has just lost isn't asked for his opinion of the game.
void PutOffRating(Call& call);

}  // namespace Server

#pragma once

#include "data/records/Heroes.h"

namespace Server {

// What the server remembers of a player beyond the record that it shares with the client.
struct Ledger {
    std::vector<std::string> LockedHeroes;     // roster ids
    std::vector<std::string> CollectedHeroes;  // hero ids, also of those that are gone
    RECORD(Ledger, LockedHeroes, CollectedHeroes)
};

}  // namespace Server

#pragma once

#include "records/FightClub.h"

// What the rules of an arena say.

namespace ZVK::Shared {

// The arena's rule of a kind, alone or among several. Null when it has none.
template <class T>
const T* GetRestriction(const FightClubArenaDataModel* arena) {
    if (!arena || !arena->Restriction) return nullptr;
    if (auto whole = dynamic_cast<const T*>(arena->Restriction.get())) return whole;
    for (const IFormationRestriction* rule : arena->Restriction->Unbundled())
        if (auto part = dynamic_cast<const T*>(rule)) return part;
    return nullptr;
}
inline bool IsIgnoreEquipment(const FightClubArenaDataModel* arena) {
    return GetRestriction<IgnoreEquipment>(arena) != nullptr;
}

}  // namespace ZVK::Shared

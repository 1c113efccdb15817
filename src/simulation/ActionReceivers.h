#pragma once

#include "simulation/BattleRecord.h"
#include "simulation/BattleTargetFinder.h"

namespace ZVK::Battle {

// Everybody whom the action itself reached, without those whom its reactions did.
inline SlotSet GetAllReceiver(const BattleActionLog& action) {
    SlotSet receivers = 0;
    for (const BattleIncident& incident : action.Incidents)
        for (int slot : incident.Receivers) receivers |= 1u << slot;
    return receivers;
}

}  // namespace ZVK::Battle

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

// Each receiver of damage once, in order.
inline std::vector<int> GetDamageReceivers(const BattleActionLog& action) {
    std::vector<int> damaged;
    for (const BattleIncident& incident : action.Incidents)
        for (const BattleIncidentChain* link = &incident; link; link = link->Chain)
            for (int receiver : incident.Receivers)
                if (link->Type == BattleIncidentType::Damage &&
                    std::find(damaged.begin(), damaged.end(), receiver) == damaged.end())
                    damaged.push_back(receiver);
    return damaged;
}

}  // namespace ZVK::Battle

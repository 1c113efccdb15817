/*
 * Ties a buff to its battle, its two heroes and its numbers; Join must come before State or Stat
 * is used.
 */
#include "simulation/BattleBuff.h"

#include "simulation/BattleEvent.h"

#include <algorithm>

namespace ZVK::Battle {

void BattleBuff::Join(BattleEvent& event, int owner, int target, const BuffDataProperty& property) {
    _event = &event;
    _data = property.BuffData;
    _owner = owner;
    _target = target;
    _duration = property.BuffInfo->Duration;
    Power = {property.BuffInfo->Potency, property.BuffInfo->Astral};
}

// With 2 rounds passed and a duration of 3, 2 more give max(3, 4) = 4.
void BattleBuff::ResetDuration(int duration) { _duration = std::max(_duration, _elapsedRounds + duration); }

BattleState& BattleBuff::State() const { return _event->State; }
BattleStat& BattleBuff::Stat(int slot) const { return State().BattleStats[slot]; }

}  // namespace ZVK::Battle

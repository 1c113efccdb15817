#pragma once

#include "simulation/BattleCalculator.h"
#include "simulation/BattleRecord.h"
#include "simulation/Definitions.h"
#include "simulation/Hooks.h"
#include "simulation/NamedClass.h"

namespace ZVK::Battle {

class BattleEvent;
class BattleState;
struct BuffDataProperty;

// One buff on one hero. Each class of buff derives from it; the tables in buffs/ give them their names.
class BattleBuff {
public:
    using Root = BattleBuff;

    void Join(BattleEvent& event, int owner, int target, const BuffDataProperty& property);

    const BuffData& Data() const { return *_data; }
    Id BuffId() const { return _data->BuffId; }
    bool Listens(BuffHook hook) const { return _hooks.Has(hook); }

    // It lasts until as many round ends have passed. Put again, it goes on for the one who put it first.
    void CountRound() { ++_elapsedRounds; }
    bool IsExpired() const { return _elapsedRounds >= _duration; }
    void ResetDuration(int duration);

    virtual void OnBuffAdded() {}
    virtual void OnBuffRemoved(Incidents&) {}
    virtual void OnMoment(BuffHook, Incidents&) {}

    BattleActionPower Power;  // as the skill that put it says

protected:
    BattleBuff(HookSet<BuffHook> hooks = {}) : _hooks(hooks) {}

    BattleEvent& Event() const { return *_event; }
    BattleState& State() const;
    BattleStat& Stat(int slot) const;
    int Owner() const { return _owner; }    // who put it
    int Target() const { return _target; }  // who carries it

private:
    BattleEvent* _event = nullptr;
    const BuffData* _data = nullptr;
    int _owner = 0, _target = 0;
    int _elapsedRounds = 0, _duration = 0;
    HookSet<BuffHook> _hooks;
};

}  // namespace ZVK::Battle

#pragma once

#include "simulation/BattleBuff.h"
#include "simulation/BattleRecord.h"
#include "simulation/BattleState.h"

#include <span>

namespace ZVK::Battle {

// What happens in a battle. It tells the skills and buffs concerned of every event, and offers the operations by which
// attacks, skills and buffs change the state. Each operation writes what it did into an incident, whose receivers its
// maker has set. The order of everything here is part of the rules.
//
// Events nest: what a skill or a buff does in answer to one sets off others, which may kill their owner, or remove the
// very buff that is acting.
class BattleEvent {
public:
    explicit BattleEvent(BattleState& state) : State(state) {}

    // The actor's turn.
    BattleActionLog Attack(int actor);
    BattleActionLog CastSkill(int actor);

    // The course of the battle. Slots are asked in ascending order, skills before buffs, and only those whose hero
    // lives when it is their turn.
    void OnBattleStart(Incidents& records);
    void OnRoundStart(Incidents& records);
    void OnTurnStart(Incidents& records);
    void OnSelfAction(Incidents& records, int actor);
    void OnTurnEnd(Incidents& records);
    void OnRoundEnd(Incidents& records);
    void OnBattleEnd(Incidents& records);

    BattleIncident& NewIncident(int owner, const Slots& receivers) {
        return State.Memory.New<BattleIncident>(owner, receivers);
    }
    void Add(BattleIncident& incident, Id source, BattleIncidentType type);
    void Add(BattleIncident& incident, Id source, BattleIncidentType type, const Flags& values);
    void Add(BattleIncident& incident, Id source, BattleIncidentType type, const Numbers& values);

    // Everybody is hit before the first death is looked at; who was dead already dies again. `hits` has one entry for
    // each receiver.
    void DealDamage(
        BattleIncident& incident, Id source, std::span<const CalculatorResult> hits, bool canTriggerPassive);
    // The record tells the values asked for, whatever the receivers could take or lose.
    void HealDamage(BattleIncident& incident, Id source, const Numbers& values);
    void AddEnergy(BattleIncident& incident, Id source, int value);
    void ReduceEnergy(BattleIncident& incident, Id source, int value);
    void Kill(BattleIncident& incident, Id source, const Flags& values);
    // Puts the buff on the receivers with a yes, and turns it into a no where it wasn't put.
    void PutBuff(BattleIncident& incident, const BuffInfo& info, Flags& values, const float* potency = nullptr);
    void ClearBuff(BattleIncident& incident, BuffFilter filter);

    BattleState& State;

private:
    using SkillMoment = void (SkillBehaviour::*)(Incidents&);

    void ForEverybody(Hook hook, SkillMoment act, BuffHook buffHook, Incidents& records);
    void ActSkills(int slot, Hook hook, SkillMoment act, Incidents& records);
    void ActBuffs(int slot, BuffHook hook, Incidents& records);
    template <class Call>
    void TellSkills(int slot, Hook hook, Call call);

    void OnHeroDie(Incidents& records, int slot);
    void OnKill(Incidents& records, int killer);
    void OnBuffRemoved(Incidents& records, int slot, BattleBuff& buff);
    template <class Condition>
    void RemoveAllBuff(Incidents& records, int slot, Condition condition);

    // The record keeps values as they are at this moment.
    template <class List>
    std::span<const int> Keep(const List& values);
    void Add(BattleIncident& incident, Id source, BattleIncidentType type, std::span<const int> values);
};

}  // namespace ZVK::Battle

#pragma once

#include "simulation/BattleEvent.h"
#include "simulation/BuffIds.h"

// Skills, and how to write one.
//
// A skill's definition names a class and gives it numbers: waves, each with a power, a targeting type and buffs. The
// class says when the skill acts, on which condition, and what a wave does. Most of that is the same for all and stands
// in `SkillBehaviour`; a class names its moment and overrides only the steps that differ:
//
//     // Heals the weakest ally, whomever the waves aim at.
//     struct Revitalize : On<Hook::Use> {
//         Slots FindTarget(TargettingType, int) override { return WeakestAlly(); }
//         void ProcessWave(Wave& wave) override { wave.HealPass(); }
//     };
//
// Classes that differ only in values are one class with a constructor; the table at the end of each file in skills/
// gives every class its name. A battle copies the object in the table, so the fields of a class are the state of one
// battle, and nothing in it may need a destructor.
//
// A new class also gets a definition in tests/simulation/definitions/skills, so that random battles try it. That
// changes the number in tests/simulation/digest.txt, which `battle --digest 10000 --presets
// tests/simulation/definitions` tells.
//
// The server fights every battle again. So the number and the order of draws, the order of steps and what is recorded
// are part of the rules: a condition tested before `SkillBehaviour::ValidateSkill` spares the draw, one tested after it
// doesn't, and a body that leaves out `StartSkill` is never stopped by the trigger limit.

namespace ZVK::Battle {

class Wave;

// One skill of one hero in one battle.
class SkillBehaviour {
public:
    using Root = SkillBehaviour;

    // For the battle.
    void Join(BattleEvent& event, int owner, int index, const HeroSkill& skill);
    bool Listens(Hook hook) const { return _hooks.Has(hook); }
    void ResetCounter() { _triggerCount = 0; }

    const SkillData& Data() const { return *_data; }
    Id SkillId() const { return _data->SkillId; }

    // What the skill does at each moment; only those that its class names are called. Without a body of its own a skill
    // runs its waves. `records` takes the incidents that it causes; effects on the receivers of an attack go into the
    // attack's own incident.
    virtual void OnUse(Incidents& records) { DefaultSkillAction(records); }
    virtual void OnBattleStart(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnRoundStart(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnTurnStart(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnSelfStart(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnTurnEnd(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnRoundEnd(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnBattleEnd(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnCasting(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnKill(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnSelfDie(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnSelfDamaged(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnHealed(Incidents& records) { DefaultSkillPassive(records); }
    virtual void OnBuffAdded(Incidents& records, Id buff) { DefaultSkillBuff(records, buff); }
    virtual void OnBuffRemoved(Incidents& records, Id buff) { DefaultSkillBuff(records, buff); }
    virtual void OnAttacked(Incidents& records, int attacker) { DefaultSkillAttacked(records, attacker); }
    virtual void OnBlock(Incidents& records, int attacker) { DefaultSkillAttacked(records, attacker); }
    // `damages` is what the hit will record as its damage.
    virtual void OnDealDamage(BattleIncident& hit, Numbers& /*damages*/) { DefaultSkillAttack(hit); }
    virtual void OnAttackConfirm(BattleIncident& attack) { DefaultSkillAttack(attack); }
    virtual void OnAttackCrit(BattleIncident& attack) { DefaultSkillAttack(attack); }
    virtual Slots CustomTargetFinder() { return {}; }

protected:
    explicit SkillBehaviour(HookSet<Hook> hooks) : _hooks(hooks) {}

    // The steps of a skill, in the order in which they run.

    // The trigger limit, without a draw; then the chance, with one draw unless it is 100.
    virtual bool ValidateSkill();
    // In place of `ValidateSkill` for a skill that answers a buff.
    virtual bool ValidateSkillBuff(Id /*buff*/) { return ValidateSkill(); }
    // Counts towards the trigger limit.
    virtual void StartSkill();
    virtual bool ValidateWave(int /*index*/) { return true; }
    virtual Slots FindTarget(TargettingType targetting, int /*index*/) { return DefaultTargetting(targetting); }
    // Damage and buffs as the definition gives them.
    virtual void ProcessWave(Wave& wave);
    // Clears what the wave's definition says from the receivers: buffs or debuffs. "All" clears nothing.
    virtual void ClearBuff(BattleIncident& incident, const SkillWave& wave);

    // Ready-made bodies. The active skill, and any other skill, which is recorded as a triggered passive:
    void DefaultSkillAction(Incidents& records);
    void DefaultSkillPassive(Incidents& records);
    void DefaultSkillBuff(Incidents& records, Id buff);
    // Waves without a targeting type aim at the attacker.
    void DefaultSkillAttacked(Incidents& records, int attacker);
    // On the receivers of an attack, within its incident. It is recorded as triggered only when it has an effect.
    void DefaultSkillAttack(BattleIncident& attack);

    // Finds the targets of each wave, has it processed and cleared, and records it.
    void RunWaves(Incidents& records, bool isPassive, int attacker = -1);

    // For bodies and steps of one's own.
    BattleEvent& Event() const { return *_event; }
    BattleState& State() const { return _event->State; }
    int Owner() const { return _owner; }
    const BattleStat& Stat(int slot) const { return State().BattleStats[slot]; }
    int Health(int slot) const { return State().HealthList[slot]; }
    int Energy(int slot) const { return State().EnergyList[slot]; }
    int MaxHealth() const { return Stat(_owner).PrimaryStat.Health; }
    bool Carries(int slot, Id buff) const { return State().CheckBuff(slot, buff); }
    bool Carries(int slot, BuffFilter buffs) const { return State().CheckBuff(slot, buffs); }
    // One draw, from 1 to 99.
    int Draw() { return State().Random.Next(1, 100); }
    bool Roll(const BuffInfo& buff) { return Draw() <= buff.Chance; }
    int WaveCount() const { return static_cast<int>(_data->SkillWaves.size()); }
    // A wave that the definition lacks counts as one without power, targets and buffs.
    const SkillWave& WaveData(int index) const;

    // Who makes an incident also adds it to a list: to `records`, or to the reactions of another.
    BattleIncident& NewIncident(const Slots& receivers) { return _event->NewIncident(_owner, receivers); }
    // A new incident among the reactions of another.
    BattleIncident& React(BattleIncident& to, const Slots& receivers) {
        BattleIncident& incident = NewIncident(receivers);
        to.Reactions.Add(incident);
        return incident;
    }
    void TriggerPassive(BattleIncident& incident) {
        _event->Add(incident, SkillId(), BattleIncidentType::TriggerPassive);
    }

    // By the targeting type; a single enemy is one that taunts, if any does.
    Slots DefaultTargetting(TargettingType targetting) { return State().DefaultTargetting(targetting, _owner); }
    // The living enemy with the lowest health; of equals the first.
    Slots LowestHealthEnemy() const;
    // The living ally, or the owner, with the smallest part of its health left; of equals the first.
    Slots WeakestAlly() const;

    int MaxTriggerPerTurn = 3;

private:
    friend Wave;

    BattleEvent* _event = nullptr;
    const SkillData* _data = nullptr;
    HookSet<Hook> _hooks;
    int _triggerCount = 0;
    uint8_t _owner = 0, _index = 0;
};

// A skill that acts at these moments. By itself it just runs the waves.
template <Hook... hooks>
struct On : SkillBehaviour {
    On() : SkillBehaviour({hooks...}) {}
};

// One wave at work on the receivers of an incident. The building blocks of skills are its functions. Rolls come first,
// for each target in order; then what was rolled is applied, to all at once.
class Wave {
public:
    Wave(SkillBehaviour& skill, int index, BattleIncident& incident);
    Wave(const Wave&) = delete;

    const int Index;
    const SkillWave& Data;
    BattleIncident& Incident;
    Slots& Targets;  // the incident's receivers
    BattleActionPower Power;
    bool IsOnAttack = false;  // works within the incident of its owner's attack
    bool AnyHit = false;      // some target is to take damage
    bool Rolled = false;      // some buff was rolled

    // The damage that the next target will take. One draw, unless the power is nothing. Skills are never critical.
    int DamageRoll(int target);
    // Whether the next target gets each of the wave's buffs. One draw for each.
    void BuffRoll();
    // The same for one of the buffs alone; the others aren't put.
    void BuffRoll(size_t buff);
    // Both, damage first.
    void FullRoll(int target);
    // Nothing for the next target. It stays a receiver, and counts as hit for 0 if others are hit.
    void ZeroEntry();
    // For all targets.
    void DamageRolls();
    void BuffRolls();
    void FullRolls();

    void DamageApplication(bool canTriggerPassive = true);
    // `potency` replaces that of the buffs.
    void BuffPlacement(const float* potency = nullptr);
    Flags& BuffValues(size_t buff) { return _buffValues[buff]; }
    // By the wave's power. No draw.
    void HealPass();
    // Heals too, but puts the buffs first: those of a target as soon as its healing is computed. With several targets,
    // each puts the buffs of those before it once more.
    void BuffsAmidHealing();
    void HealDamage(const Numbers& amounts);
    void AddEnergy(int value);
    void ReduceEnergy(int value);
    // Marks the damage of these targets, or of all, as an extra.
    void ExtraRecord(const Flags& targets);
    void ExtraRecord();
    void TriggerPassive() { _skill.TriggerPassive(Incident); }

private:
    SkillBehaviour& _skill;
    Flags* _buffValues;  // for each of the wave's buffs
    int _hitCount = 0;
    CalculatorResult _hits[Slots::Capacity];
};

}  // namespace ZVK::Battle

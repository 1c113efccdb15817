/*
 * Turns attacks, skills and buffs into changes of the battle's state and writes them down as
 * incidents. An operation changes health, energy or buffs first and then tells the skills that
 * listen; their answers may call further operations, whose incidents nest in Reactions. Damage,
 * heals and newly put buffs are recorded after those answers. The moments of battle, round and
 * turn walk through the slots instead. The masks of listeners, the lists of buffs and the memory
 * for the records all belong to the state, which must outlive this object.
 */
#include "simulation/BattleEvent.h"

#include "simulation/SkillBehaviour.h"

#include <algorithm>
#include <bit>

namespace ZVK::Battle {

namespace {

// The source under which the damage, crits and blocks of a plain attack are recorded.
constexpr Id BasicAttack = "999"_id;

// The first bit above `last`, or -1. Asking again for each step finds what was set meanwhile.
int NextBit(uint32_t bits, int last) {
    // Widened to 64 bits because a `last` of 31 shifts by 32, which is undefined for 32 bits. With
    // bits 1, 2 and 4 set and `last` 1, the shift by 2 leaves 101 in binary, so the answer is 0 +
    // 1 + 1 = 2.
    uint64_t rest = static_cast<uint64_t>(bits) >> (last + 1);
    return rest ? std::countr_zero(rest) + last + 1 : -1;
}

}  // namespace

// ---- Events

template <class Call>
void BattleEvent::TellSkills(int slot, Hook hook, Call call) {
    const auto& skills = State.SkillAll[slot];
    // The mask is copied before the first call, so those told are the ones who listened at the
    // start, whatever a call changes. Each step clears the lowest bit, which gives ascending
    // order.
    for (uint32_t rest = State.Listeners(hook).Skills[slot]; rest; rest &= rest - 1)
        call(*skills[std::countr_zero(rest)]);
}

// At these moments the trigger counters go back to 0, each just before its own skill acts: an earlier skill may set off
// a later one that is still at its limit.
void BattleEvent::ActSkills(int slot, Hook hook, SkillMoment act, Incidents& records) {
    // Who listens is fixed here, while CountedSkills is read again at each step. If skill 0 sets
    // off skill 1 and makes it count, skill 1 is still reached in this pass.
    uint32_t listening = State.Listeners(hook).Skills[slot];
    for (int i = -1; (i = NextBit(listening | State.CountedSkills.Skills[slot], i)) >= 0;) {
        SkillBehaviour& skill = *State.SkillAll[slot][i];
        skill.ResetCounter();
        State.CountedSkills.Remove(slot, i);
        // A skill that has counted but doesn't listen to this moment gets its reset and nothing
        // more.
        if (listening >> i & 1) (skill.*act)(records);
    }
}

// A buff that is put meanwhile acts too, and one that goes lets the next one slip.
void BattleEvent::ActBuffs(int slot, BuffHook hook, Incidents& records) {
    const auto& buffs = State.BuffAll[slot];
    for (size_t i = 0; i < buffs.size(); ++i) {
        BattleBuff& buff = *buffs[i];
        // Counted before the buff acts and whether it listens or not, so at a round's end OnMoment
        // already sees this round as passed.
        if (hook == BuffHook::RoundEnd) buff.CountRound();
        if (buff.Listens(hook)) buff.OnMoment(hook, records);
    }
}

// All slots finish their skills before the first buff acts. Slots with counted skills are visited
// even if nobody there listens, or their counters would keep the old values. Both masks are read
// again at each step, so a higher slot that joins meanwhile is found, and a hero who died
// meanwhile is passed over.
void BattleEvent::ForEverybody(Hook hook, SkillMoment act, BuffHook buffHook, Incidents& records) {
    auto lives = [&](int slot) { return State.HealthList[slot] > 0; };
    for (int slot = -1; (slot = NextBit(State.Listeners(hook).Slots | State.CountedSkills.Slots, slot)) >= 0;)
        if (lives(slot)) ActSkills(slot, hook, act, records);
    if (buffHook == BuffHook::RoundEnd) {
        // A round's end goes through all slots instead of the listeners, since buffs that don't
        // listen must age and expire too. Expired buffs leave after their slot has acted, so a
        // buff still acts in its last round, and before the next slot's turn.
        for (int slot = 0; slot < SlotCount; ++slot) {
            if (!lives(slot)) continue;
            ActBuffs(slot, buffHook, records);
            RemoveAllBuff(records, slot, [](const BattleBuff& buff) { return buff.IsExpired(); });
        }
        return;
    }
    for (int slot = -1; (slot = NextBit(State.Listeners(buffHook), slot)) >= 0;)
        if (lives(slot)) ActBuffs(slot, buffHook, records);
}

void BattleEvent::OnBattleStart(Incidents& records) {
    // Health is read when the slot comes up, so a hero killed by an earlier slot's skill isn't
    // told. Trigger counters are left alone here, unlike at the moments that go through ActSkills.
    for (int slot = 0; slot < SlotCount; ++slot)
        if (State.HealthList[slot] > 0)
            TellSkills(slot, Hook::BattleStart, [&](SkillBehaviour& skill) { skill.OnBattleStart(records); });
}

void BattleEvent::OnRoundStart(Incidents& records) {
    ForEverybody(Hook::RoundStart, &SkillBehaviour::OnRoundStart, BuffHook::RoundStart, records);
}
void BattleEvent::OnTurnStart(Incidents& records) {
    ForEverybody(Hook::TurnStart, &SkillBehaviour::OnTurnStart, BuffHook::TurnStart, records);
}
void BattleEvent::OnTurnEnd(Incidents& records) {
    ForEverybody(Hook::TurnEnd, &SkillBehaviour::OnTurnEnd, BuffHook::TurnEnd, records);
}
void BattleEvent::OnRoundEnd(Incidents& records) {
    ForEverybody(Hook::RoundEnd, &SkillBehaviour::OnRoundEnd, BuffHook::RoundEnd, records);
}

void BattleEvent::OnSelfAction(Incidents& records, int actor) {
    // Asked once, before the skills; the buffs act afterwards without a second look at the health.
    if (State.HealthList[actor] < 1) return;
    ActSkills(actor, Hook::SelfStart, &SkillBehaviour::OnSelfStart, records);
    ActBuffs(actor, BuffHook::SelfAction, records);
}

void BattleEvent::OnBattleEnd(Incidents& records) {
    for (int slot = 0; slot < SlotCount; ++slot) {
        if (State.HealthList[slot] < 1) continue;
        // Skills answer while the buffs are still in place; the removals come after and can set
        // off answers of their own.
        TellSkills(slot, Hook::BattleEnd, [&](SkillBehaviour& skill) { skill.OnBattleEnd(records); });
        RemoveAllBuff(records, slot, [](const BattleBuff&) { return true; });
    }
}

void BattleEvent::OnHeroDie(Incidents& records, int slot) {
    // The hero's skills hear of the death while the buffs are still on. Then all buffs go, and
    // each removal is told to these same skills.
    TellSkills(slot, Hook::SelfDie, [&](SkillBehaviour& skill) { skill.OnSelfDie(records); });
    RemoveAllBuff(records, slot, [](const BattleBuff&) { return true; });
}

void BattleEvent::OnKill(Incidents& records, int killer) {
    // The killer's own health isn't asked, so a hero who died in the same exchange is told too.
    TellSkills(killer, Hook::Kill, [&](SkillBehaviour& skill) { skill.OnKill(records); });
}

void BattleEvent::OnBuffRemoved(Incidents& records, int slot, BattleBuff& buff) {
    // The buff undoes its own work before the carrier's skills hear of it. Both callers have
    // already taken it out of the state's list, so its object must stay valid beyond that.
    buff.OnBuffRemoved(records);
    TellSkills(slot, Hook::BuffRemoved, [&](SkillBehaviour& skill) { skill.OnBuffRemoved(records, buff.BuffId()); });
}

// ---- The actor's turn

BattleActionLog BattleEvent::Attack(int actor) {
    BattleActionLog log{.ActorIdx = actor};
    const HeroAttackInfo& info = State.Attacks[actor];
    // A skill that picks its own targets takes the place of the hero's usual targetting.
    SkillBehaviour* finder = State.CustomTargetFinders[actor];
    Slots targets = finder ? finder->CustomTargetFinder() : State.DefaultTargetting(info.Targetting, actor);
    // Without a target there is no energy, no draw and no incident; the log names just the actor.
    if (targets.empty()) return log;

    log.ActionType = BattleActionType::Attack;
    log.AttackType = info.Action;
    auto gain = [this](int slot, int energy) {
        int& held = State.EnergyList[slot];
        // Held energy stops at 100: 95 and a gain of 10 give 100.
        held = std::min(100, held + energy);
    };
    gain(actor, State.Settings.EnergyPerAttack);

    BattleIncident& incident = NewIncident(actor, targets);
    CalculatorResult hits[Slots::Capacity];
    // All hits are worked out before any health changes or any skill answers, so each sees the
    // same stats. The draws follow the order of the targets.
    for (int i = 0; i < targets.size(); ++i) {
        hits[i] = CalculateDamage(State.BattleStats[actor], State.BattleStats[targets[i]], {info.Potency, info.Astral},
            State.Random, BasicHit);
        gain(targets[i], State.Settings.EnergyPerHit);
    }
    DealDamage(incident, BasicAttack, {hits, static_cast<size_t>(targets.size())}, true);
    // By now the damage is dealt and deaths are settled. The attacker's skills answer first, then
    // those of each target, also of one who has just died.
    TellSkills(actor, Hook::AttackConfirm, [&](SkillBehaviour& skill) { skill.OnAttackConfirm(incident); });
    for (int target : incident.Receivers)
        TellSkills(target, Hook::Attacked, [&](SkillBehaviour& skill) { skill.OnAttacked(incident.Reactions, actor); });
    log.Incidents.Add(incident);
    return log;
}

// The actor must have an active skill, as TakeTurn makes sure of before it calls this.
BattleActionLog BattleEvent::CastSkill(int actor) {
    SkillBehaviour& skill = *State.ActiveSkills[actor];
    // Emptied before any skill acts, so energy that the cast gives back to its caster is kept.
    State.EnergyList[actor] = 0;
    BattleActionLog log{.ActorIdx = actor, .ActionType = BattleActionType::Skill, .ActionId = skill.SkillId()};
    // Skills that listen to the casting come before the cast itself, and their incidents stand
    // before its own in the log.
    TellSkills(actor, Hook::Casting, [&](SkillBehaviour& other) { other.OnCasting(log.Incidents); });
    if (skill.Listens(Hook::Use)) skill.OnUse(log.Incidents);
    return log;
}

// ---- Operations

void BattleEvent::Add(BattleIncident& incident, Id source, BattleIncidentType type, std::span<const int> values) {
    // The first entry fills the incident itself and later ones hang behind it in a chain. A hit
    // with both a crit and a block reads Crit, Block, Damage if no skill adds to it. An incident
    // counts as unused while its source is empty, so a source must be one that tests as true.
    if (!incident.Source) {
        incident.Source = source;
        incident.Type = type;
        incident.Values = values;
        return;
    }
    BattleIncidentChain* last = &incident;
    while (last->Chain) last = last->Chain;
    last->Chain = &State.Memory.New<BattleIncidentChain>(source, type, values);
}

void BattleEvent::Add(BattleIncident& incident, Id source, BattleIncidentType type) {
    Add(incident, source, type, std::span<const int>());
}

template <class List>
std::span<const int> BattleEvent::Keep(const List& values) {
    // The callers' lists are mostly locals that end with the call, while the record holds a span,
    // so the numbers are copied into the battle's memory.
    int* kept = State.Memory.NewArray<int>(static_cast<size_t>(values.size()));
    for (int i = 0; i < values.size(); ++i) kept[i] = values[i];
    return {kept, static_cast<size_t>(values.size())};
}

void BattleEvent::Add(BattleIncident& incident, Id source, BattleIncidentType type, const Flags& values) {
    Add(incident, source, type, Keep(values));
}

void BattleEvent::Add(BattleIncident& incident, Id source, BattleIncidentType type, const Numbers& values) {
    Add(incident, source, type, Keep(values));
}

void BattleEvent::DealDamage(
    BattleIncident& incident, Id source, std::span<const CalculatorResult> hits, bool canTriggerPassive) {
    // A copy, so that positions keep matching `hits` and `damages` even if a skill that is handed
    // the incident changes its receivers.
    const Slots receivers = incident.Receivers;
    int owner = incident.OwnerIdx;
    Numbers damages;
    Flags crits, blocks;
    bool isDamaged = false;
    for (int i = 0; i < receivers.size(); ++i) {
        const CalculatorResult& hit = hits[i];
        // Health may fall below 0 here and is left there: 30 less a hit of 50 is -20.
        State.HealthList[receivers[i]] -= hit.Damage;
        damages.Add(hit.Damage);
        crits.Add(hit.IsCrit);
        blocks.Add(hit.IsBlocked);
        isDamaged |= hit.Damage > 0;
    }

    // These answers come before anything of this hit is written, so what they add to the incident
    // stands ahead of its crits, blocks and damage.
    if (canTriggerPassive && isDamaged)
        TellSkills(owner, Hook::DealDamage, [&](SkillBehaviour& skill) { skill.OnDealDamage(incident, damages); });
    if (crits.Any()) {
        Add(incident, source, BattleIncidentType::Crit, crits);
        TellSkills(owner, Hook::AttackCrit, [&](SkillBehaviour& skill) { skill.OnAttackCrit(incident); });
    }
    if (blocks.Any()) {
        Add(incident, source, BattleIncidentType::Block, blocks);
        for (int i = 0; i < receivers.size(); ++i)
            if (blocks[i])
                TellSkills(receivers[i], Hook::Block,
                    [&](SkillBehaviour& skill) { skill.OnBlock(incident.Reactions, owner); });
    }

    for (int receiver : receivers) {
        // Read after the skills above have answered: one of them may have healed a hero from -20
        // by 50 to 30, who then counts as damaged, not dead. Deaths are settled receiver by
        // receiver, so an earlier one's answers can change what a later one finds.
        if (State.HealthList[receiver] < 1) {
            OnHeroDie(incident.Reactions, receiver);
            OnKill(incident.Reactions, owner);
        } else {
            TellSkills(
                receiver, Hook::SelfDamaged, [&](SkillBehaviour& skill) { skill.OnSelfDamaged(incident.Reactions); });
        }
    }
    Add(incident, source, BattleIncidentType::Damage, damages);
}

void BattleEvent::HealDamage(BattleIncident& incident, Id source, const Numbers& values) {
    // The shorter of the two lists decides, so surplus receivers are neither healed nor told.
    int count = std::min(values.size(), incident.Receivers.size());
    for (int i = 0; i < count; ++i) {
        int slot = incident.Receivers[i];
        int& health = State.HealthList[slot];
        // Capped at the hero's full health: 950 and a heal of 100 with 1000 at most give 1000,
        // while the record says 100.
        health = std::min(values[i] + health, State.BattleStats[slot].PrimaryStat.Health);
    }
    // A second pass, so that the first skill to answer finds everybody healed.
    for (int i = 0; i < count; ++i)
        TellSkills(
            incident.Receivers[i], Hook::Healed, [&](SkillBehaviour& skill) { skill.OnHealed(incident.Reactions); });
    Add(incident, source, BattleIncidentType::Heal, values);
}

void BattleEvent::AddEnergy(BattleIncident& incident, Id source, int value) {
    Numbers values;
    for (int receiver : incident.Receivers) {
        int& energy = State.EnergyList[receiver];
        // At 90 energy a gift of 25 adds min(25, 10) = 10.
        energy += std::min(value, 100 - energy);
        values.Add(value);
    }
    Add(incident, source, BattleIncidentType::AddEnergy, values);
}

void BattleEvent::ReduceEnergy(BattleIncident& incident, Id source, int value) {
    Numbers values;
    for (int receiver : incident.Receivers) {
        int& energy = State.EnergyList[receiver];
        // At 15 energy a loss of 40 takes 15, so it ends at 0.
        energy -= std::min(value, energy);
        values.Add(value);
    }
    Add(incident, source, BattleIncidentType::ReduceEnergy, values);
}

void BattleEvent::Kill(BattleIncident& incident, Id source, const Flags& values) {
    const Slots& receivers = incident.Receivers;
    // All the chosen fall before the first death is told, so no answer finds a doomed hero still
    // standing. The skills for damage aren't told.
    for (int i = 0; i < receivers.size(); ++i)
        if (values[i]) State.HealthList[receivers[i]] = 0;
    for (int i = 0; i < receivers.size(); ++i)
        if (values[i]) {
            OnHeroDie(incident.Reactions, receivers[i]);
            OnKill(incident.Reactions, incident.OwnerIdx);
        }
    Add(incident, source, BattleIncidentType::Kill, values);
}

void BattleEvent::PutBuff(BattleIncident& incident, const BuffInfo& info, Flags& values, const float* potency) {
    const Slots& receivers = incident.Receivers;
    BattleBuff* buffs[Slots::Capacity] = {};
    // All buffs are in place before the first one takes effect. An entry stays null where the
    // receiver had a no or the state put none.
    for (int i = 0; i < receivers.size(); ++i)
        if (values[i]) buffs[i] = State.PutBuff(incident.OwnerIdx, receivers[i], info.UniqueId, potency, *this);
    for (int i = 0; i < receivers.size(); ++i) {
        if (!buffs[i]) {
            values.Clear(i);
            continue;
        }
        Id id = buffs[i]->BuffId();
        // The buff takes effect first, then its carrier's skills hear of it.
        buffs[i]->OnBuffAdded();
        TellSkills(
            receivers[i], Hook::BuffAdded, [&](SkillBehaviour& skill) { skill.OnBuffAdded(incident.Reactions, id); });
    }
    // Written last, when the flags say where the buff was really put: yes, yes, no becomes yes,
    // no, no if the second receiver didn't get it.
    Add(incident, info.BuffId, BattleIncidentType::PutBuff, values);
}

void BattleEvent::ClearBuff(BattleIncident& incident, BuffFilter filter) {
    struct Removed {
        int Receiver;
        BattleBuff* Buff;
    };
    struct Counted {
        Id Buff;
        int* Counts;  // by receiver
    };
    const Slots& receivers = incident.Receivers;
    // First everything that matches is taken off all receivers, and the answers start after that.
    // None of them can find a buff that is about to go, or disturb the walk through the lists.
    ArenaList<Removed> removed;
    for (int i = 0; i < receivers.size(); ++i) {
        const auto& buffs = State.BuffAll[receivers[i]];
        // From the back, so that a removal doesn't move the entries still to be looked at.
        for (size_t at = buffs.size(); at-- > 0;)
            if (filter.Matches(buffs[at]->Data())) {
                removed.Add(State.Memory, {i, buffs[at]});
                State.RemoveBuff(receivers[i], at);
            }
    }

    ArenaList<Counted> counted;
    size_t count = static_cast<size_t>(receivers.size());
    for (const Removed& one : removed) {
        Id id = one.Buff->BuffId();
        // One count per receiver for each buff id. If a buff goes twice from the first receiver
        // and once from the second, its counts are 2 and 1 in a single record.
        const Counted* known = std::find_if(counted.begin(), counted.end(), [&](auto& c) { return c.Buff == id; });
        int* counts = known != counted.end() ? known->Counts : State.Memory.NewArray<int>(count);
        if (known == counted.end()) {
            // The counts are only ever raised below, so they must start at 0.
            std::fill_n(counts, count, 0);
            counted.Add(State.Memory, {id, counts});
        }
        ++counts[one.Receiver];
        OnBuffRemoved(incident.Reactions, receivers[one.Receiver], *one.Buff);
    }
    // The records follow the order in which the ids were first met, after all answers.
    for (const Counted& buff : counted)
        Add(incident, buff.Buff, BattleIncidentType::RemoveBuff, std::span<const int>(buff.Counts, count));
}

// All go at once; then each removal is told, and answered, in an incident of its own.
template <class Condition>
void BattleEvent::RemoveAllBuff(Incidents& records, int slot, Condition condition) {
    const auto& buffs = State.BuffAll[slot];
    ArenaList<BattleBuff*> removed;
    // After a removal the next buff has slipped to the same index, so `i` moves on only when one
    // stays.
    for (size_t i = 0; i < buffs.size();)
        if (condition(*buffs[i])) {
            removed.Add(State.Memory, buffs[i]);
            State.RemoveBuff(slot, i);
        } else {
            ++i;
        }
    // This walks the separate list, so answers that put or clear buffs on the same hero don't
    // upset it.
    for (BattleBuff* buff : removed) {
        BattleIncident& incident = NewIncident(slot, {slot});
        Add(incident, buff->BuffId(), BattleIncidentType::RemoveBuff, Flags{true});
        OnBuffRemoved(incident.Reactions, slot, *buff);
        // Added after its answers, so incidents that these write straight into `records` would
        // stand before it.
        records.Add(incident);
    }
}

}  // namespace ZVK::Battle

#pragma once

#include "simulation/Arena.h"
#include "simulation/BattleInfo.h"
#include "simulation/BattleRandom.h"
#include "simulation/BattleTargetFinder.h"
#include "simulation/Definitions.h"
#include "simulation/HeroSpeed.h"
#include "simulation/Hooks.h"

#include <array>
#include <span>

namespace ZVK::Battle {

class BattleBuff;
class BattleEvent;
class SkillBehaviour;

template <class T>
using BySlot = std::array<T, SlotCount>;

// A set of skills: the slots that have one in it, and for each slot one bit for each of its skills.
struct SkillSet {
    void Add(int slot, int skill) {
        Slots |= 1u << slot;
        Skills[slot] |= 1u << skill;
    }
    void Remove(int slot, int skill) {
        uint32_t& skills = Skills[slot];
        skills &= ~(1u << skill);
        if (!skills) Slots &= ~(1u << slot);
    }

    SlotSet Slots = 0;
    BySlot<uint32_t> Skills{};
};

// Everything that changes during one battle. A slot without a hero has health -1. Dead heroes keep their place: they
// can be healed and buffed.
class BattleState {
public:
    BattleState(const BattleInfo& info, const BattleSettings& settings, Arena& memory);
    // The skills come last, since they need to know the battle.
    void AddSkills(const BattleInfo& info, BattleEvent& event);

    // The order of a new round: one draw for every hero, dead ones too, in the order of the last round.
    void ResetSpeed();
    HeroSpeed* GetHeroSpeed(int slot);

    bool CanAct(int slot) const { return ActHandicaps[slot] < 1; }
    SlotSet FindLiving() const { return Battle::FindLiving(HealthList); }

    // Who is meant by a targeting type. A single enemy is one that taunts, if any does.
    Slots DefaultTargetting(TargettingType targetting, int actor);
    // Living heroes that taunt, each at most once.
    void AddToPriority(int slot);
    void RemoveFromPriority(int slot) { _taunting[!IsPlayerSide(slot)].Remove(slot); }
    const Slots& GetPriorityTargets(int actor) const { return _taunting[IsPlayerSide(actor)]; }

    bool CheckBuff(int slot, Id buff) const;
    bool CheckBuff(int slot, BuffFilter filter) const;
    // Strong buffs and strong debuffs don't count.
    int CountBuff(int slot) const { return Count(slot, BuffType::Buff); }
    int CountDebuff(int slot) const { return Count(slot, BuffType::Debuff); }
    // Puts a buff by its rule for stacking. Null when it is refused, and when it only makes a standing one last longer.
    // `potency` replaces the one that its definition gives.
    BattleBuff* PutBuff(int owner, int target, Id uniqueId, const float* potency, BattleEvent& event);
    void RemoveBuff(int slot, size_t index);

    Arena& Memory;
    const BattleSettings Settings;
    BattleRandom Random;
    BySlot<int> HealthList;  // may fall below 0
    BySlot<int> EnergyList;
    BySlot<int> ActHandicaps{};      // how many effects keep the hero from acting
    std::span<HeroSpeed> SpeedList;  // in the order of the round
    BySlot<BattleStat> BattleStats;
    BySlot<HeroAttackInfo> Attacks;
    BySlot<ArenaList<SkillBehaviour*>> SkillAll;
    BySlot<SkillBehaviour*> ActiveSkills{};         // what the hero casts; null when it only attacks
    BySlot<SkillBehaviour*> CustomTargetFinders{};  // the skill that picks the targets of the hero's basic attack
    BySlot<ArenaList<BattleBuff*>> BuffAll;

    // Who waits for which event, so that the many events of a turn pass over idle slots.
    const SkillSet& Listeners(Hook hook) const { return _skillListeners[static_cast<int>(hook)]; }
    SlotSet Listeners(BuffHook hook) const { return _buffListeners[static_cast<int>(hook)]; }
    SkillSet CountedSkills;  // those whose trigger counter isn't 0

private:
    void AddSkills(int slot, const std::vector<HeroSkill>& list, BattleEvent& event);
    int Count(int slot, BuffType type) const;

    std::array<SkillSet, HookCount> _skillListeners;
    std::array<SlotSet, BuffHookCount> _buffListeners{};
    Slots _taunting[2];                       // by side, in the order in which they began
    const BuffDataProperty** _possibleBuffs;  // by the number of the unique id
};

}  // namespace ZVK::Battle

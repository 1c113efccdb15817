#include "battle/skills/Skills.h"

#include <algorithm>

// Passive skills that put buffs when their owner hits somebody in a certain condition.
namespace ZVK::Battle {

namespace {

// Somebody among the hit is stunned: the buffs go to targets of the wave's own.
struct EnPassant : On<Hook::AttackConfirm> {
    void ProcessWave(Wave& wave) override {
        auto isStunned = [this](int target) { return Carries(target, Buff::Stun); };
        if (std::none_of(wave.Targets.begin(), wave.Targets.end(), isStunned)) return;
        Wave own(*this, wave.Index, NewIncident(FindTarget(wave.Data.Targetting, wave.Index)));
        own.BuffRolls();
        if (!own.Rolled) return;
        wave.TriggerPassive();
        own.BuffPlacement();
        wave.Incident.Reactions.Add(own.Incident);
    }
};

}  // namespace

SkillClasses AttackBuffs() {
    return {
        Named("EnPassant", EnPassant()),
    };
}

}  // namespace ZVK::Battle

#include "simulation/Arithmetic.h"
#include "simulation/skills/Skills.h"

#include <algorithm>

// Passive skills that put buffs when their owner hits somebody in a certain condition.
namespace ZVK::Battle {

namespace {

// Buffs for those of the hit who are in the condition.
struct BuffsOnCondition : SkillBehaviour {
    using SkillBehaviour::SkillBehaviour;

    virtual bool IsMeant(int target) const = 0;
    virtual void Feed(BattleIncident& /*hit*/) {}  // for each of them

    void ProcessWave(Wave& wave) override {
        for (int target : wave.Targets) {
            if (!IsMeant(target)) {
                wave.ZeroEntry();
                continue;
            }
            wave.BuffRoll();
            Feed(wave.Incident);
        }
        wave.BuffPlacement();
        if (wave.Rolled) wave.TriggerPassive();
    }
};

struct Complication : BuffsOnCondition {
    Complication() : BuffsOnCondition({Hook::DealDamage}) {}

    bool IsMeant(int target) const override {
        return Carries(target, Buff::Bleed) || Carries(target, Buff::Venom) || Carries(target, Buff::Burn);
    }
};

// For each of them the owner gains as much energy as the first wave has potency, in every wave.
struct SanguineBath : BuffsOnCondition {
    explicit SanguineBath(Hook moment = Hook::AttackConfirm) : BuffsOnCondition({moment}) {}

    bool IsMeant(int target) const override { return Carries(target, Buff::Bleed); }
    void Feed(BattleIncident& hit) override {
        Event().AddEnergy(React(hit, {Owner()}), SkillId(), Truncate(WaveData(0).Potency));
    }
};

struct CrimsonDrain : SanguineBath {
    CrimsonDrain() : SanguineBath(Hook::DealDamage) {}

    bool IsMeant(int target) const override { return Carries(target, {BuffType::Debuff, BuffType::StrongDebuff}); }
};

// Buffs for those of the hit who carry buffs themselves. How many the last of them carries makes the potency for all:
// the wave's, and its astral for each.
struct NeedleBag : On<Hook::DealDamage> {
    void ProcessWave(Wave& wave) override {
        float potency = 0;
        for (int target : wave.Targets) {
            int count = State().CountBuff(target);
            if (count < 1) {
                wave.ZeroEntry();
                continue;
            }
            potency = wave.Data.Potency + wave.Data.Astral * static_cast<float>(count);
            wave.BuffRoll();
        }
        if (wave.Rolled) wave.TriggerPassive();
        wave.BuffPlacement(&potency);
    }
};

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
        Named("SanguineBath", SanguineBath()),
        Named("CrimsonDrain", CrimsonDrain()),
        Named("Complication", Complication()),
        Named("NeedleBag", NeedleBag()),
        Named("EnPassant", EnPassant()),
    };
}

}  // namespace ZVK::Battle

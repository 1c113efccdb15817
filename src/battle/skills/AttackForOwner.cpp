#include "battle/Arithmetic.h"
#include "battle/skills/Skills.h"

// Passive skills that heal, charge or cost their owner when it attacks.
namespace ZVK::Battle {

namespace {

// Takes energy from those it hit, and gives the owner as much, however little they had. Not counted.
struct VitalDrain : On<Hook::AttackConfirm> {
    void OnAttackConfirm(BattleIncident& attack) override {
        if (!ValidateSkill()) return;
        TriggerPassive(attack);
        int energy = Truncate(WaveData(0).Potency);
        Event().ReduceEnergy(React(attack, attack.Receivers), SkillId(), energy);
        Event().AddEnergy(React(attack, {Owner()}), SkillId(), energy);
    }
};

}  // namespace

SkillClasses AttackForOwner() {
    return {
        Named("VitalDrain", VitalDrain()),
    };
}

}  // namespace ZVK::Battle

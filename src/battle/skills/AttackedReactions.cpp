#include "battle/skills/Skills.h"

// Passive skills that answer a basic attack on their owner, or a hit that it blocked.
namespace ZVK::Battle {

namespace {

// Strikes back at the attacker with the first wave's power, even as the owner falls. Not counted.
struct CounterAttack : On<Hook::Attacked> {
    void OnAttacked(Incidents& records, int attacker) override {
        if (!ValidateSkill()) return;
        Wave wave(*this, 0, NewIncident({attacker}));
        wave.TriggerPassive();
        wave.DamageRolls();
        wave.DamageApplication();
        records.Add(wave.Incident);
    }
};

}  // namespace

SkillClasses AttackedReactions() {
    return {
        Named("GenericOnAttacked", On<Hook::Attacked>()),
        Named("GenericOnBlock", On<Hook::Block>()),
        Named("CounterAttack", CounterAttack()),
    };
}

}  // namespace ZVK::Battle

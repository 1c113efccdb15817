#include "battle/skills/Skills.h"

// Passive skills that answer their owner's own blows with what their waves say.
namespace ZVK::Battle {

namespace {

// Only while the owner is swift. The chance is drawn in any case.
struct SwiftAttack : On<Hook::AttackConfirm> {
    bool ValidateSkill() override { return SkillBehaviour::ValidateSkill() && Carries(Owner(), Buff::Swift); }
};

// The first wave's buffs, for the owner. Not counted.
struct SelfOnAttack : On<Hook::AttackConfirm> {
    void OnAttackConfirm(BattleIncident& attack) override {
        if (!ValidateSkill()) return;
        TriggerPassive(attack);
        BattleIncident& reaction = NewIncident({Owner()});
        for (const BuffInfo& buff : WaveData(0).BuffInfos) {
            Flags value{Roll(buff)};
            Event().PutBuff(reaction, buff, value);
        }
        attack.Reactions.Add(reaction);
    }
};

}  // namespace

SkillClasses AttackTriggers() {
    return {
        Named("GenericOnAttackConfirm", On<Hook::AttackConfirm>()),
        Named("GenericOnDealDamage", On<Hook::DealDamage>()),
        Named("GenericOnAttackCrit", On<Hook::AttackCrit>()),
        Named("Ambush", SwiftAttack()),
        Named("CripplingDart", SwiftAttack()),
        Named("GenericSelfOnAttack", SelfOnAttack()),
    };
}

}  // namespace ZVK::Battle

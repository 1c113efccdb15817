#include "battle/skills/Skills.h"

// Passive skills that strike again at those whom their owner's attack found in a certain condition.
namespace ZVK::Battle {

namespace {

// The buffs are put before the damage is done.
struct StrikeOnDebuff : On<Hook::AttackConfirm> {
    explicit StrikeOnDebuff(Id debuff) : Debuff(debuff) {}

    void ProcessWave(Wave& wave) override {
        for (int target : wave.Targets) Carries(target, Debuff) ? wave.FullRoll(target) : wave.ZeroEntry();
        wave.BuffPlacement();
        if (wave.AnyHit || wave.Rolled) wave.TriggerPassive();
        wave.DamageApplication();
    }

    Id Debuff;
};

}  // namespace

SkillClasses AttackStrikes() {
    return {
        Named("DornaPassive1", StrikeOnDebuff(Buff::Taunt)),
        Named("Debilitate", StrikeOnDebuff(Buff::Stun)),
        Named("VenomFire", StrikeOnDebuff(Buff::Burn)),
    };
}

}  // namespace ZVK::Battle

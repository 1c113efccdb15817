#include "battle/skills/Skills.h"

// Active skills whose effect depends on the buffs that a target, or the caster, carries.
namespace ZVK::Battle {

namespace {

// The first wave strikes everybody, the later ones only who carries a certain debuff.
struct EnemyHasDebuff : On<Hook::Use> {
    explicit EnemyHasDebuff(Id debuff) : Debuff(debuff) {}

    void ProcessWave(Wave& wave) override {
        if (wave.Index == 0) return SkillBehaviour::ProcessWave(wave);
        Flags struck;
        for (int target : wave.Targets) {
            bool isStruck = Carries(target, Debuff);
            struck.Add(isStruck);
            isStruck ? wave.FullRoll(target) : wave.ZeroEntry();
        }
        wave.DamageApplication();
        if (wave.AnyHit) wave.ExtraRecord(struck);
        wave.BuffPlacement();
    }

    Id Debuff;
};

}  // namespace

SkillClasses ActiveOnBuffs() {
    return {
        Named("GenericEnemyHasBurn", EnemyHasDebuff(Buff::Burn)),
        Named("GenericEnemyHasVenom", EnemyHasDebuff(Buff::Venom)),
        Named("GenericEnemyHasBleed", EnemyHasDebuff(Buff::Bleed)),
        Named("GenericEnemyHasFreeze", EnemyHasDebuff(Buff::Freeze)),
        Named("GenericEnemyHasPetrify", EnemyHasDebuff(Buff::Petrify)),
        Named("GenericEnemyHasStun", EnemyHasDebuff(Buff::Stun)),
    };
}

}  // namespace ZVK::Battle

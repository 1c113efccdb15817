#include "battle/skills/Skills.h"

// Passive skills that answer a buff that their owner got.
namespace ZVK::Battle {

namespace {

// Throws off a debuff as soon as it lands: the waves' targets lose every buff with its effect.
struct Deflect : On<Hook::BuffAdded> {
    Deflect(Id debuff, BuffEffectType effect) : Debuff(debuff), Effect(effect) {}

    bool ValidateSkillBuff(Id buff) override { return SkillBehaviour::ValidateSkillBuff(buff) && buff == Debuff; }
    void ClearBuff(BattleIncident& incident, const SkillWave&) override { Event().ClearBuff(incident, {Effect}); }

    Id Debuff;
    BuffEffectType Effect;
};

// Heals as well, and neither hurts nor puts buffs. It clears at once, and once more after the wave.
struct DeflectVenom : Deflect {
    DeflectVenom() : Deflect(Buff::Venom, BuffEffectType::Venom) {}

    void ProcessWave(Wave& wave) override {
        wave.HealPass();
        ClearBuff(wave.Incident, wave.Data);
    }
};

}  // namespace

SkillClasses BuffReactions() {
    return {
        Named("DeflectBurn", Deflect(Buff::Burn, BuffEffectType::Burn)),
        Named("DeflectVenom", DeflectVenom()),
        Named("DeflectBleed", Deflect(Buff::Bleed, BuffEffectType::Bleed)),
        Named("DeflectFreeze", Deflect(Buff::Freeze, BuffEffectType::Freeze)),
        Named("DeflectPetrify", Deflect(Buff::Petrify, BuffEffectType::Petrify)),
        Named("DeflectStun", Deflect(Buff::Stun, BuffEffectType::Stun)),
    };
}

}  // namespace ZVK::Battle

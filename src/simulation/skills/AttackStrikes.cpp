#include "simulation/Arithmetic.h"
#include "simulation/skills/Skills.h"

// Passive skills that strike again at those whom their owner's attack found in a certain condition.
namespace ZVK::Battle {

namespace {

// The buffs are put before the damage is done.
struct StrikeOnDebuff : On<Hook::AttackConfirm> {
    explicit StrikeOnDebuff(Id debuff) : StrikeOnDebuff(debuff, debuff) {}
    StrikeOnDebuff(Id debuff, Id orDebuff) : Debuff(debuff), OrDebuff(orDebuff) {}

    void ProcessWave(Wave& wave) override {
        for (int target : wave.Targets)
            Carries(target, Debuff) || Carries(target, OrDebuff) ? wave.FullRoll(target) : wave.ZeroEntry();
        wave.BuffPlacement();
        if (wave.AnyHit || wave.Rolled) wave.TriggerPassive();
        wave.DamageApplication();
    }

    Id Debuff, OrDebuff;
};

// Gives the owner as much energy as the wave has potency, also when nobody is struck.
struct FireStarter : StrikeOnDebuff {
    using StrikeOnDebuff::StrikeOnDebuff;

    void ProcessWave(Wave& wave) override {
        StrikeOnDebuff::ProcessWave(wave);
        Event().AddEnergy(React(wave.Incident, {Owner()}), SkillId(), Truncate(wave.Data.Potency));
    }
};

// The first wave strikes everybody, the later ones only the slowed. Buffs are drawn, but never put.
struct TimeIsOver : On<Hook::AttackConfirm> {
    void ProcessWave(Wave& wave) override {
        for (int target : wave.Targets)
            wave.Index == 0 || Carries(target, Buff::SpeedDown) ? wave.FullRoll(target) : wave.ZeroEntry();
        if (wave.AnyHit || wave.Rolled) wave.TriggerPassive();
        wave.DamageApplication();
    }
};

}  // namespace

SkillClasses AttackStrikes() {
    return {
        Named("DornaPassive1", StrikeOnDebuff(Buff::Taunt)),
        Named("Debilitate", StrikeOnDebuff(Buff::Stun)),
        Named("VenomFire", StrikeOnDebuff(Buff::Burn)),
        Named("KresnaRazer", StrikeOnDebuff(Buff::Bleed, Buff::Freeze)),
        Named("FireStarter", FireStarter(Buff::Burn)),
        Named("TimeIsOver", TimeIsOver()),
    };
}

}  // namespace ZVK::Battle

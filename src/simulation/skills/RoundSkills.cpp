#include "simulation/Arithmetic.h"
#include "simulation/skills/Skills.h"

// Passive skills that act when a round starts or ends.
namespace ZVK::Battle {

namespace {

// ---- When a round starts

// Only while the owner has its blocking raised; otherwise no chance is drawn.
struct PowerBlock : On<Hook::RoundStart> {
    bool ValidateSkill() override { return Carries(Owner(), Buff::BlockUp) && SkillBehaviour::ValidateSkill(); }
};

// Once in a battle.
struct SacrificeShield : On<Hook::RoundStart> {
    bool ValidateSkill() override { return !HasActed && SkillBehaviour::ValidateSkill(); }
    void StartSkill() override { HasActed = true; }

    bool HasActed = false;
};

// Gives as much energy as the wave has potency.
template <Hook moment>
struct EnergyGrant : On<moment> {
    void ProcessWave(Wave& wave) override { wave.AddEnergy(Truncate(wave.Data.Potency)); }
};

// Gives others as much energy as the first wave has potency, in every wave.
struct EnergyBestowal : On<Hook::RoundStart> {
    Slots FindTarget(TargettingType targetting, int) override {
        Slots targets = DefaultTargetting(targetting);
        targets.Remove(Owner());
        return targets;
    }
    void ProcessWave(Wave& wave) override { wave.AddEnergy(Truncate(WaveData(0).Potency)); }
};

// Puts the buffs, and two more of each on the owner.
struct Rally : On<Hook::RoundStart> {
    void ProcessWave(Wave& wave) override {
        for (int i = 0; i < 2; ++i) wave.Targets.Add(Owner());
        wave.BuffRolls();
        wave.BuffPlacement();
    }
};

// The first wave only clears, twice; the later ones put buffs.
struct TacticalReckoning : On<Hook::RoundStart> {
    void ProcessWave(Wave& wave) override {
        if (wave.Index == 0) return ClearBuff(wave.Incident, wave.Data);
        wave.BuffRolls();
        wave.BuffPlacement();
    }
};

// Only the first wave puts its buffs.
struct FirstWaveBuffs : On<Hook::RoundStart> {
    void ProcessWave(Wave& wave) override {
        if (wave.Index > 0) return;
        wave.BuffRolls();
        wave.BuffPlacement();
    }
};

// ---- When a round ends

// Heals while the owner has at least this share of its health; otherwise no chance is drawn.
struct PureSoul : On<Hook::RoundEnd> {
    explicit PureSoul(float share) : Share(share) {}

    bool ValidateSkill() override { return Health(Owner()) >= MaxHealth() * Share && SkillBehaviour::ValidateSkill(); }
    void ProcessWave(Wave& wave) override { wave.HealPass(); }

    float Share;
};

// Frees from petrification too.
struct FreeingSoul : PureSoul {
    using PureSoul::PureSoul;
    void ClearBuff(BattleIncident& incident, const SkillWave&) override {
        Event().ClearBuff(incident, {BuffEffectType::Petrify});
    }
};

// Heals once in a battle, when the owner has little health left.
struct NaturalEndurance : On<Hook::RoundEnd> {
    bool ValidateSkill() override {
        return Health(Owner()) <= MaxHealth() * 0.3f && !HasActed && SkillBehaviour::ValidateSkill();
    }
    void ProcessWave(Wave& wave) override {
        HasActed = true;
        wave.BuffsAmidHealing();
    }

    bool HasActed = false;
};

// Heals once in a battle, when the owner has lost most of its health.
struct PohaciPassive : On<Hook::RoundEnd> {
    bool ValidateSkill() override {
        return !HasActed && Health(Owner()) < MaxHealth() * 0.4f && SkillBehaviour::ValidateSkill();
    }
    void StartSkill() override { HasActed = true; }
    void ProcessWave(Wave& wave) override { wave.HealPass(); }

    bool HasActed = false;
};

}  // namespace

SkillClasses RoundSkills() {
    return {
        Named("GenericOnRoundStart", On<Hook::RoundStart>()),
        Named("PowerBlock", PowerBlock()),
        Named("SacrificeShield", SacrificeShield()),
        Named("MelaVerse", EnergyGrant<Hook::RoundStart>()),
        Named("EnergyBestowal", EnergyBestowal()),
        Named("Rally", Rally()),
        Named("TacticalReckoning", TacticalReckoning()),
        Named("WA_P1", FirstWaveBuffs()),
        Named("GenericOnRoundEnd", On<Hook::RoundEnd>()),
        Named("Motivator", EnergyGrant<Hook::RoundEnd>()),
        Named("PureSoul", PureSoul(0.75f)),
        Named("PureSoul_Mod_1", FreeingSoul(0.75f)),
        Named("PureSoul_Mod_2", FreeingSoul(0.5f)),
        Named("NaturalEndurance", NaturalEndurance()),
        Named("PohaciPassive", PohaciPassive()),
    };
}

}  // namespace ZVK::Battle

#include "simulation/Arithmetic.h"
#include "simulation/skills/Skills.h"

// Active skills that give or take energy.
namespace ZVK::Battle {

namespace {

// The first wave strikes and takes as much energy as it has astral, the later ones give as much as they have.
struct SacredEnergyDrain : On<Hook::Use> {
    void StartSkill() override {}  // not counted

    void ProcessWave(Wave& wave) override {
        int energy = Truncate(wave.Data.Astral);
        if (wave.Index > 0) {
            for (int i = 0; i < wave.Targets.size(); ++i) React(wave.Incident, {Owner()});  // stay empty
            return wave.AddEnergy(energy);
        }
        wave.DamageRolls();
        wave.DamageApplication();
        wave.ReduceEnergy(energy);
    }
};

// Takes as much energy as the wave has astral, which adds nothing to the damage, and only then strikes.
struct DivineReprimand : On<Hook::Use> {
    void ProcessWave(Wave& wave) override {
        wave.Power.Astral = 0;
        wave.DamageRolls();
        wave.ReduceEnergy(Truncate(wave.Data.Astral));
        wave.DamageApplication();
    }
};

// Takes as much energy as the wave has astral.
struct KingOfSilencing : On<Hook::Use> {
    void ProcessWave(Wave& wave) override {
        wave.BuffRolls();
        wave.ReduceEnergy(Truncate(wave.Data.Astral));
        wave.BuffPlacement();
    }
};

// Gives as much energy as the wave has potency.
struct VivahaPanchami : On<Hook::Use> {
    void ProcessWave(Wave& wave) override {
        wave.BuffRolls();
        wave.AddEnergy(Truncate(wave.Data.Potency));
        wave.BuffPlacement();
    }
};

// Strikes first, then gives energy. The second wave passes over the caster, the others don't.
struct WhiteAssist : VivahaPanchami {
    Slots FindTarget(TargettingType targetting, int index) override {
        Slots targets = DefaultTargetting(targetting);
        if (index == 1) targets.Remove(Owner());
        return targets;
    }
    void ProcessWave(Wave& wave) override {
        if (wave.Index > 0) return VivahaPanchami::ProcessWave(wave);
        wave.DamageRolls();
        wave.DamageApplication();
    }
};

}  // namespace

SkillClasses ActiveEnergy() {
    return {
        Named("SacredEnergyDrain", SacredEnergyDrain()),
        Named("DivineReprimand", DivineReprimand()),
        Named("KingOfSilencing", KingOfSilencing()),
        Named("VivahaPanchami", VivahaPanchami()),
        Named("WhiteAssist", WhiteAssist()),
    };
}

}  // namespace ZVK::Battle

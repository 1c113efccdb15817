#include "simulation/Arithmetic.h"
#include "simulation/skills/Skills.h"

// Passive skills that answer damage to their owner, its healing and its death.
namespace ZVK::Battle {

namespace {

// ---- The owner was hit, and lives

struct ReactiveCure : On<Hook::SelfDamaged> {
    void ProcessWave(Wave& wave) override { wave.HealPass(); }
};

// Once in a battle, when the owner has less than this share of its health left; otherwise no chance is drawn.
struct LastStand : On<Hook::SelfDamaged> {
    explicit LastStand(float share) : Share(share) {}

    bool ValidateSkill() override {
        return !HasActed && Health(Owner()) < MaxHealth() * Share && SkillBehaviour::ValidateSkill();
    }
    void StartSkill() override { HasActed = true; }

    float Share;
    bool HasActed = false;
};

// Gives its targets as much energy as the first wave has astral, in every wave, and only then strikes them.
struct HeroicFeat : LastStand {
    using LastStand::LastStand;
    void ProcessWave(Wave& wave) override {
        wave.FullRolls();
        wave.AddEnergy(Truncate(WaveData(0).Astral));
        wave.DamageApplication();
        wave.BuffPlacement();
    }
};

// Takes as much energy as the first wave has astral, in every wave.
struct WarriorsBond : LastStand {
    using LastStand::LastStand;
    void ProcessWave(Wave& wave) override {
        wave.BuffRolls();
        wave.ReduceEnergy(Truncate(WaveData(0).Astral));
        wave.BuffPlacement();
    }
};

// ---- The owner was healed

// Twice a round. The chance is drawn also when it has acted that often. It counts once its waves are over, so that a
// healing which they set off can call it once more.
struct VigorousHaste : On<Hook::Healed, Hook::RoundEnd> {
    void OnRoundEnd(Incidents&) override { Activations = 0; }
    void OnHealed(Incidents& records) override {
        if (!ValidateSkill() || Activations > 1) return;
        RunWaves(records, true);
        ++Activations;
    }

    int Activations = 0;
};

// ---- The owner died

// Heals and puts the buffs.
struct MermaidBlood : On<Hook::SelfDie> {
    void ProcessWave(Wave& wave) override {
        wave.BuffRolls();
        wave.HealPass();
        wave.BuffPlacement();
    }
};

// Gives as much energy as the wave has astral, which adds nothing to the damage. The buffs are rolled before the
// damage.
struct DieEnergy : On<Hook::SelfDie> {
    void ProcessWave(Wave& wave) override {
        wave.Power.Astral = 0;
        for (int target : wave.Targets) {
            wave.BuffRoll();
            wave.DamageRoll(target);
        }
        wave.DamageApplication();
        wave.BuffPlacement();
        wave.AddEnergy(Truncate(wave.Data.Astral));
    }
};

}  // namespace

SkillClasses HealthReactions() {
    return {
        // Hit
        Named("ReactiveCure", ReactiveCure()),
        Named("GenericReckoning", LastStand(0.5f)),
        Named("HeroicFeat", HeroicFeat(0.2f)),
        Named("WarriorsBond", WarriorsBond(0.3f)),
        Named("WarriorsBond2", WarriorsBond(0.4f)),
        // Healed
        Named("GenericVigorous", On<Hook::Healed>()),
        Named("VigorousHaste", VigorousHaste()),
        // Dead
        Named("GenericOnSelfDie", On<Hook::SelfDie>()),
        Named("MermaidBlood", MermaidBlood()),
        Named("GenericOnDieEnergy", DieEnergy()),
    };
}

}  // namespace ZVK::Battle

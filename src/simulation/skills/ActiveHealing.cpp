#include "simulation/Arithmetic.h"
#include "simulation/skills/Skills.h"

#include <array>

// Active skills that heal.
namespace ZVK::Battle {

namespace {

// Heals and puts the buffs.
struct Healing : On<Hook::Use> {
    void ProcessWave(Wave& wave) override {
        wave.BuffRolls();
        wave.HealPass();
        wave.BuffPlacement();
    }
};

// Only heals.
struct PureHealing : On<Hook::Use> {
    void ProcessWave(Wave& wave) override { wave.HealPass(); }
};

// Heals the weakest ally, whomever the first wave aims at. The later waves heal nobody.
struct Restoration : PureHealing {
    Slots FindTarget(TargettingType, int index) override { return index == 0 ? WeakestAlly() : Slots(); }
};

// Every wave heals the ally that is the weakest by then.
struct Revitalize : PureHealing {
    Slots FindTarget(TargettingType, int) override { return WeakestAlly(); }
};

// The first wave heals an enemy.
struct WontDie : PureHealing {
    Slots FindTarget(TargettingType targetting, int index) override {
        return index == 0 ? LowestHealthEnemy() : DefaultTargetting(targetting);
    }
};

// Heals the weakest ally where a wave aims at a single one, and nobody otherwise. Who carries the blessing of fire is
// healed by the second wave's potency as well.
struct ElixirForgery : On<Hook::Use> {
    Slots FindTarget(TargettingType targetting, int) override {
        return targetting == TargettingType::SingleAlly ? WeakestAlly() : Slots();
    }
    void ProcessWave(Wave& wave) override {
        if (wave.Targets.empty()) return;
        if (Carries(wave.Targets[0], Buff::FireBlessing)) wave.Power.Potency += WaveData(1).Potency;
        wave.HealPass();
    }
};

// Strikes first, then heals.
struct WarmLight : On<Hook::Use> {
    void ProcessWave(Wave& wave) override { wave.Index == 0 ? SkillBehaviour::ProcessWave(wave) : wave.HealPass(); }
};

// The later waves heal by a part of the damage that the first one did: their first target by that of its first target,
// and so on.
struct LifeSteal : On<Hook::Use> {
    void StartSkill() override { Damages = {}; }  // not counted

    void ProcessWave(Wave& wave) override {
        if (wave.Index > 0) return Heal(wave);
        for (int i = 0; i < wave.Targets.size(); ++i) {
            Damages[i] = wave.DamageRoll(wave.Targets[i]);
            wave.BuffRoll();
        }
        wave.DamageApplication();
        wave.BuffPlacement();
    }

    void Heal(Wave& wave) {
        Numbers amounts;
        for (int i = 0; i < wave.Targets.size(); ++i) {
            React(wave.Incident, {Owner()});  // stays empty
            amounts.Add(RoundHalfToEven(wave.Data.Potency * Damages[i] / 100));
        }
        wave.HealDamage(amounts);
    }

    std::array<int, Slots::Capacity> Damages{};
};

}  // namespace

SkillClasses ActiveHealing() {
    return {
        Named("GenericActiveHealing", Healing()),
        Named("Restoration", Restoration()),
        Named("Revitalize", Revitalize()),
        Named("WontDie", WontDie()),
        Named("ElixirForgery", ElixirForgery()),
        Named("WarmLight", WarmLight()),
        Named("GenericLifeSteal", LifeSteal()),
    };
}

}  // namespace ZVK::Battle

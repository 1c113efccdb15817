#include "battle/skills/Skills.h"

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

// Heals the weakest ally, whomever the waves aim at.
struct Revitalize : On<Hook::Use> {
    Slots FindTarget(TargettingType, int) override { return WeakestAlly(); }
    void ProcessWave(Wave& wave) override { wave.HealPass(); }
};

}  // namespace

SkillClasses ActiveHealing() {
    return {
        Named("GenericActiveHealing", Healing()),
        Named("Revitalize", Revitalize()),
    };
}

}  // namespace ZVK::Battle

#include "battle/Arithmetic.h"
#include "battle/skills/Skills.h"

// Active skills that give or take energy.
namespace ZVK::Battle {

namespace {

// Takes as much energy as the wave has astral.
struct KingOfSilencing : On<Hook::Use> {
    void ProcessWave(Wave& wave) override {
        wave.BuffRolls();
        wave.ReduceEnergy(Truncate(wave.Data.Astral));
        wave.BuffPlacement();
    }
};

}  // namespace

SkillClasses ActiveEnergy() {
    return {
        Named("KingOfSilencing", KingOfSilencing()),
    };
}

}  // namespace ZVK::Battle

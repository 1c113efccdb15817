#include "battle/skills/Skills.h"

// Active skills that do damage.
namespace ZVK::Battle {

namespace {

// Strikes the weakest enemy. If that kills, the next waves fill their target's energy and surely put their buffs.
struct SpiritAway : On<Hook::Use> {
    void StartSkill() override { HasKilled = false; }  // not counted

    Slots FindTarget(TargettingType targetting, int) override {
        return targetting == TargettingType::None ? LowestHealthEnemy() : DefaultTargetting(targetting);
    }

    void ProcessWave(Wave& wave) override {
        if (wave.Index > 0) return Reward(wave);
        wave.FullRolls();
        wave.DamageApplication();
        for (int target : wave.Targets) HasKilled |= Health(target) < 1;
        wave.BuffPlacement();
    }

    void Reward(Wave& wave) {
        if (!HasKilled || wave.Targets.empty()) return;
        int energy = Energy(wave.Targets[0]);
        if (energy < 100) wave.AddEnergy(100 - energy);
        for (const BuffInfo& buff : wave.Data.BuffInfos) {
            Flags first{true};
            Event().PutBuff(wave.Incident, buff, first);
        }
    }

    bool HasKilled = false;
};

}  // namespace

SkillClasses ActiveDamage() {
    return {
        Named("GenericActiveSkill", On<Hook::Use>()),
        Named("SpiritAway", SpiritAway()),
    };
}

}  // namespace ZVK::Battle

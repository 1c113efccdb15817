#include "simulation/skills/Skills.h"

// Active skills that do damage.
namespace ZVK::Battle {

namespace {

// The later waves run only for a caster that stands in the skill's row. From some wave on, the damage is marked as an
// extra. Puts no buffs.
struct RowStrike : On<Hook::Use> {
    RowStrike(bool needsFront, int firstExtra) : NeedsFront(needsFront), FirstExtra(firstExtra) {}

    bool ValidateWave(int index) override { return index == 0 || IsInFront(Owner()) == NeedsFront; }
    void ProcessWave(Wave& wave) override {
        wave.DamageRolls();
        wave.DamageApplication();
        if (wave.AnyHit && wave.Index >= FirstExtra) wave.ExtraRecord();
    }

    bool NeedsFront;
    int FirstExtra;
};

// Strikes the weakest enemy. The later waves only clear buffs, but their targets are found, and drawn, like any.
struct RedExecution : On<Hook::Use> {
    Slots FindTarget(TargettingType targetting, int index) override {
        return index == 0 ? LowestHealthEnemy() : DefaultTargetting(targetting);
    }
    void ProcessWave(Wave& wave) override {
        if (wave.Index > 0) return;
        wave.DamageRolls();
        wave.DamageApplication();
    }
};

// Every wave strikes the enemy that is the weakest by then.
struct Undertake : On<Hook::Use> {
    Slots FindTarget(TargettingType, int) override { return LowestHealthEnemy(); }
};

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
        Named("GenericFrontRow", RowStrike(true, 2)),
        Named("GenericBackRow", RowStrike(false, 1)),
        Named("RedExecution", RedExecution()),
        Named("Undertake", Undertake()),
        Named("SpiritAway", SpiritAway()),
    };
}

}  // namespace ZVK::Battle

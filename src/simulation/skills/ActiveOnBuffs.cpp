#include "simulation/Arithmetic.h"
#include "simulation/skills/Skills.h"

// Active skills whose effect depends on the buffs that a target, or the caster, carries.
namespace ZVK::Battle {

namespace {

// The first wave strikes everybody, the later ones only who carries a certain debuff.
struct EnemyHasDebuff : On<Hook::Use> {
    explicit EnemyHasDebuff(Id debuff) : Debuff(debuff) {}

    void ProcessWave(Wave& wave) override {
        if (wave.Index == 0) return SkillBehaviour::ProcessWave(wave);
        Flags struck;
        for (int target : wave.Targets) {
            bool isStruck = Carries(target, Debuff);
            struck.Add(isStruck);
            isStruck ? wave.FullRoll(target) : wave.ZeroEntry();
        }
        wave.DamageApplication();
        if (wave.AnyHit) wave.ExtraRecord(struck);
        wave.BuffPlacement();
    }

    Id Debuff;
};

// The first wave heals by a part of the caster's health, whatever its power. The later ones put their buffs on those
// who are reinforced.
struct Blessing : On<Hook::Use> {
    void ProcessWave(Wave& wave) override {
        if (wave.Index == 0) return Heal(wave);
        for (int target : wave.Targets) Carries(target, Buff::Reinforced) ? wave.BuffRoll() : wave.ZeroEntry();
        wave.BuffPlacement();
    }

    void Heal(Wave& wave) {
        int amount = RoundHalfToEven(MaxHealth() * 0.15f);
        Numbers amounts;
        for (int i = 0; i < wave.Targets.size(); ++i) amounts.Add(amount);
        wave.HealDamage(amounts);
    }
};

// Strikes only who bleeds. Knows neither chance nor limit, and clears nothing.
struct BleedStrike : On<Hook::Use> {
    void OnUse(Incidents& records) override {
        for (int i = 0; i < WaveCount(); ++i) {
            Wave wave(*this, i, NewIncident(FindTarget(WaveData(i).Targetting, i)));
            for (int target : wave.Targets) Carries(target, Buff::Bleed) ? wave.FullRoll(target) : wave.ZeroEntry();
            wave.DamageApplication();
            wave.BuffPlacement();
            records.Add(wave.Incident);
        }
    }
};

// Its astral is more potency against who burns or is poisoned. Puts no buffs.
struct KanuraganStrike : On<Hook::Use> {
    void ProcessWave(Wave& wave) override {
        Flags weakened;
        for (int target : wave.Targets) {
            bool isWeakened = Carries(target, Buff::Burn) || Carries(target, Buff::Venom);
            weakened.Add(isWeakened);
            wave.Power = {isWeakened ? wave.Data.Potency + wave.Data.Astral : wave.Data.Potency, 0};
            wave.DamageRoll(target);
        }
        wave.DamageApplication();
        if (wave.AnyHit && weakened.Any()) wave.ExtraRecord(weakened);
    }
};

// While the caster is brave, the damage is marked as an extra, but no higher.
struct PoundCustom : On<Hook::Use> {
    void ProcessWave(Wave& wave) override {
        bool isBrave = Carries(Owner(), Buff::Brave);
        wave.FullRolls();
        wave.DamageApplication();
        if (wave.AnyHit && isBrave) wave.ExtraRecord();
        wave.BuffPlacement();
    }
};

}  // namespace

SkillClasses ActiveOnBuffs() {
    return {
        Named("GenericEnemyHasBurn", EnemyHasDebuff(Buff::Burn)),
        Named("GenericEnemyHasVenom", EnemyHasDebuff(Buff::Venom)),
        Named("GenericEnemyHasBleed", EnemyHasDebuff(Buff::Bleed)),
        Named("GenericEnemyHasFreeze", EnemyHasDebuff(Buff::Freeze)),
        Named("GenericEnemyHasPetrify", EnemyHasDebuff(Buff::Petrify)),
        Named("GenericEnemyHasStun", EnemyHasDebuff(Buff::Stun)),
        Named("Blessing", Blessing()),
        Named("KU_A", BleedStrike()),
        Named("KanuraganStrike", KanuraganStrike()),
        Named("PoundCustom", PoundCustom()),
    };
}

}  // namespace ZVK::Battle

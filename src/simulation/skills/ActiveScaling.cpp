#include "simulation/skills/Skills.h"

// Active skills that grow with the number of buffs, or put one of several.
namespace ZVK::Battle {

namespace {

// A wave's astral is more potency for each buff that counts. Puts and clears nothing.
struct ScalingStrike : On<Hook::Use> {
    void Strike(Wave& wave, int buffs) {
        wave.Power = {wave.Data.Potency + wave.Data.Astral * buffs, 0};
        wave.DamageRolls();
        wave.DamageApplication();
        if (wave.AnyHit && buffs > 0) wave.ExtraRecord();
    }
    void ClearBuff(BattleIncident&, const SkillWave&) override {}
};

// Strikes the living enemy with the most buffs, or debuffs: these count. Where nobody has one, any single enemy.
struct GiantKilling : ScalingStrike {
    using Counting = int (BattleState::*)(int) const;
    explicit GiantKilling(Counting count) : Count(count) {}

    Slots FindTarget(TargettingType, int) override {
        int most = 0, found = -1;
        for (int slot : SlotsAgainst(Owner())) {
            int buffs = (State().*Count)(slot);
            if (Health(slot) < 1 || buffs <= most) continue;
            most = buffs;
            found = slot;
        }
        return found < 0 ? DefaultTargetting(TargettingType::SingleEnemy) : Slots{found};
    }
    void ProcessWave(Wave& wave) override {
        if (!wave.Targets.empty()) Strike(wave, (State().*Count)(wave.Targets[0]));
    }

    Counting Count;
};

// The caster's buffs count, as many as it has before the first wave.
struct AstraPashupati : ScalingStrike {
    void StartSkill() override {
        SkillBehaviour::StartSkill();
        Buffs = State().CountBuff(Owner());
    }
    void ProcessWave(Wave& wave) override { Strike(wave, Buffs); }

    int Buffs = 0;
};

// Of the caster's buffs only those that reinforce it count, before the first wave. After each wave it loses whatever
// raises its defence.
struct KrisCundamanik : ScalingStrike {
    void OnUse(Incidents& records) override {
        if (!ValidateSkill()) return;
        StartSkill();
        int buffs = 0;
        for (const BattleBuff* buff : State().BuffAll[Owner()]) buffs += buff->BuffId() == Buff::Reinforced;
        for (int i = 0; i < WaveCount(); ++i) {
            Wave wave(*this, i, NewIncident(FindTarget(WaveData(i).Targetting, i)));
            Strike(wave, buffs);
            records.Add(wave.Incident);
            BattleIncident& cleared = NewIncident({Owner()});
            Event().ClearBuff(cleared, {BuffEffectType::DefenseUp});
            records.Add(cleared);
        }
    }
};

// Strikes, and draws for each target which one of the later waves' buffs it may get.
struct RandomBuff : On<Hook::Use> {
    void ProcessWave(Wave& wave) override {
        for (int target : wave.Targets) {
            wave.DamageRoll(target);
            if (wave.Index == 0 || wave.Data.BuffInfos.empty()) continue;
            int draw = Draw();
            wave.BuffRoll(Choose(draw));
        }
        wave.DamageApplication();
        for (int times = CountPlacements(); times > 0; --times) wave.BuffPlacement();
    }
    virtual size_t Choose(int draw) = 0;
    virtual int CountPlacements() { return 1; }
};

// Three buffs, put once for each debuff on the caster.
struct AsitaParvata : RandomBuff {
    size_t Choose(int draw) override { return draw > 65 ? 0 : draw > 32 ? 1 : 2; }
    int CountPlacements() override { return State().CountDebuff(Owner()); }
};

// Two buffs.
struct KasutpadaKacarma : RandomBuff {
    size_t Choose(int draw) override { return draw > 49 ? 0 : 1; }
};

}  // namespace

SkillClasses ActiveScaling() {
    return {
        Named("GiantKilling", GiantKilling(&BattleState::CountBuff)),
        Named("FatalStep", GiantKilling(&BattleState::CountDebuff)),
        Named("AstraPashupati", AstraPashupati()),
        Named("KrisCundamanik", KrisCundamanik()),
        Named("AsitaParvata", AsitaParvata()),
        Named("KasutpadaKacarma", KasutpadaKacarma()),
    };
}

}  // namespace ZVK::Battle

#include "battle/skills/Skills.h"

// Active skills that grow with the number of buffs, or put one of several.
namespace ZVK::Battle {

namespace {

// Its astral is potency for each buff on the caster.
struct AstraPashupati : On<Hook::Use> {
    void OnUse(Incidents& records) override {
        if (!ValidateSkill()) return;
        StartSkill();
        int buffs = State().CountBuff(Owner());
        for (int i = 0; i < WaveCount(); ++i) {
            Wave wave(*this, i, NewIncident(FindTarget(WaveData(i).Targetting, i)));
            wave.Power = {wave.Data.Potency + wave.Data.Astral * buffs, 0};
            wave.DamageRolls();
            wave.DamageApplication();
            if (wave.AnyHit && buffs > 0) wave.ExtraRecord();
            records.Add(wave.Incident);
        }
    }
};

}  // namespace

SkillClasses ActiveScaling() {
    return {
        Named("AstraPashupati", AstraPashupati()),
    };
}

}  // namespace ZVK::Battle

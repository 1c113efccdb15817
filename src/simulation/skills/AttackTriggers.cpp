#include "simulation/skills/Skills.h"

#include <algorithm>
#include <climits>

// Passive skills that answer their owner's own blows with what their waves say.
namespace ZVK::Battle {

namespace {

// Only while the owner is swift. The chance is drawn in any case.
struct SwiftAttack : On<Hook::AttackConfirm> {
    bool ValidateSkill() override { return SkillBehaviour::ValidateSkill() && Carries(Owner(), Buff::Swift); }
};

// Each wave aims anew, instead of at those who were hit.
struct CritDiffTarget : On<Hook::AttackCrit> {
    void OnAttackCrit(BattleIncident& attack) override { DefaultSkillPassive(attack.Reactions); }
};

// Puts buffs on others than those it hit. One draw decides for all targets of a buff, who are found anew for each.
struct BuffsElsewhere : SkillBehaviour {
    using SkillBehaviour::SkillBehaviour;

    void PutBuffs(BattleIncident& hit, const SkillWave& wave) {
        for (const BuffInfo& buff : wave.BuffInfos) {
            bool isPut = Roll(buff);
            Slots targets = FindTarget(wave.Targetting, 0);
            Flags values = Flags::Same(targets.size(), isPut);
            Event().PutBuff(React(hit, targets), buff, values);
        }
    }
};

// The buffs of so many waves. Not counted.
struct DiffTarget : BuffsElsewhere {
    explicit DiffTarget(int waves) : BuffsElsewhere({Hook::AttackConfirm}), Waves(waves) {}

    void OnAttackConfirm(BattleIncident& attack) override {
        if (!ValidateSkill()) return;
        TriggerPassive(attack);
        for (int i = 0; i < std::min(Waves, WaveCount()); ++i) PutBuffs(attack, WaveData(i));
    }

    int Waves;
};

// Clears what its waves say from those it hit, and may put their buffs. Only while the owner is swift; the chance is
// drawn in any case. Not counted.
struct SwiftDispel : BuffsElsewhere {
    explicit SwiftDispel(bool putsBuffs) : BuffsElsewhere({Hook::DealDamage}), PutsBuffs(putsBuffs) {}

    bool ValidateSkill() override { return SkillBehaviour::ValidateSkill() && Carries(Owner(), Buff::Swift); }
    void OnDealDamage(BattleIncident& hit, Numbers&) override {
        if (!ValidateSkill()) return;
        TriggerPassive(hit);
        for (const SkillWave& wave : Data().SkillWaves) {
            ClearBuff(hit, wave);
            if (PutsBuffs) PutBuffs(hit, wave);
        }
    }

    bool PutsBuffs;
};

// The first wave's first buff, for those it hit. Only while the owner is brave; the chance is drawn in any case. Not
// counted.
struct LavasEdge : On<Hook::AttackConfirm> {
    bool ValidateSkill() override { return SkillBehaviour::ValidateSkill() && Carries(Owner(), Buff::Brave); }
    void OnAttackConfirm(BattleIncident& attack) override {
        if (!ValidateSkill()) return;
        TriggerPassive(attack);
        if (WaveData(0).BuffInfos.empty()) return;
        const BuffInfo& buff = WaveData(0).BuffInfos[0];
        Flags values;
        for (int i = 0; i < attack.Receivers.size(); ++i) values.Add(Roll(buff));
        Event().PutBuff(attack, buff, values);
    }
};

// The first wave's buffs, for the owner. Not counted.
struct SelfOnAttack : On<Hook::AttackConfirm> {
    void OnAttackConfirm(BattleIncident& attack) override {
        if (!ValidateSkill()) return;
        TriggerPassive(attack);
        BattleIncident& reaction = React(attack, {Owner()});
        for (const BuffInfo& buff : WaveData(0).BuffInfos) {
            Flags value{Roll(buff)};
            Event().PutBuff(reaction, buff, value);
        }
    }
};

}  // namespace

SkillClasses AttackTriggers() {
    return {
        Named("GenericOnAttackConfirm", On<Hook::AttackConfirm>()),
        Named("GenericOnDealDamage", On<Hook::DealDamage>()),
        Named("GenericOnAttackCrit", On<Hook::AttackCrit>()),
        Named("Ambush", SwiftAttack()),
        Named("CripplingDart", SwiftAttack()),
        Named("GenericOnAttackCritDiffTarget", CritDiffTarget()),
        Named("GenericOnAttackDiffTarget", DiffTarget(INT_MAX)),
        Named("SelfAffliction", DiffTarget(1)),
        Named("GenericSelfOnAttack", SelfOnAttack()),
        Named("LavasEdge", LavasEdge()),
        Named("SwiftDispel", SwiftDispel(false)),
        Named("SwiftDispel2", SwiftDispel(true)),
    };
}

}  // namespace ZVK::Battle

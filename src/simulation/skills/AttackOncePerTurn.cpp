#include "simulation/skills/Skills.h"

// Passive skills that act once between two turn starts, whosever the turns are. The trigger limit doesn't count them.
namespace ZVK::Battle {

namespace {

// When the first of those it hit is bleeding or frozen, the first wave's first buff surely goes to that hero's whole
// row. The chance is drawn in any case, and once more for each of those it hit, for nothing.
struct RowSpread : On<Hook::AttackConfirm, Hook::TurnStart> {
    virtual bool Spreads(int target) const { return Carries(target, Buff::Bleed) || Carries(target, Buff::Freeze); }
    virtual bool IsSpared(int /*target*/) const { return false; }

    void OnTurnStart(Incidents&) override { HasActed = false; }
    void OnAttackConfirm(BattleIncident& attack) override {
        if (!ValidateSkill() || !Spreads(attack.Receivers[0])) return;
        TriggerPassive(attack);
        if (WaveData(0).BuffInfos.empty()) return;
        for (int receiver : attack.Receivers) {
            Draw();
            if (HasActed) continue;
            Slots row =
                FindTarget(IsInFront(receiver) ? TargettingType::AllFrontEnemy : TargettingType::AllBackEnemy, 0);
            Flags values;
            for (int target : row) values.Add(!IsSpared(target));
            Event().PutBuff(React(attack, row), WaveData(0).BuffInfos[0], values);
            HasActed = true;
        }
    }

    bool HasActed = false;
};

// Only when that hero is frozen, and only for those in the row who aren't.
struct Cryosphere : RowSpread {
    bool Spreads(int target) const override { return Carries(target, Buff::Freeze); }
    bool IsSpared(int target) const override { return Carries(target, Buff::Freeze); }
};

// Puts the waves' buffs on the waves' own targets when the first of those it hit carries a debuff. The chance is drawn,
// but doesn't matter.
struct AttackTargetHasDebuff : On<Hook::AttackConfirm, Hook::TurnStart> {
    void OnTurnStart(Incidents&) override { HasActed = false; }
    void OnAttackConfirm(BattleIncident& attack) override {
        ValidateSkill();
        if (State().CountDebuff(attack.Receivers[0]) < 1) return;
        TriggerPassive(attack);
        if (HasActed) return;
        for (int i = 0; i < WaveCount(); ++i) {
            Slots targets = FindTarget(WaveData(i).Targetting, i);
            for (const BuffInfo& buff : WaveData(i).BuffInfos) {
                Flags values;
                for (int target = 0; target < targets.size(); ++target) values.Add(Roll(buff));
                Event().PutBuff(React(attack, targets), buff, values);
            }
        }
        HasActed = true;
    }

    bool HasActed = false;
};

// When the owner gets swift. The chance is drawn also when it has acted already.
struct SwiftDraft : On<Hook::BuffAdded, Hook::TurnStart> {
    void OnTurnStart(Incidents&) override { HasActed = false; }
    bool ValidateSkillBuff(Id buff) override {
        return SkillBehaviour::ValidateSkillBuff(buff) && !HasActed && buff == Buff::Swift;
    }
    void StartSkill() override { HasActed = true; }

    bool HasActed = false;
};

}  // namespace

SkillClasses AttackOncePerTurn() {
    return {
        Named("KresnaRazer2", RowSpread()),
        Named("Cryosphere", Cryosphere()),
        Named("GenericOnAttackTargetHasDebuff", AttackTargetHasDebuff()),
        Named("SwiftDraft", SwiftDraft()),
    };
}

}  // namespace ZVK::Battle

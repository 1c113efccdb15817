#include "battle/skills/Skills.h"

// Passive skills that act once between two turn starts, whosever the turns are.
namespace ZVK::Battle {

namespace {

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
        Named("SwiftDraft", SwiftDraft()),
    };
}

}  // namespace ZVK::Battle

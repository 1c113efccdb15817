#include "battle/skills/Skills.h"

// Passive skills that act when a round starts or ends.
namespace ZVK::Battle {

namespace {

// Only while the owner has its blocking raised; otherwise no chance is drawn.
struct PowerBlock : On<Hook::RoundStart> {
    bool ValidateSkill() override { return Carries(Owner(), Buff::BlockUp) && SkillBehaviour::ValidateSkill(); }
};

}  // namespace

SkillClasses RoundSkills() {
    return {
        Named("GenericOnRoundStart", On<Hook::RoundStart>()),
        Named("GenericOnRoundEnd", On<Hook::RoundEnd>()),
        Named("PowerBlock", PowerBlock()),
    };
}

}  // namespace ZVK::Battle

#include "battle/skills/Skills.h"

// Passive skills that act when their owner begins its turn, aims its basic attack or kills.
namespace ZVK::Battle {

namespace {

// The basic attack takes somebody from the back row, taunt or not, when the chance allows it.
struct TargetRear : On<Hook::CustomTarget> {
    Slots CustomTargetFinder() override {
        return DefaultTargetting(ValidateSkill() ? TargettingType::SingleBackEnemy : TargettingType::SingleEnemy);
    }
};

}  // namespace

SkillClasses OwnActions() {
    return {
        Named("TargetRear", TargetRear()),
    };
}

}  // namespace ZVK::Battle

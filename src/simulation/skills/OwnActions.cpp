#include "simulation/skills/Skills.h"

// Passive skills that act when their owner begins its turn, aims its basic attack or kills.
namespace ZVK::Battle {

namespace {

// The basic attack takes the whole back row while the owner is swift, when the chance allows it. The chance is drawn in
// any case.
struct SwiftSwipe : On<Hook::CustomTarget> {
    bool ValidateSkill() override { return SkillBehaviour::ValidateSkill() && Carries(Owner(), Buff::Swift); }
    Slots CustomTargetFinder() override {
        return DefaultTargetting(ValidateSkill() ? TargettingType::AllBackEnemy : TargettingType::SingleEnemy);
    }
};

// The basic attack takes somebody from the back row, taunt or not, when the chance allows it.
struct TargetRear : On<Hook::CustomTarget> {
    Slots CustomTargetFinder() override {
        return DefaultTargetting(ValidateSkill() ? TargettingType::SingleBackEnemy : TargettingType::SingleEnemy);
    }
};

// Heals by a kill.
struct Bully : On<Hook::Kill> {
    void ProcessWave(Wave& wave) override { wave.BuffsAmidHealing(); }
};

// Only while the owner carries a buff. The chance is drawn in any case.
struct BlazeConcoction : On<Hook::SelfStart> {
    bool ValidateSkill() override {
        return SkillBehaviour::ValidateSkill() && Carries(Owner(), {BuffType::Buff, BuffType::StrongBuff});
    }
};

}  // namespace

SkillClasses OwnActions() {
    return {
        Named("SwiftSwipe", SwiftSwipe()),
        Named("TargetRear", TargetRear()),
        Named("Bully", Bully()),
        Named("BlazeConcoction", BlazeConcoction()),
    };
}

}  // namespace ZVK::Battle

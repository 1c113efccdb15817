#include "battle/skills/Skills.h"

// Passive skills that answer damage to their owner, its healing and its death.
namespace ZVK::Battle {

namespace {

struct ReactiveCure : On<Hook::SelfDamaged> {
    void ProcessWave(Wave& wave) override { wave.HealPass(); }
};

}  // namespace

SkillClasses HealthReactions() {
    return {
        Named("ReactiveCure", ReactiveCure()),
        Named("GenericVigorous", On<Hook::Healed>()),
        Named("GenericOnSelfDie", On<Hook::SelfDie>()),
    };
}

}  // namespace ZVK::Battle

#include "battle/skills/Skills.h"

namespace ZVK::Battle {

SkillClasses ActiveDamageSkills() {
    return {
        Named<On<Hook::Use>>("GenericActiveSkill"),
    };
}

}  // namespace ZVK::Battle

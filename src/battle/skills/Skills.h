#pragma once

#include "battle/SkillBehaviour.h"

#include <vector>

// The tables of skill classes, one for each file here.
namespace ZVK::Battle {

using SkillClasses = std::vector<SkillClass>;

SkillClasses ActiveDamageSkills();

}  // namespace ZVK::Battle

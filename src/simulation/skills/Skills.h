#pragma once

#include "simulation/SkillBehaviour.h"

#include <vector>

// The tables of skill classes, one for each file here. `FindSkillClass` collects them.
namespace ZVK::Battle {

using SkillClasses = std::vector<SkillClass>;

SkillClasses ActiveDamage();
SkillClasses ActiveHealing();
SkillClasses ActiveOnBuffs();
SkillClasses ActiveEnergy();
SkillClasses ActiveScaling();

SkillClasses AttackTriggers();
SkillClasses AttackStrikes();
SkillClasses AttackBuffs();
SkillClasses AttackFollowUps();
SkillClasses AttackForOwner();
SkillClasses AttackOncePerTurn();

SkillClasses BuffReactions();
SkillClasses AttackedReactions();
SkillClasses RoundSkills();
SkillClasses HealthReactions();
SkillClasses OwnActions();

}  // namespace ZVK::Battle

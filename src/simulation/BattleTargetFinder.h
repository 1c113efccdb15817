#pragma once

#include "records/Skills.h"
#include "simulation/BattleRandom.h"
#include "simulation/Slots.h"

#include <span>

namespace ZVK::Battle {

// A set of slots, one bit for each.
using SlotSet = uint32_t;
constexpr SlotSet LeftFront = 0b111, LeftBack = LeftFront << 3, RightFront = LeftFront << SideSize,
                  RightBack = LeftBack << SideSize;
constexpr SlotSet LeftSide = LeftFront | LeftBack, RightSide = RightFront | RightBack;

SlotSet FindLiving(std::span<const int, SlotCount> health);

// In ascending order.
Slots ToSlots(SlotSet slots);

// One of `candidates`, for one draw; -1 without a draw when there is none.
int FindRandomTarget(SlotSet candidates, BattleRandom& random);

// The slots that a targeting type means for the hero on slot `heroIdx`. Only the types with a single target draw, and
// only once. Taunts aren't looked at: that is for the attacks and skills that must obey them.
Slots SelectTarget(Skill::TargettingType targetting, SlotSet living, int heroIdx, BattleRandom& random);

}  // namespace ZVK::Battle

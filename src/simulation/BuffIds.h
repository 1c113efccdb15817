#pragma once

#include "simulation/Id.h"

// The buffs that skills ask for.
namespace ZVK::Battle::Buff {

constexpr Id Brave = "001"_id;       // attack up
constexpr Id Reinforced = "002"_id;  // defence up
constexpr Id Swift = "003"_id;       // speed up
constexpr Id BlockUp = "007"_id;
constexpr Id DefenseDown = "010"_id;
constexpr Id SpeedDown = "011"_id;
constexpr Id Burn = "017"_id;
constexpr Id Venom = "018"_id;
constexpr Id Bleed = "019"_id;
constexpr Id Freeze = "020"_id;
constexpr Id Petrify = "021"_id;
constexpr Id Stun = "022"_id;
constexpr Id Taunt = "024"_id;
constexpr Id ExtraTurn = "026"_id;
constexpr Id FireBlessing = "029"_id;
constexpr Id Virtue = "030"_id;
constexpr Id Berserk = "031"_id;

}  // namespace ZVK::Battle::Buff

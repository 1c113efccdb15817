#pragma once

#include "records/Stats.h"

#include <span>

namespace ZVK::Battle {

// How the health and attack of one hero are scaled for one battle.
struct HeroStatMultiplier {
    float HealthMultiplier = 1, AttackMultiplier = 1;
    RECORD(HeroStatMultiplier, HealthMultiplier, AttackMultiplier)
    bool operator==(const HeroStatMultiplier&) const = default;
};

// How full a hero's health and energy are when it enters a battle, as parts of the whole.
struct HeroInfoModifier {
    float HealthRatio = 1, EnergyRatio = 1;
    RECORD(HeroInfoModifier, HealthRatio, EnergyRatio)
};

// Given as a rank, it stands for the highest that the hero's level allows.
constexpr int HighestRank = -1;

// Of a hero with this many stars. Stars beyond 1 to 10 are logged and count as the nearest of these.
int MaxLevel(int rarity);
int GetHighestRank(int level);

// The part of its full stats that a hero has.
float CalculateRatio(int rarity, int level, int rank, Hero::GrowthCurve growth);

// The one number by which heroes and parties are compared.
int GetRating(const Hero::PrimaryStatus& stats, int level);
int GetRatingMultiplied(Hero::PrimaryStatus stats, int level, const HeroStatMultiplier& multiplier);
// Of a party: the six best count.
int CalculateRating(std::span<const int> ratings);

}  // namespace ZVK::Battle

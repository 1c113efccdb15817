#include "simulation/StatGrowth.h"

#include "engine/Log.h"
#include "simulation/Arithmetic.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <vector>

namespace ZVK::Battle {

namespace {

constexpr std::array MaxLevels = {30, 40, 50, 60, 80, 100, 140, 160, 180, 200, 250};

int CheckRarity(int rarity) {
    int nearest = std::clamp(rarity, 1, 10);
    if (nearest != rarity) Engine::Log::Error("A hero has {} stars; 1 to 10 are possible", rarity);
    return nearest;
}

}  // namespace

int MaxLevel(int rarity) { return MaxLevels[CheckRarity(rarity)]; }

int GetHighestRank(int level) {
    return static_cast<int>(std::ranges::lower_bound(MaxLevels, level) - MaxLevels.begin());
}

float CalculateRatio(int rarity, int level, int rank, Hero::GrowthCurve growth) {
    rarity = CheckRarity(rarity);
    float start = growth == Hero::GrowthCurve::Linear ? 0.03f : level < 30 ? 0.145f : 0.18f;
    float share = static_cast<float>(level) / MaxLevels[rarity];
    if (growth == Hero::GrowthCurve::Quadratic) share = share * share;
    share = std::min(1.f, share);
    return ((rank * 0.3f) / rarity + 0.7f) * (start + (1 - start) * share);
}

int GetRating(const Hero::PrimaryStatus& stats, int level) {
    float toughness = stats.Defense / (level * 20 + 200.f) + 1;
    float rating = stats.Attack * 10.f + toughness * stats.Health;
    return Truncate(stats.Speed * 0.2f + rating);
}

int GetRatingMultiplied(Hero::PrimaryStatus stats, int level, const HeroStatMultiplier& multiplier) {
    stats.Health = Truncate(stats.Health * multiplier.HealthMultiplier);
    stats.Attack = Truncate(stats.Attack * multiplier.AttackMultiplier);
    return GetRating(stats, level);
}

int CalculateRating(std::span<const int> ratings) {
    std::vector<int> best(std::min<size_t>(6, ratings.size()));
    std::ranges::partial_sort_copy(ratings, best, std::greater());
    return std::accumulate(best.begin(), best.end(), 0);
}

}  // namespace ZVK::Battle

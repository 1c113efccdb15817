#include "simulation/HeroSpeed.h"

#include "simulation/Arithmetic.h"

#include <algorithm>
#include <utility>

namespace ZVK::Battle {

void HeroSpeed::ResetCurrentSpeed(double randomMultiplier) {
    CurrentSpeed = std::max(1, _totalExtraSpeed + RoundHalfToEven((randomMultiplier + 1.0) * DefaultSpeed));
}

void SortBySpeed(std::span<HeroSpeed> order) {
    if (order.size() == 3) {
        for (auto [a, b] : {std::pair(0, 1), std::pair(0, 2), std::pair(1, 2)})
            if (order[a].CurrentSpeed < order[b].CurrentSpeed) std::swap(order[a], order[b]);
        return;
    }
    for (size_t i = 1; i < order.size(); ++i) {
        HeroSpeed hero = order[i];
        size_t place = i;
        for (; place > 0 && hero.CurrentSpeed > order[place - 1].CurrentSpeed; --place) order[place] = order[place - 1];
        order[place] = hero;
    }
}

}  // namespace ZVK::Battle

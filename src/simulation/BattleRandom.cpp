/*
 * Fills the generator's table from a seed and serves ranges that are wider than a single sample.
 */
#include "simulation/BattleRandom.h"

#include <cstdlib>

namespace ZVK::Battle {

BattleRandom::BattleRandom(int seed) {
    // The sign is dropped, so 5 and -5 give the same battle; INT32_MIN has no positive counterpart
    // to take.
    int32_t value = 161803398 - (seed == INT32_MIN ? Largest : std::abs(seed));
    _seeds[0] = 0;
    _seeds[55] = value;
    int32_t other = 1;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no divisor, so the places 1 to 54 are each filled once.
        int at = 21 * i % 55;
        _seeds[at] = other;
        other = Subtract(value, other);
        if (other < 0) other += Largest;
        value = _seeds[at];
    }
    for (int pass = 0; pass < 4; ++pass)
        for (int i = 1; i < 56; ++i) {
            int from = i + 31 < 56 ? i + 31 : i - 24;
            _seeds[i] = Subtract(_seeds[i], _seeds[from]);
            if (_seeds[i] < 0) _seeds[i] += Largest;
        }
}

int BattleRandom::NextOfWideRange(int min, int64_t range) {
    int64_t first = Sample();
    if (Sample() % 2 == 0) first = -first;
    // `first` lies within 2147483646 of zero on either side, so the share stays below 1.
    double share = (static_cast<double>(first) + 2147483646.0) / 4294967293.0;
    return static_cast<int32_t>(static_cast<int64_t>(share * static_cast<double>(range)) + min);
}

}  // namespace ZVK::Battle

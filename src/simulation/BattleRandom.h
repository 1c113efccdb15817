#pragma once

#include <cassert>
#include <cstdint>

namespace ZVK::Battle {

// The one source of random numbers of a battle: a subtractive generator after Knuth. The server draws the same numbers
// from the same seed, so the number and the order of draws are part of the rules, also where a result isn't used. Never
// make two draws in one expression or argument list.
class BattleRandom {
public:
    explicit BattleRandom(int seed);

    // From 0 to 2147483646.
    int Next() { return Sample(); }
    // From 0 to `max` - 1; 0 when `max` is 0.
    int Next(int max) {
        assert(max >= 0);
        return static_cast<int>(NextDouble() * max);
    }
    // From `min` to `max` - 1; `min` when both are equal. So a draw of `Next(1, 100)` is never 100.
    int Next(int min, int max) {
        assert(min <= max);
        int64_t range = static_cast<int64_t>(max) - min;
        if (range > Largest) return NextOfWideRange(min, range);
        return static_cast<int>(NextDouble() * static_cast<double>(range)) + min;
    }
    // From 0 to below 1.
    double NextDouble() { return Sample() * (1.0 / Largest); }

private:
    static constexpr int32_t Largest = INT32_MAX;

    static int32_t Subtract(int32_t a, int32_t b) {
        return static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));  // may wrap around
    }
    int32_t Sample() {
        if (++_next == 56) _next = 1;
        if (++_nextSubtracted == 56) _nextSubtracted = 1;
        int32_t sample = Subtract(_seeds[_next], _seeds[_nextSubtracted]);
        if (sample == Largest) --sample;
        if (sample < 0) sample += Largest;
        _seeds[_next] = sample;
        return sample;
    }
    int NextOfWideRange(int min, int64_t range);

    int32_t _seeds[56];  // the first is never used
    int _next = 0, _nextSubtracted = 21;
};

}  // namespace ZVK::Battle

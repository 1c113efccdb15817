#pragma once

// Rounding as every device and the server do it. A battle computes in single precision, each formula in the grouping
// that stands in the code; the compiler may neither fuse nor reorder (see CMakeLists.txt).

namespace ZVK::Battle {

// To the nearest whole number; halves go to the even one.
inline int RoundHalfToEven(double value) {
    int whole = static_cast<int>(value);
    double rest = value - whole;
    if (rest == 0.5) return whole + (whole & 1);
    if (rest == -0.5) return whole - (whole & 1);
    return static_cast<int>(value < 0 ? value - 0.5 : value + 0.5);
}

inline int Floor(float value) {
    int whole = static_cast<int>(value);
    return static_cast<float>(whole) > value ? whole - 1 : whole;
}

// Towards zero, as energy and buffs cut their amounts.
inline int Truncate(float value) { return static_cast<int>(value); }

}  // namespace ZVK::Battle

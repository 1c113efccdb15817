#pragma once

#include <string>

// How numbers and resources are written on the screen.

namespace ZVK {

namespace Shared {
enum class CurrencyType;
}  // namespace Shared
enum class DepletableResource;

std::string ToCurrency(int value);    // 1234 is "1.23K", 12345678 is "12.3M"
std::string ToCurrency(float value);  // without its fraction
std::string Shorten(float value);     // three digits, cut off: 12.345 is "12.3"
std::string ToRoman(int value);       // also "S" for -1 and "SS" below, the rarities of special equipment
std::string ToOrder(int value);       // "1st"

std::string ToGameTerm(DepletableResource resource);
std::string ToGameTerm(Shared::CurrencyType currency);
DepletableResource ToDepletableResource(Shared::CurrencyType currency);

}  // namespace ZVK

#include "foundation/CurrencyExtension.h"

#include "engine/Format.h"
#include "foundation/DeviceCulture.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/StringExtensions.h"
#include "records/Rewards.h"

#include <algorithm>
#include <stdexcept>

namespace ZVK {

std::string ToCurrency(int value) {
    if (value >= 1'000'000) return Shorten(static_cast<float>(value / 1000) / 1000) + "M";
    if (value >= 1000) return Shorten(static_cast<float>(value) / 1000) + "K";
    return std::to_string(value);
}

std::string ToCurrency(float value) {
    constexpr float most = 2147483520;  // the last one below the end of int
    return ToCurrency(static_cast<int>(std::clamp(value, -most, most)));
}

std::string Shorten(float value) {
    std::string text = InDeviceCulture(Format("{:.3f}", value));
    return text.substr(0, text.size() - (value >= 100 ? 4 : value >= 10 ? 2 : 1));
}

std::string ToRoman(int value) {
    if (value < 0) return value == -1 ? "S" : "SS";
    if (value >= 4000) throw std::out_of_range("Value must be between 1 and 3999");
    static constexpr std::pair<int, std::string_view> numerals[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"},
        {100, "C"}, {90, "XC"}, {50, "L"}, {40, "XL"}, {10, "X"}, {9, "IX"}, {5, "V"}, {4, "IV"}, {1, "I"}};
    std::string text;
    for (auto [worth, letters] : numerals)
        for (; value >= worth; value -= worth) text += letters;
    return text;
}

std::string ToOrder(int value) {
    std::string_view ending = value == 1 ? "st" : value == 2 ? "nd" : value == 3 ? "rd" : "th";
    return Format("{0}{1}", value, ending);
}

std::string ToGameTerm(DepletableResource resource) {
    return Localize("SYSTEM_DEPLETABLE_RESOURCE", ToUpper(NameOf(resource)));
}
std::string ToGameTerm(Shared::CurrencyType currency) {
    return Localize("SYSTEM_CURRENCY_TYPE", ToUpper(NameOf(currency)));
}

DepletableResource ToDepletableResource(Shared::CurrencyType currency) {
    switch (currency) {
        case Shared::CurrencyType::Gold: return DepletableResource::Gold;
        case Shared::CurrencyType::Soul: return DepletableResource::Soul;
        case Shared::CurrencyType::Premium: return DepletableResource::Diamond;
        case Shared::CurrencyType::XP: return DepletableResource::ZiviEXP;
        case Shared::CurrencyType::Seal: return DepletableResource::Seal;
        default: return DepletableResource::None;
    }
}

}  // namespace ZVK

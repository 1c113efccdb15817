#include "simulation/Id.h"

#include <array>
#include <atomic>
#include <mutex>
#include <stdexcept>
#include <string>
#include <unordered_map>

namespace ZVK::Battle {

namespace {

constexpr int Numbered = 1000;  // "000" to "999"
constexpr std::array<char, Numbered * 3> Digits = [] {
    std::array<char, Numbered * 3> digits{};
    for (int i = 0; i < Numbered; ++i) {
        digits[i * 3] = static_cast<char>('0' + i / 100);
        digits[i * 3 + 1] = static_cast<char>('0' + i / 10 % 10);
        digits[i * 3 + 2] = static_cast<char>('0' + i % 10);
    }
    return digits;
}();

// A text never moves once it has its number, so reading one needs no lock.
struct OtherTexts {
    std::mutex Lock;
    std::unordered_map<std::string, uint16_t> Numbers;
    std::array<const std::string*, UINT16_MAX + 1> Texts{};
    std::atomic<int> Count = Numbered + 1;
};
OtherTexts& Others() {
    static OtherTexts others;
    return others;
}

bool IsNumbered(std::string_view text) {
    return text.size() == 3 && text.find_first_not_of("0123456789") == std::string_view::npos;
}

}  // namespace

Id::Id(std::string_view text) {
    if (text.empty()) return;
    if (IsNumbered(text)) {
        _number = static_cast<uint16_t>((text[0] - '0') * 100 + (text[1] - '0') * 10 + (text[2] - '0') + 1);
        return;
    }
    OtherTexts& others = Others();
    std::lock_guard lock(others.Lock);
    auto entry = others.Numbers.find(std::string(text));
    if (entry == others.Numbers.end()) {
        if (others.Count > UINT16_MAX) throw std::length_error("more ids of skills and buffs than there are numbers");
        entry = others.Numbers.emplace(text, others.Count).first;
        others.Texts[entry->second] = &entry->first;
        ++others.Count;
    }
    _number = entry->second;
}

std::string_view Id::Text() const {
    if (_number == 0) return {};
    if (_number <= Numbered) return {Digits.data() + (_number - 1) * 3, 3};
    return *Others().Texts[_number];
}

int Id::Count() { return Others().Count; }

}  // namespace ZVK::Battle

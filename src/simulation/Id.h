#pragma once

#include <cassert>
#include <cstddef>
#include <cstdint>
#include <string_view>

namespace ZVK::Battle {

// The id of a skill, a buff or a buff info, as a small number. Texts get their numbers when the catalogues load, for as
// long as the program runs; "000" to "999" have theirs from the start, so the rules can name buffs: `"017"_id`.
class Id {
public:
    constexpr Id() = default;  // the empty text
    explicit Id(std::string_view text);

    std::string_view Text() const;
    operator std::string_view() const { return Text(); }
    constexpr explicit operator bool() const { return _number != 0; }
    constexpr bool operator==(const Id&) const = default;
    friend bool operator==(Id id, std::string_view text) { return id.Text() == text; }

    // For tables with a place for each id.
    constexpr int Number() const { return _number; }
    static int Count();

private:
    friend consteval Id operator""_id(const char* digits, size_t length);
    uint16_t _number = 0;
};

consteval Id operator""_id(const char* digits, size_t length) {
    Id id;
    if (length != 3) throw "an id of three digits";
    id._number = static_cast<uint16_t>((digits[0] - '0') * 100 + (digits[1] - '0') * 10 + (digits[2] - '0') + 1);
    return id;
}

}  // namespace ZVK::Battle

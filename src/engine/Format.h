#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

namespace Engine {

// One value for `Format`: a number, a bool, a character or a text.
class FormatValue {
public:
    FormatValue(bool value) : _value(std::string_view(value ? "true" : "false")) {}
    FormatValue(const char& value) : _value(std::string_view(&value, 1)) {}
    template <std::signed_integral T>
    FormatValue(T value) : _value(int64_t{value}) {}
    template <std::unsigned_integral T>
    FormatValue(T value) : _value(uint64_t{value}) {}
    template <std::floating_point T>
    FormatValue(T value) : _value(value) {}
    template <std::convertible_to<std::string_view> T>
    FormatValue(const T& value) : _value(std::string_view(value)) {}

private:
    friend std::string FormatValues(std::string_view, std::initializer_list<FormatValue>);
    std::variant<int64_t, uint64_t, float, double, std::string_view> _value;
};

std::string FormatValues(std::string_view pattern, std::initializer_list<FormatValue> values);

// Fills "{}" and "{0}", also with a format as in "{0:02}" or "{:.1f}". A pattern that doesn't fit comes back as it is.
template <class... T>
std::string Format(std::string_view pattern, const T&... values) {
    return FormatValues(pattern, {FormatValue(values)...});
}

}  // namespace Engine

#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace Engine {

// One value for `Format`: a number, a bool or a text.
class FormatValue {
public:
    FormatValue(bool value) : _kind(Kind::Text), _text(value ? "true" : "false") {}
    template <std::integral T>
    FormatValue(T value) : _kind(Kind::Whole), _whole(static_cast<int64_t>(value)) {}
    template <std::floating_point T>
    FormatValue(T value) : _kind(Kind::Real), _real(value) {}
    template <std::convertible_to<std::string_view> T>
    FormatValue(const T& value) : _kind(Kind::Text), _text(value) {}

private:
    friend std::string FormatValues(std::string_view, std::initializer_list<FormatValue>);
    enum class Kind { Whole, Real, Text } _kind;
    int64_t _whole = 0;
    double _real = 0;
    std::string_view _text;
};

std::string FormatValues(std::string_view pattern, std::initializer_list<FormatValue> values);

// Fills "{}" and "{0}", also with a format as in "{0:02}" or "{:.1f}". A pattern that doesn't fit comes back as it is.
template <class... T>
std::string Format(std::string_view pattern, const T&... values) {
    return FormatValues(pattern, {FormatValue(values)...});
}

}  // namespace Engine

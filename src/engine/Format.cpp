#include "engine/Format.h"

#include <fmt/args.h>
#include <fmt/format.h>

namespace Engine {

std::string FormatValues(std::string_view pattern, std::initializer_list<FormatValue> values) {
    fmt::dynamic_format_arg_store<fmt::format_context> store;
    for (const FormatValue& value : values) std::visit([&store](auto plain) { store.push_back(plain); }, value._value);
    try {
        return fmt::vformat(fmt::string_view(pattern.data(), pattern.size()), store);
    } catch (const fmt::format_error&) {
        return std::string(pattern);
    }
}

}  // namespace Engine

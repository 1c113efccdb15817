#include "engine/Format.h"

#include <fmt/args.h>
#include <fmt/format.h>

namespace Engine {

std::string FormatValues(std::string_view pattern, std::initializer_list<FormatValue> values) {
    fmt::dynamic_format_arg_store<fmt::format_context> store;
    for (const FormatValue& value : values) {
        switch (value._kind) {
            case FormatValue::Kind::Whole: store.push_back(value._whole); break;
            case FormatValue::Kind::Real: store.push_back(value._real); break;
            case FormatValue::Kind::Text: store.push_back(value._text); break;
        }
    }
    try {
        return fmt::vformat(fmt::string_view(pattern.data(), pattern.size()), store);
    } catch (const fmt::format_error&) {
        return std::string(pattern);
    }
}

}  // namespace Engine

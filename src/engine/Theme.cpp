#include "engine/Theme.h"

#include "engine/Log.h"

namespace Engine {

Color Theme::GetColor(std::string_view name) const {
    return Color::FromHex(name.starts_with('#') ? std::string(name) : GetHex(name));
}

std::string Theme::GetHex(std::string_view name) const {
    if (const std::string* hex = Colors.Find(name)) return *hex;
    Log::Warning("The theme has no colour {}", name);
    return "#FFFFFF";
}

TextStyle Theme::GetStyle(std::string_view name) const {
    const Style* style = Styles.Find(name);
    if (!style) {
        Log::Warning("The theme has no text style {}", name);
        return {};
    }
    TextStyle text{
        style->Font, style->Size, style->LineHeight, GetColor(style->Fill), {0, 0, 0, 0}, style->OutlineWidth};
    if (!style->Outline.empty()) text.Outline = GetColor(style->Outline);
    return text;
}

}  // namespace Engine

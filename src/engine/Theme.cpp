#include "engine/Theme.h"

#include "engine/Log.h"

#include <charconv>

namespace Engine {

Color Theme::GetColor(std::string_view name) const {
    if (name.starts_with('#')) return Color::FromHex(name);
    size_t blank = name.ends_with('%') ? name.rfind(' ') : name.npos;
    Color color = Color::FromHex(GetHex(name.substr(0, blank)));
    float percent = 100;
    if (blank != name.npos) std::from_chars(&name[blank + 1], &name.back(), percent);
    return color.WithAlpha(color.A * percent / 100);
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

#pragma once

#include "engine/Canvas.h"
#include "engine/Container.h"

#include <string>
#include <string_view>

namespace Engine {

// How the game looks, from assets/theme.json. Screens name its styles and colours, and never spell them out.
class Theme : public Service {
public:
    struct Style {
        std::string Font;
        float Size = 24, LineHeight = 0;
        std::string Fill, Outline;  // colours by name
        float OutlineWidth = 0;
        RECORD(Style, Font, Size, LineHeight, Fill, Outline, OutlineWidth)
    };
    Dictionary<std::string, std::string> Colors;  // "#RRGGBB" by name
    Dictionary<std::string, Style> Styles;
    RECORD(Theme, Colors, Styles)

    // By name, also with an opacity: "Fire", "Fire 40%". Or as "#RRGGBB". An unknown name is white, with a warning.
    Color GetColor(std::string_view name) const;
    std::string GetHex(std::string_view name) const;
    TextStyle GetStyle(std::string_view name) const;
};

}  // namespace Engine

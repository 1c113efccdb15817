#pragma once

#include "engine/Canvas.h"
#include "engine/Fonts.h"

#include <vector>

namespace Engine {

// Sets rich text into lines and draws them. Lines break in design pixels, so at the same words on every screen.
class TextSetter {
public:
    struct Result {
        TextBlock Block;
        int Width = 0, Height = 0;
        std::vector<uint32_t> Pixels;  // rgba, when drawing was asked for
    };

    Result Set(std::string_view text, const TextStyle& style, float width, TextAlign align, bool tags, float scale,
        bool draws);

private:
    Fonts _fonts;
};

}  // namespace Engine

#pragma once

#include "engine/Canvas.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <tuple>
#include <vector>

struct _TTF_Font;

namespace Engine {

// Sets rich text into lines and draws them, with SDL's fonts.
class TextSetter {
public:
    struct Result {
        TextBlock Block;
        int Width = 0, Height = 0;
        std::vector<uint32_t> Pixels;  // rgba, when drawing was asked for
    };

    TextSetter();
    ~TextSetter();

    Result Set(std::string_view text, const TextStyle& style, float width, TextAlign align, bool tags, float scale,
               bool draws);

private:
    using Font = std::shared_ptr<_TTF_Font>;
    Font Open(const std::string& face, int pixels, int outline);

    std::map<std::string, std::string> _files;                 // font files by face, such as "Cabin-Bold"
    std::map<std::tuple<std::string, int, int>, Font> _fonts;  // by face, size and outline
    bool _isMissingTold = false;
};

}  // namespace Engine

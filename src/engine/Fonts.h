#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

struct SDL_Surface;

namespace Engine {

// A font file, such as "Cabin-Bold". It measures with one large size, so that a text has the same proportions in every
// size and on every screen, and draws with exactly the size asked for.
class FontFace {
public:
    // All for text one pixel in size.
    float Height() const { return _height; }
    float Ascent() const { return _ascent; }
    float LineHeight() const { return _lineHeight; }
    float WidthOf(std::string_view text) const;
    // How many bytes of the text fit into the width, in whole characters.
    size_t CountFitting(std::string_view text, float width) const;
    bool HasAll(std::string_view text) const;  // of its letters

    // The text in white, `outline` pixels wider on every side if there is one. Null when there is nothing to be seen.
    // `ascent` is how far the base line lies below the picture's upper edge.
    std::shared_ptr<SDL_Surface> Draw(std::string_view text, float pixels, int outline, int* ascent);

private:
    friend class Fonts;
    using Font = std::shared_ptr<void>;  // SDL's: its releases name the struct differently

    explicit FontFace(std::string file);
    Font Open(int size, int outline) const;

    std::string _file;
    Font _large;
    std::map<std::pair<int, int>, Font> _sizes;  // by size in 72nds of a pixel, and outline
    float _height = 0, _ascent = 0, _lineHeight = 0;
};

// The fonts of the system, and those that lie in "fonts" beside the program.
class Fonts {
public:
    Fonts();
    ~Fonts();
    Fonts(const Fonts&) = delete;

    // By the name of its file; another one when it is missing, null when there is none at all.
    FontFace* Find(const std::string& name);
    // Leaves `face` as it is, or changes it for one that has the letters that it lacks. Tells for how many bytes of the
    // text that one is: for fewer than all where no font has all letters.
    size_t FindFor(std::string_view text, FontFace*& face);

private:
    FontFace* Open(const std::string& name);

    std::map<std::string, std::string> _files;               // by name
    std::map<std::string, std::unique_ptr<FontFace>> _open;  // null for what can't be read
};

}  // namespace Engine

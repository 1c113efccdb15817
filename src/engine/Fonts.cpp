#include "engine/Fonts.h"

#include "engine/Log.h"
#include "engine/Utf8.h"

#include <SDL.h>
#include <SDL_ttf.h>
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <span>
#include <sstream>

namespace Engine {

namespace {

constexpr float large = 128;  // pixels of the size that measures
constexpr size_t mostSizes = 64;
// Stand in for fonts that are missing, and have the letters of many languages.
constexpr const char* others[] = {"DejaVuSans", "LiberationSans-Regular", "Loma", "DroidSansFallbackFull",
    "DroidSansFallback", "unifont", "unifont_upper"};
constexpr size_t coarse = 2;  // the last ones: for letters that nobody else has

uint32_t CodeOf(std::string_view character) {
    uint32_t code = static_cast<unsigned char>(character[0]);
    if (character.size() > 1) code &= 0x7fu >> character.size();
    for (char byte : character.substr(1)) code = code << 6 | (static_cast<unsigned char>(byte) & 0x3fu);
    return code;
}

TTF_Font* Sdl(const std::shared_ptr<void>& font) { return static_cast<TTF_Font*>(font.get()); }

}  // namespace

// ---- A face

FontFace::FontFace(std::string file) : _file(std::move(file)), _large(Open(static_cast<int>(large * 72), 0)) {
    if (!_large) return;
    _height = static_cast<float>(TTF_FontHeight(Sdl(_large))) / large;
    _ascent = static_cast<float>(TTF_FontAscent(Sdl(_large))) / large;
    _lineHeight = static_cast<float>(TTF_FontLineSkip(Sdl(_large))) / large;
}

FontFace::Font FontFace::Open(int size, int outline) const {
    SDL_RWops* file = SDL_RWFromConstMem(_file.data(), static_cast<int>(_file.size()));
    // One point at as many dots an inch as give the size, since SDL knows no half points.
    auto dots = static_cast<unsigned>(std::max(size, 72));
    TTF_Font* font = TTF_OpenFontDPIRW(file, 1, 1, dots, dots);
    if (!font) return nullptr;
    // Letters stand on whole pixels, and as far from each other as they were designed.
    TTF_SetFontHinting(font, TTF_HINTING_LIGHT);
    TTF_SetFontOutline(font, outline);
    return {font, TTF_CloseFont};
}

float FontFace::WidthOf(std::string_view text) const {
    int width = 0;
    TTF_SizeUTF8(Sdl(_large), std::string(text).c_str(), &width, nullptr);
    return static_cast<float>(width) / large;
}

size_t FontFace::CountFitting(std::string_view text, float width) const {
    int extent = 0, characters = 0;
    TTF_MeasureUTF8(Sdl(_large), std::string(text).c_str(), static_cast<int>(width * large), &extent, &characters);
    size_t bytes = 0;
    while (characters-- > 0 && bytes < text.size()) bytes += std::max<size_t>(CharacterLength(text, bytes), 1);
    return bytes;
}

bool FontFace::HasAll(std::string_view text) const {
    for (size_t at = 0, length; at < text.size(); at += length) {
        length = std::max<size_t>(CharacterLength(text, at), 1);
        if (!TTF_GlyphIsProvided32(Sdl(_large), CodeOf(text.substr(at, length)))) return false;
    }
    return true;
}

std::shared_ptr<SDL_Surface> FontFace::Draw(std::string_view text, float pixels, int outline, int* ascent) {
    std::pair size(static_cast<int>(std::lround(pixels * 72)), outline);
    auto known = _sizes.find(size);
    if (known == _sizes.end()) {
        if (_sizes.size() >= mostSizes) _sizes.clear();  // a text that has grown through many of them
        known = _sizes.emplace(size, Open(size.first, outline)).first;
    }
    TTF_Font* font = Sdl(known->second);
    *ascent = TTF_FontAscent(font) - outline;  // SDL counts the outline twice
    return {TTF_RenderUTF8_Blended(font, std::string(text).c_str(), {255, 255, 255, 255}), SDL_FreeSurface};
}

// ---- All of them

Fonts::Fonts() {
    TTF_Init();
    std::unique_ptr<char, decltype(&SDL_free)> program(SDL_GetBasePath(), SDL_free);
    std::error_code error;
    for (const std::string& folder :
        {std::string(program ? program.get() : "") + "fonts", std::string("/usr/share/fonts"),
            std::string("/usr/share/fonts-droid-fallback"), std::string("/usr/local/share/fonts")}) {
        auto walk = std::filesystem::recursive_directory_iterator(
            folder, std::filesystem::directory_options::skip_permission_denied, error);
        for (; !error && walk != std::filesystem::recursive_directory_iterator(); walk.increment(error)) {
            auto ending = walk->path().extension();
            if (ending == ".ttf" || ending == ".otf") _files.try_emplace(walk->path().stem(), walk->path());
        }
        error.clear();
    }
}

Fonts::~Fonts() {
    _open.clear();
    TTF_Quit();
}

FontFace* Fonts::Open(const std::string& name) {
    auto [place, isNew] = _open.try_emplace(name);
    if (!isNew) return place->second.get();
    auto file = _files.find(name);
    if (file != _files.end()) {
        std::ostringstream bytes;
        bytes << std::ifstream(file->second, std::ios::binary).rdbuf();
        std::unique_ptr<FontFace> face(new FontFace(std::move(bytes).str()));
        if (face->_large) place->second = std::move(face);
    }
    if (!place->second) Log::Warning("There is no font {}; another stands in", name);
    return place->second.get();
}

FontFace* Fonts::Find(const std::string& name) {
    if (FontFace* face = Open(name)) return face;
    for (const char* other : others)
        if (FontFace* face = _files.contains(other) ? Open(other) : nullptr) return face;
    for (const auto& [other, file] : _files)
        if (FontFace* face = Open(other)) return face;
    return nullptr;
}

size_t Fonts::FindFor(std::string_view text, FontFace*& face) {
    FontFace* wanted = face;
    auto find = [&](std::string_view part, size_t count) {
        if (wanted->HasAll(part)) return wanted;
        for (const char* other : std::span(others, count))
            if (FontFace* its = _files.contains(other) ? Open(other) : nullptr; its && its->HasAll(part)) return its;
        return static_cast<FontFace*>(nullptr);
    };
    if (FontFace* whole = find(text, std::size(others) - coarse)) {
        face = whole;
        return text.size();
    }
    size_t end = 0;
    for (size_t length; end < text.size(); end += length) {
        length = std::max<size_t>(CharacterLength(text, end), 1);
        FontFace* its = find(text.substr(end, length), std::size(others));
        if (!its) its = wanted;
        if (end == 0) face = its;
        if (its != face) break;
    }
    return end;
}

}  // namespace Engine

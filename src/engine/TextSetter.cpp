#include "engine/TextSetter.h"

#include "engine/Log.h"
#include "engine/Utf8.h"

#include <SDL_ttf.h>
#include <algorithm>
#include <charconv>
#include <filesystem>

namespace Engine {

namespace {

// Text of one look, no longer than a word or the space between two.
struct Piece {
    std::string Text;
    Color Fill;
    float Size;
    bool IsBold = false, IsSpace = false, IsBreak = false;
    std::string Sprite, Link;
    float Width = 0;  // in pixels
};

struct Line {
    std::vector<Piece> Pieces;
    float Width = 0;
};

// Takes the bytes that aren't UTF-8 out, and control characters too.
std::string Clean(std::string_view text) {
    std::string clean;
    for (size_t i = 0, length; i < text.size(); i += std::max<size_t>(length, 1)) {
        length = CharacterLength(text, i);
        bool isControl = text[i] >= 0 && text[i] < 0x20 && text[i] != '\n';
        if (!isControl) clean.append(text, i, length);
    }
    return clean;
}

// Cuts the text at spaces, line breaks and changes of look. Unknown tags stand as text.
class Splitter {
public:
    Splitter(const TextStyle& style, bool tags) : _tags(tags) {
        _looks.push_back({"", style.Fill, style.Size, false, ""});
    }

    std::vector<Piece> Split(std::string_view text) {
        for (size_t i = 0; i < text.size();) {
            size_t end = _tags && text[i] == '<' ? text.find('>', i) : text.npos;
            if (end != text.npos && Follow(text.substr(i + 1, end - i - 1))) {
                i = end + 1;
                continue;
            }
            Add(text[i++]);
        }
        Flush();
        return std::move(_pieces);
    }

private:
    struct Look {
        std::string Tag;
        Color Fill;
        float Size;
        bool IsBold;
        std::string Link;
    };

    bool Follow(std::string_view tag) {
        if (tag.starts_with('/')) {
            std::string_view name = tag.substr(1);
            for (size_t i = _looks.size(); i-- > 1;) {
                if (_looks[i].Tag != name) continue;
                Flush();
                _looks.erase(_looks.begin() + static_cast<std::ptrdiff_t>(i));
                return true;
            }
            return false;
        }
        size_t equals = std::min(tag.find('='), tag.size());
        std::string_view name = tag.substr(0, equals), value = tag.substr(std::min(equals + 1, tag.size()));
        if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
        Look look = _looks.back();
        look.Tag = name;
        if (name == "color" && value.starts_with('#')) {
            look.Fill = Color::FromHex(value);
        } else if (name == "b" && value.empty()) {
            look.IsBold = true;
        } else if (name == "size") {
            float number = 0;
            auto end = std::from_chars(value.data(), value.data() + value.size(), number).ptr;
            bool isShare = end != value.data() + value.size() && *end == '%';
            if (!(number > 0)) return false;
            look.Size = std::clamp(isShare ? _looks.front().Size * number / 100 : number, 4.f, 200.f);
        } else if (name == "link" && !value.empty()) {
            look.Link = value;
        } else if (name == "sprite" && !value.empty()) {
            Flush();
            Start();
            _pieces.back().Sprite = value;
            _isOpen = false;
            return true;
        } else {
            return false;
        }
        Flush();
        _looks.push_back(std::move(look));
        return true;
    }

    void Add(char c) {
        bool isSpace = c == ' ', isBreak = c == '\n';
        if (isBreak || !_isOpen || _pieces.back().IsSpace != isSpace) {
            Flush();
            Start();
            _pieces.back().IsSpace = isSpace;
            _pieces.back().IsBreak = isBreak;
        }
        if (isBreak)
            _isOpen = false;
        else
            _pieces.back().Text += c;
    }
    void Start() {
        const Look& look = _looks.back();
        _pieces.push_back({"", look.Fill, look.Size, look.IsBold, false, false, "", look.Link, 0});
        _isOpen = true;
    }
    void Flush() { _isOpen = false; }

    bool _tags, _isOpen = false;
    std::vector<Look> _looks;
    std::vector<Piece> _pieces;
};

// Lays one colour over the picture, as strong as the mask is.
void LayOver(TextSetter::Result& picture, const SDL_Surface& mask, int x, int y, Color color) {
    for (int row = std::max(0, -y); row < mask.h && y + row < picture.Height; ++row) {
        auto from = reinterpret_cast<const uint32_t*>(static_cast<const char*>(mask.pixels) + row * mask.pitch);
        uint32_t* to = &picture.Pixels[static_cast<size_t>(y + row) * static_cast<size_t>(picture.Width)];
        for (int column = std::max(0, -x); column < mask.w && x + column < picture.Width; ++column) {
            float over = static_cast<float>(from[column] >> 24) / 255.f * color.A;
            if (over <= 0) continue;
            uint32_t& pixel = to[x + column];
            float under = static_cast<float>(pixel >> 24) / 255.f * (1 - over), all = over + under;
            auto mix = [&](int shift, float part) {
                float below = static_cast<float>(pixel >> shift & 0xff);
                return static_cast<uint32_t>((part * 255.f * over + below * under) / all + 0.5f) << shift;
            };
            pixel =
                mix(0, color.R) | mix(8, color.G) | mix(16, color.B) | static_cast<uint32_t>(all * 255.f + 0.5f) << 24;
        }
    }
}

}  // namespace

TextSetter::TextSetter() {
    TTF_Init();
    std::error_code error;
    for (const char* folder : {"fonts", "/usr/share/fonts", "/usr/local/share/fonts"}) {
        auto walk = std::filesystem::recursive_directory_iterator(folder, error);
        for (; !error && walk != std::filesystem::recursive_directory_iterator(); walk.increment(error)) {
            auto ending = walk->path().extension();
            if (ending == ".ttf" || ending == ".otf") _files.try_emplace(walk->path().stem(), walk->path());
        }
        error.clear();
    }
}

TextSetter::~TextSetter() {
    _fonts.clear();
    TTF_Quit();
}

TextSetter::Font TextSetter::Open(const std::string& face, int pixels, int outline) {
    Font& font = _fonts[{face, pixels, outline}];
    if (font) return font;
    auto file = _files.find(face);
    if (file == _files.end()) {
        if (!_isMissingTold) Log::Warning("There is no font {}; another stands in", face);
        _isMissingTold = true;
        for (const char* other : {"DejaVuSans-Bold", "DejaVuSans", "LiberationSans-Regular"})
            if (file == _files.end()) file = _files.find(other);
        if (file == _files.end()) file = _files.begin();
        if (file == _files.end()) return nullptr;
    }
    font = Font(TTF_OpenFont(file->second.c_str(), pixels), [](TTF_Font* open) {
        if (open) TTF_CloseFont(open);
    });
    if (font && outline) TTF_SetFontOutline(font.get(), outline);
    return font;
}

TextSetter::Result TextSetter::Set(std::string_view text, const TextStyle& style, float width, TextAlign align,
                                   bool tags, float scale, bool draws) {
    std::vector<Piece> pieces = Splitter(style, tags).Split(Clean(text));
    auto fontOf = [&](const Piece& piece, int outline) {
        std::string face = style.Font;
        if (piece.IsBold) face = face.substr(0, face.find('-')) + "-Bold";
        return Open(face, std::max(1, static_cast<int>(std::lround(piece.Size * scale))), outline);
    };
    auto measure = [&](Piece& piece) {
        int wide = 0;
        Font font = fontOf(piece, 0);
        if (!piece.Sprite.empty())
            piece.Width = piece.Size * scale * 1.15f;
        else if (font && !piece.Text.empty() && TTF_SizeUTF8(font.get(), piece.Text.c_str(), &wide, nullptr) == 0)
            piece.Width = static_cast<float>(wide);
    };

    // Lines break between words; a word longer than a line is cut.
    std::vector<Line> lines(1);
    float most = width > 0 ? width * scale : 1e9f;
    for (size_t i = 0; i < pieces.size();) {
        if (pieces[i].IsBreak) {
            lines.emplace_back();
            ++i;
            continue;
        }
        size_t end = i;
        float wordWidth = 0;
        do {
            measure(pieces[end]);
            wordWidth += pieces[end].Width;
        } while (!pieces[end++].IsSpace && end < pieces.size() && !pieces[end].IsSpace && !pieces[end].IsBreak);
        if (lines.back().Width + wordWidth > most && !lines.back().Pieces.empty()) {
            if (pieces[i].IsSpace) {  // the space at a line's end goes
                lines.emplace_back();
                i = end;
                continue;
            }
            lines.emplace_back();
        }
        for (; i < end; ++i) {
            Piece& piece = pieces[i];
            while (lines.back().Width + piece.Width > most && piece.Text.size() > 1 && !piece.IsSpace) {
                Font font = fontOf(piece, 0);
                int extent = 0, count = 0;
                if (!font || TTF_MeasureUTF8(font.get(), piece.Text.c_str(),
                                             static_cast<int>(most - lines.back().Width), &extent, &count) != 0)
                    break;
                size_t bytes = 0;
                for (int letter = 0; letter < std::max(count, 1) && bytes < piece.Text.size(); ++letter) do
                        ++bytes;
                    while (bytes < piece.Text.size() && (piece.Text[bytes] & 0xc0) == 0x80);
                if (bytes >= piece.Text.size()) break;
                Piece head = piece;
                head.Text = piece.Text.substr(0, bytes);
                measure(head);
                lines.back().Width += head.Width;
                lines.back().Pieces.push_back(std::move(head));
                lines.emplace_back();
                piece.Text.erase(0, bytes);
                measure(piece);
            }
            lines.back().Width += piece.Width;
            lines.back().Pieces.push_back(std::move(piece));
        }
    }
    for (Line& line : lines) {
        while (!line.Pieces.empty() && line.Pieces.back().IsSpace) {
            line.Width -= line.Pieces.back().Width;
            line.Pieces.pop_back();
        }
    }

    Result result;
    float widest = 0, lineHeight = style.LineHeight * scale;
    for (const Line& line : lines) widest = std::max(widest, line.Width);
    Font base = fontOf({"", {}, style.Size}, 0);
    if (lineHeight <= 0 && base) lineHeight = static_cast<float>(TTF_FontLineSkip(base.get()));
    result.Block.Size = Vector2{widest, lineHeight * static_cast<float>(lines.size())} * (1 / scale);
    result.Block.Lines = static_cast<int>(lines.size());
    if (!draws || !base || widest <= 0) return result;

    int outline = style.OutlineWidth > 0 ? std::max(1, static_cast<int>(std::lround(style.OutlineWidth * scale))) : 0;
    int rim = outline + 2;
    result.Width = std::min(8192, static_cast<int>(std::ceil(widest)) + 2 * rim);
    result.Height =
        std::min(8192, static_cast<int>(std::ceil(lineHeight * static_cast<float>(lines.size()))) + 2 * rim);
    result.Pixels.resize(static_cast<size_t>(result.Width) * static_cast<size_t>(result.Height));
    result.Block.Offset = Vector2{-1.f, -1.f} * (static_cast<float>(rim) / scale);

    for (bool isOutline : {true, false}) {  // all outlines lie under all letters
        if (isOutline && !outline) continue;
        for (size_t row = 0; row < lines.size(); ++row) {
            const Line& line = lines[row];
            float x = align == TextAlign::Left ? 0 : (widest - line.Width) * (align == TextAlign::Center ? 0.5f : 1.f);
            float top = lineHeight * static_cast<float>(row);
            for (const Piece& piece : line.Pieces) {
                Rect area{x / scale, top / scale, piece.Width / scale, lineHeight / scale};
                x += piece.Width;
                if (!isOutline && !piece.Link.empty()) result.Block.Links.push_back({piece.Link, area});
                if (!piece.Sprite.empty()) {
                    float side = piece.Size * 1.15f;
                    if (!isOutline)
                        result.Block.Sprites.push_back(
                            {piece.Sprite, {area.X, area.Center().Y - side / 2, side, side}});
                    continue;
                }
                Font font = piece.IsSpace ? nullptr : fontOf(piece, isOutline ? outline : 0);
                if (!font) continue;
                SDL_Surface* mask = TTF_RenderUTF8_Blended(font.get(), piece.Text.c_str(), {255, 255, 255, 255});
                if (!mask) continue;
                // Letters of all sizes in a line stand on one base line.
                float baseLine = top + (lineHeight - static_cast<float>(TTF_FontHeight(base.get()))) / 2 +
                                 static_cast<float>(TTF_FontAscent(base.get()));
                int ascent = TTF_FontAscent(fontOf(piece, 0).get());
                int shift = isOutline ? outline : 0;
                LayOver(result, *mask, rim - shift + static_cast<int>(std::lround(area.X * scale)),
                        rim - shift + static_cast<int>(std::lround(baseLine)) - ascent,
                        isOutline ? style.Outline : piece.Fill);
                SDL_FreeSurface(mask);
            }
        }
    }
    return result;
}

}  // namespace Engine

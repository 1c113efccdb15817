#include "engine/TextSetter.h"

#include "engine/Utf8.h"

#include <SDL.h>
#include <algorithm>
#include <charconv>
#include <cmath>

namespace Engine {

namespace {

constexpr float spriteSide = 1.15f;                                                  // of the letters' size
constexpr float closeSpriteSide = 1, closeSpriteGap = 0.1f, closeSpriteDrop = 0.1f;  // right behind letters: "5★"
constexpr size_t longestTag = 1000, longestPiece = 200;                              // bytes
constexpr std::string_view unbreakable = "\u00A0";  // a space that many fonts don't have
constexpr int widest = 8192, highest = 16384;       // pixels that a picture may have

// How a part of the text looks, by the tags around it.
struct Look {
    std::string_view Tag;
    Color Fill;
    float Size;
    bool IsBold = false;
    std::string_view Link;

    bool operator==(const Look&) const = default;
};

// A part of the text in one look. Words and the spaces between them come apart; what stands together in a line is put
// together again.
struct Piece {
    enum class Type : uint8_t { Word, Space, Break, Sprite } Is;
    std::string_view Text;  // or the sprite's name
    Look How;
    FontFace* Face = nullptr;
    float X = 0, Width = 0;
    bool IsClose = false;  // a sprite right behind letters

    bool GoesOnIn(const Piece& next) const {
        return Is != Type::Sprite && next.Is != Type::Sprite && Face == next.Face && How == next.How &&
               Text.data() + Text.size() == next.Text.data();
    }
};

struct TextLine {
    std::vector<Piece> Pieces;
    float Width = 0;    // with the spaces at its end
    float Visible = 0;  // without them
    float Size;         // of its largest letters
    float Top = 0, Base = 0;

    void Add(const Piece& piece) {
        Width += piece.Width;
        if (piece.Is != Piece::Type::Space) Visible = Width;
        Size = std::max(Size, piece.How.Size);
        if (Pieces.empty() || !Pieces.back().GoesOnIn(piece)) return Pieces.push_back(piece);
        Piece& last = Pieces.back();
        last.Text = {last.Text.data(), last.Text.size() + piece.Text.size()};
        last.Width += piece.Width;
    }
};

// Takes out what can't be shown: bytes that aren't UTF-8, and control characters.
std::string Clean(std::string_view text) {
    std::string clean;
    clean.reserve(text.size());
    for (size_t i = 0, length; i < text.size(); i += std::max<size_t>(length, 1)) {
        length = CharacterLength(text, i);
        bool isControl = text[i] >= 0 && text[i] < 0x20 && text[i] != '\n';
        if (text[i] == '\t')
            clean += ' ';
        else if (!isControl)
            clean.append(text, i, length);
    }
    return clean;
}

// Cuts a text at spaces, line breaks and changes of look. Unknown tags stand as text.
class Splitter {
public:
    Splitter(std::string_view text, const TextStyle& style, bool tags) {
        _looks.push_back({.Fill = style.Fill, .Size = style.Size});
        while (!text.empty()) {
            size_t length = tags && text[0] == '<' ? text.substr(0, longestTag).find('>') : text.npos;
            if (length != text.npos && Follow(text.substr(1, length - 1))) {
                text.remove_prefix(length + 1);
                continue;
            }
            if (text.starts_with(unbreakable)) {
                Add(Piece::Type::Word, " ");
                text.remove_prefix(unbreakable.size());
                continue;
            }
            Piece::Type type = text[0] == '\n'  ? Piece::Type::Break
                               : text[0] == ' ' ? Piece::Type::Space
                                                : Piece::Type::Word;
            length = 1;
            if (type == Piece::Type::Space) length = text.find_first_not_of(' ');
            if (type == Piece::Type::Word) length = std::min(text.find_first_of(" \n<", 1), text.find(unbreakable, 1));
            length = std::min({length, text.size(), longestPiece});
            while (length < text.size() && (text[length] & 0xc0) == 0x80) ++length;
            Add(type, text.substr(0, length));
            text.remove_prefix(length);
        }
    }
    std::vector<Piece> Pieces;

private:
    void Add(Piece::Type type, std::string_view text) { Pieces.push_back({type, text, _looks.back()}); }

    // Whether it is a tag that we know.
    bool Follow(std::string_view tag) {
        if (tag.starts_with('/')) {
            for (size_t i = _looks.size(); i-- > 1;) {
                if (_looks[i].Tag != tag.substr(1)) continue;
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
        } else if ((name == "sprite" || name == "sprite name") && !value.empty()) {
            Add(Piece::Type::Sprite, value);
            return true;
        } else {
            return false;
        }
        _looks.push_back(look);
        return true;
    }

    std::vector<Look> _looks;  // the innermost last
};

// Breaks between words; a word longer than a line is cut. Spaces hang over the line's end.
std::vector<TextLine> Break(const std::vector<Piece>& pieces, float size, float width) {
    std::vector<TextLine> lines{{.Size = size}};
    for (size_t i = 0; i < pieces.size();) {
        using enum Piece::Type;
        if (pieces[i].Is == Break || pieces[i].Is == Space) {
            if (pieces[i].Is == Break)
                lines.push_back({.Size = size});
            else
                lines.back().Add(pieces[i]);
            ++i;
            continue;
        }
        size_t end = i;  // a word changes its look at times
        float word = 0;
        for (; end < pieces.size() && pieces[end].Is != Break && pieces[end].Is != Space; ++end)
            word += pieces[end].Width;
        if (lines.back().Width + word > width && !lines.back().Pieces.empty()) lines.push_back({.Size = size});
        for (; i < end; ++i) {
            Piece rest = pieces[i];
            while (lines.back().Width + rest.Width > width) {
                float room = (width - lines.back().Width) / rest.How.Size;
                size_t fitting = rest.Is == Word ? rest.Face->CountFitting(rest.Text, room) : 0;
                if (fitting == 0 && !lines.back().Pieces.empty()) {
                    lines.push_back({.Size = size});
                    continue;
                }
                fitting = std::max(fitting, CharacterLength(rest.Text, 0));
                if (rest.Is == Sprite || fitting >= rest.Text.size()) break;
                Piece head = rest;
                head.Text = rest.Text.substr(0, fitting);
                head.Width = rest.Face->WidthOf(head.Text) * rest.How.Size;
                lines.back().Add(head);
                lines.push_back({.Size = size});
                rest.Text.remove_prefix(fitting);
                rest.Width = std::max(0.f, rest.Width - head.Width);
            }
            lines.back().Add(rest);
        }
    }
    return lines;
}

// Lays one colour over the picture, as strong as the mask is.
void LayOver(TextSetter::Result& picture, const SDL_Surface& mask, int x, int y, Color color) {
    auto byte = [](float part) { return static_cast<uint32_t>(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
    uint32_t ink[] = {byte(color.R), byte(color.G), byte(color.B)}, strength = byte(color.A);
    uint32_t solid = ink[0] | ink[1] << 8 | ink[2] << 16;
    int from = std::max(0, -x), to = std::min(mask.w, picture.Width - x);
    for (int row = std::max(0, -y); row < mask.h && y + row < picture.Height; ++row) {
        auto masks = reinterpret_cast<const uint32_t*>(static_cast<const char*>(mask.pixels) + row * mask.pitch);
        uint32_t* pixels = picture.Pixels.data() + static_cast<ptrdiff_t>(y + row) * picture.Width + x;
        for (int column = from; column < to; ++column) {
            uint32_t over = (masks[column] >> 24) * strength / 255;
            if (over == 0) continue;
            uint32_t& pixel = pixels[column];
            uint32_t under = (pixel >> 24) * (255 - over) / 255, all = over + under;
            if (under == 0) {
                pixel = solid | over << 24;
                continue;
            }
            uint32_t mixed = all << 24;
            for (int part = 0; part < 3; ++part)
                mixed |= (ink[part] * over + (pixel >> 8 * part & 255) * under + all / 2) / all << 8 * part;
            pixel = mixed;
        }
    }
}

void Draw(
    TextSetter::Result& result, const std::vector<TextLine>& lines, const TextStyle& style, float share, float scale) {
    auto round = [](float pixels) { return static_cast<int>(std::lround(pixels)); };
    int outline = style.OutlineWidth > 0 ? std::max(1, round(style.OutlineWidth * scale)) : 0;
    int rim = outline + 2;  // letters reach a little beyond their width
    result.Width = std::min(widest, static_cast<int>(std::ceil(result.Block.Size.X * scale)) + 2 * rim);
    result.Height = std::min(highest, static_cast<int>(std::ceil(result.Block.Size.Y * scale)) + 2 * rim);
    result.Pixels.resize(static_cast<size_t>(result.Width) * static_cast<size_t>(result.Height));
    result.Block.Offset = Vector2{-1, -1} * (static_cast<float>(rim) / scale);

    auto drawAll = [&](int border) {
        for (const TextLine& line : lines) {
            for (const Piece& piece : line.Pieces) {
                int ascent = 0;
                auto mask =
                    piece.Face ? piece.Face->Draw(piece.Text, piece.How.Size * scale, border, &ascent) : nullptr;
                if (!mask) continue;
                // Letters on whole pixels come out a little wider or narrower than measured.
                float error = piece.Width * scale - static_cast<float>(mask->w - 2 * border);
                LayOver(result, *mask, rim - border + round(piece.X * scale + error * share),
                    rim - ascent + round(line.Base * scale), border ? style.Outline : piece.How.Fill);
            }
        }
    };
    if (outline) drawAll(outline);  // all outlines lie under all letters
    drawAll(0);
}

}  // namespace

TextSetter::Result TextSetter::Set(
    std::string_view text, const TextStyle& style, float width, TextAlign align, bool tags, float scale, bool draws) {
    Result result;
    FontFace* regular = _fonts.Find(style.Font);
    if (!regular) return result;

    std::string clean = Clean(text);
    std::vector<Piece> pieces;
    Splitter splitter(clean, style, tags);
    for (Piece& piece : splitter.Pieces) {
        if (piece.Is == Piece::Type::Sprite) {
            piece.IsClose = !pieces.empty() && pieces.back().Is == Piece::Type::Word;
            piece.Width = piece.How.Size * (piece.IsClose ? closeSpriteGap + closeSpriteSide : spriteSide);
        }
        if (piece.Is != Piece::Type::Word && piece.Is != Piece::Type::Space) {
            pieces.push_back(piece);
            continue;
        }
        FontFace* face = piece.How.IsBold ? _fonts.Find(style.Font.substr(0, style.Font.find('-')) + "-Bold") : regular;
        for (std::string_view rest = piece.Text; !rest.empty(); rest.remove_prefix(piece.Text.size())) {
            piece.Face = face;
            piece.Text = rest.substr(0, _fonts.FindFor(rest, piece.Face));
            piece.Width = piece.Face->WidthOf(piece.Text) * piece.How.Size;
            pieces.push_back(piece);
        }
    }
    // A little more than asked for: a widget that is just as wide as its text mustn't break it.
    std::vector<TextLine> lines = Break(pieces, style.Size, width > 0 ? width + 0.1f : 1e9f);

    // A line with larger letters is higher. Letters of all sizes in it stand on one base line.
    float heightOfSize = style.LineHeight > 0 ? style.LineHeight / style.Size : regular->LineHeight();
    float baseOfSize = (heightOfSize - regular->Height()) / 2 + regular->Ascent();
    TextBlock& block = result.Block;
    block.Lines = static_cast<int>(lines.size());
    for (TextLine& line : lines) {
        line.Top = block.Size.Y;
        line.Base = line.Top + line.Size * baseOfSize;
        block.Size = {std::max(block.Size.X, line.Visible), line.Top + line.Size * heightOfSize};
    }
    if (!draws || block.Size.X <= 0) return result;

    float share = PartOf(align);
    for (TextLine& line : lines) {
        float x = (block.Size.X - line.Visible) * share, height = line.Size * heightOfSize;
        block.Rows.push_back({x, line.Top, line.Visible, height});
        for (Piece& piece : line.Pieces) {
            piece.X = x;
            x += piece.Width;
            Rect area{piece.X, line.Top, piece.Width, height};
            if (!piece.How.Link.empty()) block.Links.push_back({std::string(piece.How.Link), area});
            if (piece.Is != Piece::Type::Sprite) continue;
            float gap = piece.IsClose ? piece.How.Size * closeSpriteGap : 0, side = piece.Width - gap,
                  drop = piece.IsClose ? piece.How.Size * closeSpriteDrop : 0;
            block.Sprites.push_back(
                {std::string(piece.Text), {area.X + gap, area.Center().Y - side / 2 + drop, side, side}});
        }
    }
    Draw(result, lines, style, share, scale);
    return result;
}

}  // namespace Engine

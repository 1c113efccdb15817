#pragma once

#include "engine/Geometry.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Pixels that a canvas can draw. Made by a `Graphics`; freed when nobody holds it any more.
class Texture {
public:
    virtual ~Texture() = default;
    int Width = 0, Height = 0;
};

// How a picture's colours are changed when it is loaded, which no renderer could do while it draws.
enum class PictureLook : uint8_t { Plain, White, Gray };
ENUM_NAMES(PictureLook, Plain, White, Gray)

// A picture as widgets and sprites use it: a part of a texture, its size in design pixels and, for panels and buttons,
// the borders that keep their size when it is stretched.
struct Picture {
    std::shared_ptr<Texture> Pixels;
    Rect Source;                // in pixels of the texture
    Vector2 Size;               // in design pixels
    Vector2 Pivot{0.5f, 0.5f};  // the point that stands at a sprite's position, as parts of the size
    struct Border {
        float Left = 0, Top = 0, Right = 0, Bottom = 0;  // in design pixels
        RECORD(Border, Left, Top, Right, Bottom)
    } Slice;
    // How far a shadow, a glow or an ornament reaches beyond `Size`, in design pixels. A widget is as large as the
    // body.
    Border Overhang;

    mutable std::shared_ptr<const Picture> White, Gray;  // its other looks, once somebody has wanted them

    bool IsSliced() const { return Slice.Left + Slice.Top + Slice.Right + Slice.Bottom > 0; }
    // What it covers around a widget of this size.
    Rect Around(Vector2 widget) const {
        Vector2 scale =
            IsSliced() || Size.X <= 0 || Size.Y <= 0 ? Vector2{1, 1} : Vector2{widget.X / Size.X, widget.Y / Size.Y};
        return {-Overhang.Left * scale.X, -Overhang.Top * scale.Y,
            widget.X + (Overhang.Left + Overhang.Right) * scale.X,
            widget.Y + (Overhang.Top + Overhang.Bottom) * scale.Y};
    }
};

enum class Blend : uint8_t { Normal, Add };
ENUM_NAMES(Blend, Normal, Add)

// What a frame is drawn on: the window, a render texture, or a sink that only counts.
// `place` maps design pixels of the drawn thing, from its upper left corner, to pixels of the canvas.
class Canvas {
public:
    virtual ~Canvas() = default;

    virtual Vector2 Size() const = 0;
    virtual void Clear(Color color) = 0;
    // Stretches the picture to `size`, its borders kept where it has some.
    virtual void Draw(const Picture& picture, const Affine& place, Vector2 size, Color tint, Blend blend) = 0;
    virtual void Fill(const Affine& place, Vector2 size, Color color, Blend blend) = 0;
    // Draws only what lies in a fan of triangles, which share the first corner. Corners are parts of the size. Borders
    // are stretched with the rest; a picture without pixels is plain colour.
    virtual void DrawFan(const Picture& picture, const Affine& place, Vector2 size, std::span<const Vector2> corners,
        Color tint, Blend blend) = 0;
    // Nothing is drawn outside of `area` (in pixels of the canvas) until the matching `PopClip`. Clips nest.
    virtual void PushClip(const Rect& area) = 0;
    virtual void PopClip() = 0;
};

// How a text is set. Sizes in design pixels.
struct TextStyle {
    std::string Font = "Cabin-Regular";  // the name of its file
    float Size = 24;
    float LineHeight = 0;  // 0: the font's own
    Color Fill;
    Color Outline{0, 0, 0, 0};
    float OutlineWidth = 0;
    bool operator==(const TextStyle&) const = default;
};

enum class TextAlign : uint8_t { Left, Center, Right };
ENUM_NAMES(TextAlign, Left, Center, Right)
// The part of a line's free room that lies before it.
constexpr float PartOf(TextAlign align) { return static_cast<float>(align) / 2; }

// A text set into lines and drawn into one picture.
struct TextBlock {
    struct Link {
        std::string Id;
        Rect Area;  // in design pixels of the block
    };
    Picture Drawn;
    Vector2 Offset;  // from the block's upper left corner to the picture's, which holds the outline too
    Vector2 Size;    // what the lines cover, outline left out
    int Lines = 0;
    std::vector<Rect> Rows;  // what each line covers, of a text that is drawn
    std::vector<Link> Links;
    std::vector<Link> Sprites;  // where the pictures of <sprite=…> go; whoever shows the block draws them
};

// The device that makes textures and canvases: SDL's renderer in a window or off-screen.
class Graphics {
public:
    virtual ~Graphics() = default;

    // `rgba` holds width × height pixels of four bytes, opacity not multiplied in.
    virtual std::shared_ptr<Texture> MakeTexture(int width, int height, const void* rgba) = 0;
    // Reads a PNG, JPEG or SVG; an SVG is drawn at `size` pixels, others keep theirs. Null when it can't be read.
    std::shared_ptr<Texture> LoadTexture(
        std::string_view bytes, Vector2 size = {}, PictureLook look = PictureLook::Plain) {
        return ReadPicture(bytes, size, look)();
    }
    // Does the longer half of it, on any thread. What comes back does the rest, on the thread that draws.
    using TextureMaker = std::function<std::shared_ptr<Texture>()>;
    virtual TextureMaker ReadPicture(std::string_view bytes, Vector2 size, PictureLook look) const = 0;
    // A texture that can be drawn into; `CanvasOf` gives its canvas.
    virtual std::shared_ptr<Texture> MakeTarget(int width, int height) = 0;
    virtual std::shared_ptr<Canvas> CanvasOf(const std::shared_ptr<Texture>& target) = 0;

    // Sets `text` no wider than `width` (0: one line per line break). With `tags`, <color=#hex>, <b>, <size=n>,
    // <sprite=name> and <link=id> are followed; a text that players wrote is set without. `scale` is how many pixels a
    // design pixel has.
    virtual TextBlock SetText(
        std::string_view text, const TextStyle& style, float width, TextAlign align, bool tags, float scale) = 0;

    // What the lines would cover.
    virtual Vector2 MeasureText(std::string_view text, const TextStyle& style, float width, bool tags) = 0;

    virtual Canvas& Screen() = 0;
    virtual void Present() = 0;
    // What `Screen` shows, or what was drawn into a texture, as a PNG.
    virtual std::string Capture(const std::shared_ptr<Texture>& target = nullptr) = 0;
};

}  // namespace Engine

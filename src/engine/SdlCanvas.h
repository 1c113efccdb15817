#pragma once

#include "engine/SdlTexture.h"

#include <array>

namespace Engine {

// Draws on a window or a texture. A renderer that uses the graphics card takes pictures as triangles, and places them
// exactly. SDL's own one, which works without a card, skips pixels in triangles; it gets rectangles instead, the
// upright ones on whole pixels.
class SdlCanvas : public Canvas {
public:
    SdlCanvas(Renderer renderer, std::shared_ptr<Texture> target);  // null: the window

    Vector2 Size() const override;
    void Clear(Color color) override;
    void Draw(const Picture& picture, const Affine& place, Vector2 size, Color tint, Blend blend) override;
    void Fill(const Affine& place, Vector2 size, Color color, Blend blend) override;
    void DrawFan(const Picture& picture, const Affine& place, Vector2 size, std::span<const Vector2> corners,
        Color tint, Blend blend) override;
    void PushClip(const Rect& area) override;
    void PopClip() override;

private:
    // Where a picture is cut so that its borders aren't stretched: in the widget, and in parts of the texture. One
    // without borders has only its edges.
    struct Cuts {
        std::array<float, 4> X{}, Y{}, U{}, V{};
        size_t Columns = 1, Rows = 1;
    };
    static Cuts CutsOf(const Picture& picture, Vector2 size);

    void Use();
    void ApplyClip();
    void DrawJoined(const Picture& picture, const Affine& place, Vector2 size, Color tint, Blend blend);
    void DrawParts(const Picture& picture, const Affine& place, Vector2 size, Color tint, int sdlBlend);
    void DrawTriangles(SDL_Texture* texture, const Cuts& cuts, const Affine& place, Color tint);
    void DrawRectangles(SDL_Texture* texture, const Cuts& cuts, const Affine& place, Color tint);

    Renderer _renderer;
    std::shared_ptr<Texture> _target;
    std::vector<Rect> _clips;
    bool _hasCard;
};

}  // namespace Engine

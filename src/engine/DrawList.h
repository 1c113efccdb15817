#pragma once

#include "engine/Canvas.h"

namespace Engine {

// Remembers what is drawn, and paints it when somebody looks. Off-screen, that spares all frames that nobody sees.
class DrawList : public Canvas {
public:
    explicit DrawList(Vector2 size) : _size(size) {}

    // Draws everything on another canvas, and forgets it.
    void PaintOn(Canvas& canvas);

    Vector2 Size() const override { return _size; }
    void Clear(Color color) override;
    void Draw(const Picture& picture, const Affine& place, Vector2 size, Color tint, Blend blend) override;
    void Fill(const Affine& place, Vector2 size, Color color, Blend blend) override;
    void DrawFan(const Picture& picture, const Affine& place, Vector2 size, std::span<const Vector2> corners,
        Color tint, Blend blend) override;
    void PushClip(const Rect& area) override;
    void PopClip() override;

private:
    enum class Act : uint8_t { Clear, Draw, Fill, DrawFan, PushClip, PopClip };
    struct Step {
        Act What;
        Blend Blending = Blend::Normal;
        Picture Shown;
        Affine Place;
        Vector2 Size;
        Color Tint;
        Rect Clip;
        size_t From = 0, To = 0;  // in `_corners`
    };

    Vector2 _size;
    std::vector<Step> _steps;
    std::vector<Vector2> _corners;
    int _openClips = 0;
};

}  // namespace Engine

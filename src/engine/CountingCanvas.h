#pragma once

#include "engine/Canvas.h"

namespace Engine {

// Draws nothing and counts it, to measure what a frame costs before the renderer has it.
class CountingCanvas : public Canvas {
public:
    explicit CountingCanvas(Vector2 size) : _size(size) {}

    int Pictures = 0, Fills = 0, Clips = 0;  // since the last `Clear`

    Vector2 Size() const override { return _size; }
    void Clear(Color) override { Pictures = Fills = Clips = 0; }
    void Draw(const Picture&, const Affine&, Vector2, Color, Blend) override { ++Pictures; }
    void Fill(const Affine&, Vector2, Color, Blend) override { ++Fills; }
    void DrawFan(const Picture&, const Affine&, Vector2, std::span<const Vector2>, Color, Blend) override {
        ++Pictures;
    }
    void PushClip(const Rect&) override { ++Clips; }
    void PopClip() override {}

private:
    Vector2 _size;
};

}  // namespace Engine

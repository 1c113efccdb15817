#include "engine/widgets/FilledImage.h"

#include <algorithm>
#include <array>

namespace Engine {

DEFINE_COMPONENT(FilledImage, FIELDS(Amount, Way), EVENTS())

namespace {

// Where the hand of a clock with a square face meets its edge, `turn` being a part of a full turn.
Vector2 OnEdge(float turn) {
    float angle = turn * 6.28318531f, x = std::sin(angle), y = -std::cos(angle);
    float reach = 0.5f / std::max(std::abs(x), std::abs(y));
    return {0.5f + x * reach, 0.5f + y * reach};
}

}  // namespace

void FilledImage::DrawPicture(DrawPass& pass, const Picture* picture, const Affine& place, Vector2 size) {
    static const Picture plain;
    float amount = std::clamp(Amount, 0.f, 1.f);
    if (amount <= 0) return;
    if (amount >= 1) return Image::DrawPicture(pass, picture, place, size);

    std::array<Vector2, 7> corners;
    size_t count = 0;
    if (Way == FillWay::Clockwise || Way == FillWay::Counterclockwise) {
        float side = Way == FillWay::Clockwise ? 1.f : -1.f;
        corners[count++] = {0.5f, 0.5f};
        corners[count++] = OnEdge(0);
        for (float corner = 0.125f; corner < amount; corner += 0.25f) corners[count++] = OnEdge(corner * side);
        corners[count++] = OnEdge(amount * side);
    } else {
        Rect part{0, 0, 1, 1};
        if (Way == FillWay::Right || Way == FillWay::Left) part.Width = amount;
        if (Way == FillWay::Up || Way == FillWay::Down) part.Height = amount;
        if (Way == FillWay::Left) part.X = 1 - amount;
        if (Way == FillWay::Up) part.Y = 1 - amount;
        for (Vector2 corner : {Vector2{part.X, part.Y}, Vector2{part.Right(), part.Y},
                 Vector2{part.Right(), part.Bottom()}, Vector2{part.X, part.Bottom()}})
            corners[count++] = corner;
    }
    pass.Target.DrawFan(picture ? *picture : plain, place, size, {corners.data(), count}, TintIn(pass), Blending);
}

}  // namespace Engine

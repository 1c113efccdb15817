#include "engine/Geometry.h"

#include <algorithm>
#include <charconv>

namespace Engine {

Color Color::FromHex(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    uint32_t number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, 16);
    if (error != std::errc() || end != text.data() + text.size() || (text.size() != 6 && text.size() != 8)) return {};
    if (text.size() == 6) number = number << 8 | 0xff;
    auto part = [number](int shift) { return static_cast<float>(number >> shift & 0xff) / 255.f; };
    return {part(24), part(16), part(8), part(0)};
}

Rect Affine::Bounds(const Rect& area) const {
    Vector2 a = *this * Vector2{area.X, area.Y}, b = *this * Vector2{area.Right(), area.Y};
    Vector2 c = *this * Vector2{area.X, area.Bottom()}, d = *this * Vector2{area.Right(), area.Bottom()};
    float left = std::min({a.X, b.X, c.X, d.X}), top = std::min({a.Y, b.Y, c.Y, d.Y});
    return {left, top, std::max({a.X, b.X, c.X, d.X}) - left, std::max({a.Y, b.Y, c.Y, d.Y}) - top};
}

Matrix Matrix::From(Vector3 position, Vector3 degrees, Vector3 scale) {
    float x = ToRadians(degrees.X), y = ToRadians(degrees.Y), z = ToRadians(degrees.Z);
    float cx = std::cos(x), sx = std::sin(x), cy = std::cos(y), sy = std::sin(y), cz = std::cos(z), sz = std::sin(z);
    return {Vector3(cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz) * scale.X,
        Vector3(-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz) * scale.Y,
        Vector3(sy * cx, -sx, cy * cx) * scale.Z, position};
}

Matrix Matrix::Inverse() const {
    auto cross = [](Vector3 a, Vector3 b) {
        return Vector3(a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X);
    };
    auto dot = [](Vector3 a, Vector3 b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z; };
    Vector3 r0 = cross(AxisY, AxisZ), r1 = cross(AxisZ, AxisX), r2 = cross(AxisX, AxisY);
    float determinant = dot(AxisX, r0);
    if (determinant == 0) return {};
    float d = 1 / determinant;
    Matrix inverse{{r0.X * d, r1.X * d, r2.X * d}, {r0.Y * d, r1.Y * d, r2.Y * d}, {r0.Z * d, r1.Z * d, r2.Z * d}, {}};
    inverse.Origin = inverse.Turn(Origin) * -1;
    return inverse;
}

}  // namespace Engine

#pragma once

#include "engine/Record.h"

#include <cmath>
#include <string_view>

namespace Engine {

constexpr float ToRadians(float degrees) { return degrees * 0.017453292f; }

struct Vector2 {
    float X = 0, Y = 0;
    RECORD(Vector2, X, Y)

    constexpr bool operator==(const Vector2&) const = default;
    constexpr Vector2 operator+(Vector2 b) const { return {X + b.X, Y + b.Y}; }
    constexpr Vector2 operator-(Vector2 b) const { return {X - b.X, Y - b.Y}; }
    constexpr Vector2 operator-() const { return {-X, -Y}; }
    constexpr Vector2 operator*(float f) const { return {X * f, Y * f}; }
    constexpr Vector2 operator*(Vector2 b) const { return {X * b.X, Y * b.Y}; }
    Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    float Length() const { return std::hypot(X, Y); }
};

struct Vector3 {
    float X = 0, Y = 0, Z = 0;
    RECORD(Vector3, X, Y, Z)

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : X(x), Y(y), Z(z) {}
    constexpr Vector3(Vector2 v) : X(v.X), Y(v.Y) {}

    constexpr bool operator==(const Vector3&) const = default;
    constexpr Vector3 operator+(Vector3 b) const { return {X + b.X, Y + b.Y, Z + b.Z}; }
    constexpr Vector3 operator-(Vector3 b) const { return {X - b.X, Y - b.Y, Z - b.Z}; }
    constexpr Vector3 operator*(float f) const { return {X * f, Y * f, Z * f}; }
    Vector3& operator+=(Vector3 b) { return *this = *this + b; }
    constexpr Vector2 Flat() const { return {X, Y}; }
    float Length() const { return std::hypot(X, Y, Z); }
};

// A rectangle by its corner with the smallest coordinates. On screens x runs to the right and y downwards.
struct Rect {
    float X = 0, Y = 0, Width = 0, Height = 0;
    RECORD(Rect, X, Y, Width, Height)

    constexpr bool operator==(const Rect&) const = default;
    constexpr float Right() const { return X + Width; }
    constexpr float Bottom() const { return Y + Height; }
    constexpr Vector2 Size() const { return {Width, Height}; }
    constexpr Vector2 Center() const { return {X + Width / 2, Y + Height / 2}; }
    constexpr bool Contains(Vector2 p) const { return p.X >= X && p.Y >= Y && p.X < Right() && p.Y < Bottom(); }
    constexpr bool Overlaps(const Rect& b) const {
        return X < b.Right() && b.X < Right() && Y < b.Bottom() && b.Y < Bottom();
    }
    Rect Intersect(const Rect& b) const {
        float x = std::fmax(X, b.X), y = std::fmax(Y, b.Y);
        return {x, y, std::fmax(0.f, std::fmin(Right(), b.Right()) - x),
            std::fmax(0.f, std::fmin(Bottom(), b.Bottom()) - y)};
    }
};

// A colour with opacity, each from 0 to 1.
struct Color {
    float R = 1, G = 1, B = 1, A = 1;
    RECORD(Color, R, G, B, A)

    // "#RRGGBB" or "#RRGGBBAA"; white for anything else.
    static Color FromHex(std::string_view text);
    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator*(Color b) const { return {R * b.R, G * b.G, B * b.B, A * b.A}; }
    constexpr Color WithAlpha(float alpha) const { return {R, G, B, alpha}; }
    constexpr Color Mix(Color b, float share) const {
        return {R + (b.R - R) * share, G + (b.G - G) * share, B + (b.B - B) * share, A + (b.A - A) * share};
    }
};

// Where a flat thing stands: x' = XX·x + XY·y + X, y' = YX·x + YY·y + Y.
struct Affine {
    float XX = 1, XY = 0, YX = 0, YY = 1, X = 0, Y = 0;

    static Affine Move(Vector2 by) { return {1, 0, 0, 1, by.X, by.Y}; }
    static Affine Scale(Vector2 by) { return {by.X, 0, 0, by.Y, 0, 0}; }
    // Clockwise on screen, in degrees.
    static Affine Rotate(float degrees) {
        float angle = ToRadians(degrees), c = std::cos(angle), s = std::sin(angle);
        return {c, -s, s, c, 0, 0};
    }
    constexpr bool operator==(const Affine&) const = default;
    constexpr Vector2 operator*(Vector2 p) const { return {XX * p.X + XY * p.Y + X, YX * p.X + YY * p.Y + Y}; }
    // First `b`, then this one.
    constexpr Affine operator*(const Affine& b) const {
        return {XX * b.XX + XY * b.YX, XX * b.XY + XY * b.YY, YX * b.XX + YY * b.YX, YX * b.XY + YY * b.YY,
            XX * b.X + XY * b.Y + X, YX * b.X + YY * b.Y + Y};
    }
    constexpr float Determinant() const { return XX * YY - XY * YX; }
    // Only for one whose determinant isn't 0.
    constexpr Affine Inverse() const {
        float d = 1 / Determinant();
        return {YY * d, -XY * d, -YX * d, XX * d, (XY * Y - YY * X) * d, (YX * X - XX * Y) * d};
    }
    // The smallest upright rectangle around the image of `area`.
    Rect Bounds(const Rect& area) const;
};

// Where a thing stands in the world: a turned and stretched frame of axes, and its origin.
struct Matrix {
    Vector3 AxisX{1, 0, 0}, AxisY{0, 1, 0}, AxisZ{0, 0, 1}, Origin;

    // Turned about z first, then x, then y.
    static Matrix From(Vector3 position, Vector3 degrees, Vector3 scale);
    constexpr Vector3 Turn(Vector3 v) const { return AxisX * v.X + AxisY * v.Y + AxisZ * v.Z; }
    constexpr Vector3 operator*(Vector3 p) const { return Turn(p) + Origin; }
    // First `b`, then this one.
    constexpr Matrix operator*(const Matrix& b) const {
        return {Turn(b.AxisX), Turn(b.AxisY), Turn(b.AxisZ), *this * b.Origin};
    }
    // The identity when an axis has no length.
    Matrix Inverse() const;
};

}  // namespace Engine

#pragma once

#include <filesystem>
#include <string>
#include <vector>

// A pixel whose colour is already multiplied by its opacity, so that pixels can be mixed by plain sums.
struct Pixel {
    float R = 0, G = 0, B = 0, A = 0;

    Pixel operator+(const Pixel& b) const { return {R + b.R, G + b.G, B + b.B, A + b.A}; }
    Pixel operator*(float f) const { return {R * f, G * f, B * f, A * f}; }
    // This one in front of another.
    Pixel Over(const Pixel& back) const { return *this + back * (1 - A); }
    Pixel Mix(const Pixel& b, float share) const { return *this * (1 - share) + b * share; }
};

// "#RRGGBB", opaque.
Pixel PixelOf(const std::string& hex);

// How much of each pixel is covered, such as a figure's outline.
struct Cover {
    int Width = 0, Height = 0;
    std::vector<float> Values;
};
// Softened by about `radius` pixels.
Cover Blurred(Cover cover, float radius);

// The file itself, or the WebP picture that a newer release of the art has in its place.
std::filesystem::path FindPicture(const std::filesystem::path& file);

struct Pixels {
    int Width = 0, Height = 0;
    std::vector<Pixel> Values;

    Pixels() = default;
    Pixels(int width, int height) : Width(width), Height(height), Values(static_cast<size_t>(width * height)) {}

    // Throws when the file can't be read.
    static Pixels Load(const std::filesystem::path& file);
    void SavePng(const std::filesystem::path& file) const;
    void SaveJpeg(const std::filesystem::path& file, int quality) const;

    Pixel& At(int x, int y) { return Values[static_cast<size_t>(y * Width + x)]; }
    const Pixel& At(int x, int y) const { return Values[static_cast<size_t>(y * Width + x)]; }
    Cover Opacity() const;

    // A part of this picture, drawn anew at another size. What lies outside of it is empty.
    Pixels Resized(float x, float y, float width, float height, int toWidth, int toHeight) const;
    Pixels Resized(int toWidth, int toHeight) const {
        return Resized(0, 0, static_cast<float>(Width), static_cast<float>(Height), toWidth, toHeight);
    }
};

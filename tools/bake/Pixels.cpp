#include "Pixels.h"

#include "engine/Geometry.h"

#include <SDL.h>
#include <SDL_image.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

uint8_t ToByte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.f, 1.f) * 255.f + 0.5f); }

Surface ToSurface(const Pixels& pixels) {
    Surface surface(
        SDL_CreateRGBSurfaceWithFormat(0, pixels.Width, pixels.Height, 32, SDL_PIXELFORMAT_RGBA32), SDL_FreeSurface);
    for (int y = 0; y < pixels.Height; ++y) {
        uint8_t* to = static_cast<uint8_t*>(surface->pixels) + y * surface->pitch;
        for (int x = 0; x < pixels.Width; ++x, to += 4) {
            const Pixel& pixel = pixels.At(x, y);
            uint8_t opacity = ToByte(pixel.A);
            float whole = opacity ? 1 / pixel.A : 0;  // unseen colours would only make the file larger
            to[0] = ToByte(pixel.R * whole);
            to[1] = ToByte(pixel.G * whole);
            to[2] = ToByte(pixel.B * whole);
            to[3] = opacity;
        }
    }
    return surface;
}

// The share that each of the pixels from `First` on has in a new pixel.
struct Shares {
    int First = 0;
    std::vector<float> Weights;
};

// Lanczos' filter: sharp when enlarging, free of flicker when reducing.
std::vector<Shares> SharesOf(float from, float length, int count, int available) {
    float step = length / static_cast<float>(count), stretch = std::max(1.f, step), reach = 3 * stretch;
    auto weight = [](float x) {
        if (std::abs(x) < 1e-4f) return 1.f;
        if (std::abs(x) >= 3) return 0.f;
        float angle = 3.14159265f * x;
        return 3 * std::sin(angle) * std::sin(angle / 3) / (angle * angle);
    };
    std::vector<Shares> all(static_cast<size_t>(count));
    for (int i = 0; i < count; ++i) {
        float middle = from + (static_cast<float>(i) + 0.5f) * step - 0.5f;
        int first = static_cast<int>(std::ceil(middle - reach)), last = static_cast<int>(std::floor(middle + reach));
        float sum = 0;
        for (int at = first; at <= last; ++at) sum += weight((static_cast<float>(at) - middle) / stretch);
        Shares& shares = all[static_cast<size_t>(i)];
        shares.First = std::clamp(first, 0, available);
        for (int at = shares.First; at <= std::min(last, available - 1); ++at)
            shares.Weights.push_back(weight((static_cast<float>(at) - middle) / stretch) / sum);
    }
    return all;
}

}  // namespace

Pixel PixelOf(const std::string& hex) {
    Engine::Color color = Engine::Color::FromHex(hex);
    return {color.R, color.G, color.B, 1};
}

Cover Blurred(Cover cover, float radius) {
    // Three passes of a moving mean come close to a Gaussian, whatever the radius.
    int reach = std::max(1, static_cast<int>(std::lround(radius * 0.58f)));
    std::vector<float> line;
    auto blurLine = [&](size_t start, size_t step, int count) {
        line.resize(static_cast<size_t>(count));
        for (int pass = 0; pass < 3; ++pass) {
            for (int i = 0; i < count; ++i)
                line[static_cast<size_t>(i)] = cover.Values[start + static_cast<size_t>(i) * step];
            float sum = 0;
            for (int i = 0; i < std::min(reach, count); ++i) sum += line[static_cast<size_t>(i)];
            for (int i = 0; i < count; ++i) {
                if (i + reach < count) sum += line[static_cast<size_t>(i + reach)];
                if (i - reach > 0) sum -= line[static_cast<size_t>(i - reach - 1)];
                cover.Values[start + static_cast<size_t>(i) * step] = sum / static_cast<float>(2 * reach + 1);
            }
        }
    };
    size_t width = static_cast<size_t>(cover.Width);
    for (size_t y = 0; y < static_cast<size_t>(cover.Height); ++y) blurLine(y * width, 1, cover.Width);
    for (size_t x = 0; x < width; ++x) blurLine(x, width, cover.Height);
    return cover;
}

std::filesystem::path FindPicture(const std::filesystem::path& file) {
    auto other = std::filesystem::path(file).replace_extension("webp");
    return !std::filesystem::exists(file) && std::filesystem::exists(other) ? other : file;
}

Pixels Pixels::Load(const std::filesystem::path& file) {
    Surface loaded(IMG_Load(FindPicture(file).c_str()), SDL_FreeSurface);
    Surface surface(
        loaded ? SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface);
    if (!surface) throw std::runtime_error(file.filename().string() + ": " + SDL_GetError());
    Pixels pixels(surface->w, surface->h);
    for (int y = 0; y < pixels.Height; ++y) {
        const uint8_t* from = static_cast<const uint8_t*>(surface->pixels) + y * surface->pitch;
        for (int x = 0; x < pixels.Width; ++x, from += 4) {
            float opacity = static_cast<float>(from[3]) / 255, part = opacity / 255;
            pixels.At(x, y) = {static_cast<float>(from[0]) * part, static_cast<float>(from[1]) * part,
                static_cast<float>(from[2]) * part, opacity};
        }
    }
    return pixels;
}

// Made in memory, since on a full disk the library writes half a picture without a word.
template <class Write>
static void Save(const std::filesystem::path& path, Write write) {
    char* bytes = nullptr;
    size_t size = 0;
    bool isMade = write(SDL_RWFromFP(open_memstream(&bytes, &size), SDL_TRUE)) == 0;
    std::string made(bytes, size);
    std::free(bytes);
    if (!isMade) throw std::runtime_error(SDL_GetError());
    if (!(std::ofstream(path, std::ios::binary) << made << std::flush))
        throw std::runtime_error(path.string() + " can't be written");
}

void Pixels::SavePng(const std::filesystem::path& file) const {
    Save(file, [this](SDL_RWops* to) { return IMG_SavePNG_RW(ToSurface(*this).get(), to, 1); });
}

void Pixels::SaveJpeg(const std::filesystem::path& file, int quality) const {
    Save(file, [&](SDL_RWops* to) { return IMG_SaveJPG_RW(ToSurface(*this).get(), to, 1, quality); });
}

Cover Pixels::Opacity() const {
    Cover cover{Width, Height, std::vector<float>(Values.size())};
    for (size_t i = 0; i < Values.size(); ++i) cover.Values[i] = Values[i].A;
    return cover;
}

Pixels Pixels::Resized(float x, float y, float width, float height, int toWidth, int toHeight) const {
    std::vector<Shares> across = SharesOf(x, width, toWidth, Width), down = SharesOf(y, height, toHeight, Height);
    Pixels narrow(toWidth, Height), result(toWidth, toHeight);
    for (int row = 0; row < Height; ++row)
        for (int column = 0; column < toWidth; ++column) {
            const Shares& shares = across[static_cast<size_t>(column)];
            Pixel sum;
            for (size_t i = 0; i < shares.Weights.size(); ++i)
                sum = sum + At(shares.First + static_cast<int>(i), row) * shares.Weights[i];
            narrow.At(column, row) = sum;
        }
    for (int row = 0; row < toHeight; ++row) {
        const Shares& shares = down[static_cast<size_t>(row)];
        for (int column = 0; column < toWidth; ++column) {
            Pixel sum;
            for (size_t i = 0; i < shares.Weights.size(); ++i)
                sum = sum + narrow.At(column, shares.First + static_cast<int>(i)) * shares.Weights[i];
            // The filter overshoots at edges; colour must not outshine its opacity.
            sum.A = std::clamp(sum.A, 0.f, 1.f);
            for (float* part : {&sum.R, &sum.G, &sum.B}) *part = std::clamp(*part, 0.f, sum.A);
            result.At(column, row) = sum;
        }
    }
    return result;
}

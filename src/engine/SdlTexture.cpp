#include "engine/SdlTexture.h"

#include <SDL.h>
#include <algorithm>
#include <cstdint>

namespace Engine {

namespace {

constexpr int smallest = 16;  // pixels that the shorter side of a copy has at least

struct Pixel {
    uint8_t R, G, B, A;
};
Pixel* RowOf(SDL_Surface* picture, int y) {
    return reinterpret_cast<Pixel*>(static_cast<char*>(picture->pixels) + y * picture->pitch);
}

// Mixes some pixels, each colour as strongly as it can be seen.
Pixel Mix(std::initializer_list<Pixel> pixels) {
    unsigned r = 0, g = 0, b = 0, a = 0;
    for (Pixel pixel : pixels) {
        r += pixel.R * pixel.A;
        g += pixel.G * pixel.A;
        b += pixel.B * pixel.A;
        a += pixel.A;
    }
    if (a == 0) return {};
    auto part = [&](unsigned sum) { return static_cast<uint8_t>((sum + a / 2) / a); };
    return {part(r), part(g), part(b), static_cast<uint8_t>(a / pixels.size())};
}

// Gives transparent pixels the colour of what is beside them. Otherwise a stretched picture has a dark rim.
void SpreadColors(SDL_Surface* picture) {
    for (int y = 0; y < picture->h; ++y) {
        Pixel *row = RowOf(picture, y), *above = RowOf(picture, std::max(y - 1, 0)),
              *below = RowOf(picture, std::min(y + 1, picture->h - 1));
        for (int x = 0; x < picture->w; ++x) {
            if (row[x].A != 0) continue;
            row[x] = Mix({row[std::max(x - 1, 0)], row[std::min(x + 1, picture->w - 1)], above[x], below[x]});
            row[x].A = 0;
        }
    }
}

void Repaint(SDL_Surface* picture, PictureLook look) {
    for (int y = 0; y < picture->h; ++y)
        for (Pixel *pixel = RowOf(picture, y), *end = pixel + picture->w; pixel != end; ++pixel) {
            int light = look == PictureLook::White ? 255 : (pixel->R * 77 + pixel->G * 150 + pixel->B * 29) / 256;
            pixel->R = pixel->G = pixel->B = static_cast<uint8_t>(light);
        }
}

SDL_Surface* Halve(SDL_Surface* picture) {
    SDL_Surface* half = SDL_CreateRGBSurfaceWithFormat(0, picture->w / 2, picture->h / 2, 32, SDL_PIXELFORMAT_RGBA32);
    for (int y = 0; y < half->h; ++y) {
        Pixel *upper = RowOf(picture, 2 * y), *lower = RowOf(picture, 2 * y + 1), *row = RowOf(half, y);
        for (int x = 0; x < half->w; ++x)
            row[x] = Mix({upper[2 * x], upper[2 * x + 1], lower[2 * x], lower[2 * x + 1]});
    }
    return half;
}

}  // namespace

SdlTexture::SdlTexture(Renderer renderer, SDL_Texture* texture) : _renderer(std::move(renderer)) {
    SDL_QueryTexture(texture, nullptr, nullptr, &Width, &Height);
    Add(texture);
}

SdlTexture::Copies SdlTexture::Copy(SDL_Surface* picture, PictureLook look) {
    Copies copies;
    SDL_Surface* copy = SDL_ConvertSurfaceFormat(picture, SDL_PIXELFORMAT_RGBA32, 0);
    if (copy && look != PictureLook::Plain) Repaint(copy, look);
    while (copy) {
        SpreadColors(copy);
        copies.emplace_back(copy, SDL_FreeSurface);
        copy = std::min(copy->w, copy->h) >= 2 * smallest ? Halve(copy) : nullptr;
    }
    return copies;
}

SdlTexture::SdlTexture(Renderer renderer, const Copies& copies) : _renderer(std::move(renderer)) {
    if (copies.empty()) return;
    Width = copies[0]->w;  // even if the renderer takes only smaller ones
    Height = copies[0]->h;
    for (const auto& copy : copies) Add(SDL_CreateTextureFromSurface(_renderer.get(), copy.get()));
}

SdlTexture::~SdlTexture() {
    for (SDL_Texture* copy : _copies) SDL_DestroyTexture(copy);
}

void SdlTexture::Add(SDL_Texture* copy) {
    if (!copy) return;
    SDL_SetTextureScaleMode(copy, SDL_ScaleModeLinear);
    SDL_SetTextureBlendMode(copy, SDL_BLENDMODE_BLEND);
    _copies.push_back(copy);
}

SDL_Texture* SdlTexture::For(float scale) const {
    size_t copy = 0;
    for (; scale < 0.5f && copy + 1 < _copies.size(); scale *= 2) ++copy;
    return _copies[copy];
}

}  // namespace Engine

#include "engine/SdlGraphics.h"

#include "engine/Log.h"
#include "engine/TextSetter.h"

#include <SDL.h>
#include <SDL_image.h>
#include <algorithm>
#include <array>
#include <stdexcept>
#include <vector>

namespace Engine {

namespace {

using Renderer = std::shared_ptr<SDL_Renderer>;

class SdlTexture : public Texture {
public:
    SdlTexture(Renderer renderer, SDL_Texture* texture) : Sdl(texture), _renderer(std::move(renderer)) {
        SDL_QueryTexture(texture, nullptr, nullptr, &Width, &Height);
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    }
    ~SdlTexture() override { SDL_DestroyTexture(Sdl); }

    SDL_Texture* Sdl;

private:
    Renderer _renderer;
};

uint8_t ToByte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.f, 1.f) * 255.f + 0.5f); }
SDL_BlendMode ModeOf(Blend blend) { return blend == Blend::Add ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND; }

class SdlCanvas : public Canvas {
public:
    SdlCanvas(Renderer renderer, std::shared_ptr<Texture> target)
        : _renderer(std::move(renderer)), _target(std::move(target)) {}

    Vector2 Size() const override {
        if (_target) return {static_cast<float>(_target->Width), static_cast<float>(_target->Height)};
        int width = 0, height = 0;
        SDL_GetRendererOutputSize(_renderer.get(), &width, &height);
        return {static_cast<float>(width), static_cast<float>(height)};
    }

    void Clear(Color color) override {
        Use();
        SDL_SetRenderDrawColor(_renderer.get(), ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A));
        SDL_RenderClear(_renderer.get());
    }

    void Draw(const Picture& picture, const Affine& place, Vector2 size, Color tint, Blend blend) override {
        auto texture = static_cast<SdlTexture*>(picture.Pixels.get());
        if (!texture || size.X <= 0 || size.Y <= 0) return;
        Use();
        SDL_SetTextureColorMod(texture->Sdl, ToByte(tint.R), ToByte(tint.G), ToByte(tint.B));
        SDL_SetTextureAlphaMod(texture->Sdl, ToByte(tint.A));
        SDL_SetTextureBlendMode(texture->Sdl, ModeOf(blend));
        if (picture.IsSliced())
            DrawSliced(*texture, picture, place, size);
        else
            Part(*texture, picture.Source, place, picture.Around(size));
    }

    void Fill(const Affine& place, Vector2 size, Color color, Blend blend) override {
        Use();
        SDL_SetRenderDrawBlendMode(_renderer.get(), ModeOf(blend));
        SDL_Color rgba{ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A)};
        if (place.XY == 0 && place.YX == 0) {
            Rect area = place.Bounds({0, 0, size.X, size.Y});
            SDL_FRect rect{area.X, area.Y, area.Width, area.Height};
            SDL_SetRenderDrawColor(_renderer.get(), rgba.r, rgba.g, rgba.b, rgba.a);
            SDL_RenderFillRectF(_renderer.get(), &rect);
        } else {
            Quad(nullptr, {}, place, {0, 0, size.X, size.Y}, rgba);
        }
    }

    void PushClip(const Rect& area) override {
        _clips.push_back(_clips.empty() ? area : area.Intersect(_clips.back()));
        ApplyClip();
    }
    void PopClip() override {
        _clips.pop_back();
        ApplyClip();
    }

private:
    // One renderer serves all canvases; the last one used has it.
    void Use() {
        SDL_Texture* target = _target ? static_cast<SdlTexture*>(_target.get())->Sdl : nullptr;
        if (SDL_GetRenderTarget(_renderer.get()) == target) return;
        SDL_SetRenderTarget(_renderer.get(), target);
        ApplyClip();
    }

    void ApplyClip() {
        if (_clips.empty()) return void(SDL_RenderSetClipRect(_renderer.get(), nullptr));
        const Rect& clip = _clips.back();
        int x = static_cast<int>(std::floor(clip.X)), y = static_cast<int>(std::floor(clip.Y));
        SDL_Rect rect{x, y, static_cast<int>(std::ceil(clip.Right())) - x,
                      static_cast<int>(std::ceil(clip.Bottom())) - y};
        // SDL takes an empty rectangle for no clip at all.
        if (rect.w <= 0 || rect.h <= 0) rect = {-2, -2, 1, 1};
        SDL_RenderSetClipRect(_renderer.get(), &rect);
    }

    void DrawSliced(SdlTexture& texture, const Picture& picture, Affine place, Vector2 size) {
        const Picture::Border &slice = picture.Slice, &over = picture.Overhang;
        Vector2 density{picture.Source.Width / (picture.Size.X + over.Left + over.Right),
                        picture.Source.Height / (picture.Size.Y + over.Top + over.Bottom)};
        // A widget smaller than its borders squeezes them.
        float across = std::min(1.f, size.X / std::max(1.f, slice.Left + slice.Right));
        float down = std::min(1.f, size.Y / std::max(1.f, slice.Top + slice.Bottom));
        std::array<float, 4> x{-over.Left, slice.Left * across, size.X - slice.Right * across, size.X + over.Right};
        std::array<float, 4> y{-over.Top, slice.Top * down, size.Y - slice.Bottom * down, size.Y + over.Bottom};
        const Rect& source = picture.Source;
        std::array<float, 4> u{source.X, source.X + (over.Left + slice.Left) * density.X,
                               source.Right() - (over.Right + slice.Right) * density.X, source.Right()};
        std::array<float, 4> v{source.Y, source.Y + (over.Top + slice.Top) * density.Y,
                               source.Bottom() - (over.Bottom + slice.Bottom) * density.Y, source.Bottom()};
        if (place.XY == 0 && place.YX == 0 && place.XX > 0 && place.YY > 0) {
            // Whole pixels, so that no seam shows between the nine parts.
            for (float& edge : x) edge = std::round(edge * place.XX + place.X);
            for (float& edge : y) edge = std::round(edge * place.YY + place.Y);
            place = {};
        }
        for (size_t row = 0; row < 3; ++row)
            for (size_t column = 0; column < 3; ++column)
                if (x[column + 1] > x[column] && y[row + 1] > y[row])
                    Part(texture, {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]}, place,
                         {x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]});
    }

    void Part(SdlTexture& texture, const Rect& source, const Affine& place, const Rect& area) {
        SDL_Rect from{static_cast<int>(std::lround(source.X)), static_cast<int>(std::lround(source.Y)),
                      std::max(1, static_cast<int>(std::lround(source.Width))),
                      std::max(1, static_cast<int>(std::lround(source.Height)))};
        if (place.XY == 0 && place.YX == 0 && place.XX > 0 && place.YY > 0) {
            Vector2 corner = place * Vector2{area.X, area.Y};
            SDL_FRect to{corner.X, corner.Y, area.Width * place.XX, area.Height * place.YY};
            SDL_RenderCopyF(_renderer.get(), texture.Sdl, &from, &to);
            return;
        }
        // Turned and mirrored, but not slanted: the axes stand upright on each other.
        float width = std::hypot(place.XX, place.YX), height = std::hypot(place.XY, place.YY);
        if (std::abs(place.XX * place.XY + place.YX * place.YY) < 0.001f * width * height) {
            Vector2 middle = place * area.Center();
            SDL_FRect to{middle.X - area.Width * width / 2, middle.Y - area.Height * height / 2, area.Width * width,
                         area.Height * height};
            double angle = std::atan2(place.YX, place.XX) * 57.29577951308232;
            bool isMirrored = place.Determinant() < 0;
            SDL_RenderCopyExF(_renderer.get(), texture.Sdl, &from, &to, angle, nullptr,
                              isMirrored ? SDL_FLIP_VERTICAL : SDL_FLIP_NONE);
            return;
        }
        SDL_Color tint{255, 255, 255, 255};
        SDL_GetTextureColorMod(texture.Sdl, &tint.r, &tint.g, &tint.b);
        SDL_GetTextureAlphaMod(texture.Sdl, &tint.a);
        Rect parts{source.X / static_cast<float>(texture.Width), source.Y / static_cast<float>(texture.Height),
                   source.Width / static_cast<float>(texture.Width),
                   source.Height / static_cast<float>(texture.Height)};
        Quad(texture.Sdl, parts, place, area, tint);
    }

    void Quad(SDL_Texture* texture, const Rect& parts, const Affine& place, const Rect& area, SDL_Color color) {
        auto corner = [&](float x, float y) {
            Vector2 at = place * Vector2{area.X + x * area.Width, area.Y + y * area.Height};
            return SDL_Vertex{{at.X, at.Y}, color, {parts.X + x * parts.Width, parts.Y + y * parts.Height}};
        };
        SDL_Vertex corners[] = {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)};
        int order[] = {0, 1, 2, 0, 2, 3};
        SDL_RenderGeometry(_renderer.get(), texture, corners, 4, order, 6);
    }

    Renderer _renderer;
    std::shared_ptr<Texture> _target;
    std::vector<Rect> _clips;
};

}  // namespace

SdlGraphics::SdlGraphics(SDL_Window* window)
    : _renderer(SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE),
                SDL_DestroyRenderer) {
    Begin();
}

SdlGraphics::SdlGraphics(int width, int height)
    : _surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888)),
      _renderer(SDL_CreateSoftwareRenderer(_surface), SDL_DestroyRenderer) {
    Begin();
}

void SdlGraphics::Begin() {
    if (!_renderer) throw std::runtime_error(std::string("SDL can't draw: ") + SDL_GetError());
    _screen = std::make_shared<SdlCanvas>(_renderer, nullptr);
    _text = std::make_unique<TextSetter>();
}

SdlGraphics::~SdlGraphics() {
    _text.reset();
    _screen.reset();
    _renderer.reset();
    if (_surface) SDL_FreeSurface(_surface);
}

std::shared_ptr<Texture> SdlGraphics::MakeTexture(int width, int height, const void* rgba) {
    SDL_Texture* texture =
        SDL_CreateTexture(_renderer.get(), SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, width, height);
    if (!texture) return nullptr;
    SDL_UpdateTexture(texture, nullptr, rgba, width * 4);
    return std::make_shared<SdlTexture>(_renderer, texture);
}

std::shared_ptr<Texture> SdlGraphics::LoadTexture(std::string_view bytes, Vector2 size) {
    SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    bool isSvg = bytes.substr(0, 300).find("<svg") != bytes.npos;
    SDL_Surface* loaded = isSvg && size.X > 0
                              ? IMG_LoadSizedSVG_RW(file, static_cast<int>(size.X), static_cast<int>(size.Y))
                              : IMG_Load_RW(file, 0);
    SDL_RWclose(file);
    if (!loaded) return nullptr;
    SDL_Texture* texture = SDL_CreateTextureFromSurface(_renderer.get(), loaded);
    SDL_FreeSurface(loaded);
    return texture ? std::make_shared<SdlTexture>(_renderer, texture) : nullptr;
}

std::shared_ptr<Texture> SdlGraphics::MakeTarget(int width, int height) {
    SDL_Texture* texture =
        SDL_CreateTexture(_renderer.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
    return texture ? std::make_shared<SdlTexture>(_renderer, texture) : nullptr;
}

std::shared_ptr<Canvas> SdlGraphics::CanvasOf(const std::shared_ptr<Texture>& target) {
    return std::make_shared<SdlCanvas>(_renderer, target);
}

TextBlock SdlGraphics::SetText(std::string_view text, const TextStyle& style, float width, TextAlign align, bool tags,
                               float scale) {
    TextSetter::Result set = _text->Set(text, style, width, align, tags, scale, true);
    if (!set.Pixels.empty()) {
        set.Block.Drawn.Pixels = MakeTexture(set.Width, set.Height, set.Pixels.data());
        set.Block.Drawn.Source = {0, 0, static_cast<float>(set.Width), static_cast<float>(set.Height)};
        set.Block.Drawn.Size = set.Block.Drawn.Source.Size() * (1 / scale);
    }
    return std::move(set.Block);
}

Vector2 SdlGraphics::MeasureText(std::string_view text, const TextStyle& style, float width, bool tags) {
    return _text->Set(text, style, width, TextAlign::Left, tags, 1, false).Block.Size;
}

Canvas& SdlGraphics::Screen() { return *_screen; }
void SdlGraphics::Present() { SDL_RenderPresent(_renderer.get()); }

std::string SdlGraphics::Capture() {
    SDL_SetRenderTarget(_renderer.get(), nullptr);
    Vector2 size = _screen->Size();
    int width = static_cast<int>(size.X), height = static_cast<int>(size.Y);
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
    SDL_RenderReadPixels(_renderer.get(), nullptr, SDL_PIXELFORMAT_RGB24, picture->pixels, picture->pitch);
    std::vector<char> buffer(static_cast<size_t>(width * height) * 4 + 4096);
    SDL_RWops* file = SDL_RWFromMem(buffer.data(), static_cast<int>(buffer.size()));
    IMG_SavePNG_RW(picture, file, 0);
    std::string png(buffer.data(), static_cast<size_t>(SDL_RWtell(file)));
    SDL_RWclose(file);
    SDL_FreeSurface(picture);
    return png;
}

}  // namespace Engine

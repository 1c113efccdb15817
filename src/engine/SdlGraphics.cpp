#include "engine/SdlGraphics.h"

#include "engine/DrawList.h"
#include "engine/SdlCanvas.h"
#include "engine/TextSetter.h"

#include <SDL.h>
#include <SDL_image.h>
#include <algorithm>
#include <malloc.h>
#include <stdexcept>

namespace Engine {

constexpr int LongestSide = 8192;  // of a picture, in pixels; with far more of them, places in it outgrow an int

SdlGraphics::SdlGraphics(SDL_Window* window)
    : _renderer(
          SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE), SDL_DestroyRenderer) {
    Begin();
}

SdlGraphics::SdlGraphics(int width, int height) {
    SDL_Surface* drawn = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
    _renderer = {SDL_CreateSoftwareRenderer(drawn), [drawn](SDL_Renderer* renderer) {
                     SDL_DestroyRenderer(renderer);
                     SDL_FreeSurface(drawn);
                 }};
    Begin();
    _unseen = std::make_unique<DrawList>(_screen->Size());
}

void SdlGraphics::Begin() {
    if (!_renderer) throw std::runtime_error(std::string("SDL can't draw: ") + SDL_GetError());
    _screen = std::make_shared<SdlCanvas>(_renderer, nullptr);
    _text = std::make_unique<TextSetter>();
    // Several threads read pictures: they mustn't start the libraries all at once, nor each keep the memory it used.
    IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
    mallopt(M_ARENA_MAX, 1);
}

SdlGraphics::~SdlGraphics() = default;

std::shared_ptr<Texture> SdlGraphics::MakeTexture(int width, int height, const void* rgba) {
    SDL_Texture* texture =
        SDL_CreateTexture(_renderer.get(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
    if (!texture) return nullptr;
    SDL_UpdateTexture(texture, nullptr, rgba, width * 4);
    return std::make_shared<SdlTexture>(_renderer, texture);
}

Graphics::TextureMaker SdlGraphics::ReadPicture(std::string_view bytes, Vector2 size, PictureLook look) const {
    if (bytes.empty()) return [] { return nullptr; };
    SdlTexture::Copies copies;
    SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    bool isSvg = bytes.substr(0, 300).find("<svg") != bytes.npos;
    SDL_Surface* loaded = isSvg && size.X > 0
                              ? IMG_LoadSizedSVG_RW(file, static_cast<int>(size.X), static_cast<int>(size.Y))
                              : IMG_Load_RW(file, 0);
    SDL_RWclose(file);
    if (loaded && std::max(loaded->w, loaded->h) <= LongestSide) copies = SdlTexture::Copy(loaded, look);
    SDL_FreeSurface(loaded);
    return [renderer = _renderer, copies = std::move(copies)]() -> std::shared_ptr<Texture> {
        auto texture = std::make_shared<SdlTexture>(renderer, copies);
        return texture->Whole() ? texture : nullptr;
    };
}

std::shared_ptr<Texture> SdlGraphics::MakeTarget(int width, int height) {
    SDL_Texture* texture =
        SDL_CreateTexture(_renderer.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
    return texture ? std::make_shared<SdlTexture>(_renderer, texture) : nullptr;
}

std::shared_ptr<Canvas> SdlGraphics::CanvasOf(const std::shared_ptr<Texture>& target) {
    return std::make_shared<SdlCanvas>(_renderer, target);
}

TextBlock SdlGraphics::SetText(
    std::string_view text, const TextStyle& style, float width, TextAlign align, bool tags, float scale) {
    TextSetter::Result set = _text->Set(text, style, width, align, tags, scale, true);
    if (!set.Pixels.empty()) {
        set.Block.Drawn.Pixels = MakeTexture(set.Width, set.Height, set.Pixels.data());
        // Small boards make no texture as long as the credits, so a long text gets fewer pixels there.
        if (!set.Block.Drawn.Pixels && scale > 0.1f) return SetText(text, style, width, align, tags, scale * 0.9f);
        set.Block.Drawn.Source = {0, 0, static_cast<float>(set.Width), static_cast<float>(set.Height)};
        set.Block.Drawn.Size = set.Block.Drawn.Source.Size() * (1 / scale);
    }
    return std::move(set.Block);
}

Vector2 SdlGraphics::MeasureText(std::string_view text, const TextStyle& style, float width, bool tags) {
    return _text->Set(text, style, width, TextAlign::Left, tags, 1, false).Block.Size;
}

Canvas& SdlGraphics::Screen() {
    if (_unseen) return *_unseen;
    return *_screen;
}

void SdlGraphics::SetSharpness(float share) {
    SDL_SetRenderTarget(_renderer.get(), nullptr);
    _stretched = nullptr;
    _screen = std::make_shared<SdlCanvas>(_renderer, nullptr);
    if (share >= 1) return;
    Vector2 pixels = _screen->Size() * share;
    _stretched = MakeTarget(std::max(static_cast<int>(pixels.X), 1), std::max(static_cast<int>(pixels.Y), 1));
    _screen = std::make_shared<SdlCanvas>(_renderer, _stretched);
}

void SdlGraphics::SetWaitsForScreen(bool waits) { SDL_RenderSetVSync(_renderer.get(), waits); }

void SdlGraphics::Present() {
    if (_unseen) return;
    if (_stretched) {
        SDL_SetRenderTarget(_renderer.get(), nullptr);
        SDL_RenderCopy(_renderer.get(), static_cast<SdlTexture&>(*_stretched).Whole(), nullptr, nullptr);
    }
    SDL_RenderPresent(_renderer.get());
}

std::string SdlGraphics::Capture(const std::shared_ptr<Texture>& target) {
    if (!target && _unseen) _unseen->PaintOn(*_screen);
    const std::shared_ptr<Texture>& source = target ? target : _stretched;
    SDL_SetRenderTarget(_renderer.get(), source ? static_cast<SdlTexture&>(*source).Whole() : nullptr);
    Vector2 size = SdlCanvas(_renderer, source).Size();
    int width = static_cast<int>(size.X), height = static_cast<int>(size.Y);
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
    SDL_RenderReadPixels(_renderer.get(), nullptr, SDL_PIXELFORMAT_RGB24, picture->pixels, picture->pitch);
    std::string png(static_cast<size_t>(width * height) * 4 + 4096, 0);
    SDL_RWops* file = SDL_RWFromMem(png.data(), static_cast<int>(png.size()));
    IMG_SavePNG_RW(picture, file, 0);
    png.resize(static_cast<size_t>(SDL_RWtell(file)));
    SDL_RWclose(file);
    SDL_FreeSurface(picture);
    return png;
}

}  // namespace Engine

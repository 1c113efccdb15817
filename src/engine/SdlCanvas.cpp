#include "engine/SdlCanvas.h"

#include <SDL.h>
#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

uint8_t ToByte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.f, 1.f) * 255.f + 0.5f); }
SDL_Color ToSdl(Color color) { return {ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A)}; }
SDL_BlendMode ToSdl(Blend blend) { return blend == Blend::Add ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND; }

bool IsUpright(const Affine& place) { return place.XY == 0 && place.YX == 0; }
Vector2 ScaleOf(const Affine& place) { return {std::hypot(place.XX, place.YX), std::hypot(place.XY, place.YY)}; }

// How many pixels of the canvas the picture covers, were it drawn without stretching what lies between its borders.
Vector2 DrawnSize(const Picture& picture, const Affine& place, Vector2 size) {
    return ScaleOf(place) * picture.Around(picture.IsSliced() ? picture.Size : size).Size();
}
SDL_Texture* TextureFor(const Picture& picture, Vector2 drawn) {
    float scale = std::max(drawn.X / picture.Source.Width, drawn.Y / picture.Source.Height);
    return static_cast<SdlTexture*>(picture.Pixels.get())->For(scale);
}

// Puts the cuts along one axis on whole pixels, so that nothing blurs and parts have no seams. What is off by less than
// a pixel is copied pixel by pixel.
void Snap(std::array<float, 4>& at, std::array<float, 4>& from, size_t parts, int side) {
    for (float& edge : at) edge = std::round(edge);
    auto pixels = static_cast<float>(side);
    auto isOff = [&](size_t part) {
        return std::abs(std::abs(at[part + 1] - at[part]) - (from[part + 1] - from[part]) * pixels) >= 1;
    };
    if (parts == 1) {
        if (!isOff(0)) at[1] = at[0] + std::copysign((from[1] - from[0]) * pixels, at[1] - at[0]);
        return;
    }
    if (!isOff(0)) from[1] = from[0] + std::abs(at[1] - at[0]) / pixels;
    if (!isOff(2)) from[2] = from[3] - std::abs(at[3] - at[2]) / pixels;
}

}  // namespace

SdlCanvas::SdlCanvas(Renderer renderer, std::shared_ptr<Texture> target)
    : _renderer(std::move(renderer)), _target(std::move(target)) {
    SDL_RendererInfo info;
    _hasCard = SDL_GetRendererInfo(_renderer.get(), &info) == 0 && !(info.flags & SDL_RENDERER_SOFTWARE);
}

Vector2 SdlCanvas::Size() const {
    if (_target) return {static_cast<float>(_target->Width), static_cast<float>(_target->Height)};
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(_renderer.get(), &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

// One renderer serves all canvases; the last one used has it.
void SdlCanvas::Use() {
    SDL_Texture* target = _target ? static_cast<SdlTexture*>(_target.get())->Whole() : nullptr;
    if (SDL_GetRenderTarget(_renderer.get()) == target) return;
    SDL_SetRenderTarget(_renderer.get(), target);
    ApplyClip();
}

void SdlCanvas::Clear(Color color) {
    Use();
    SDL_Color sdl = ToSdl(color);
    SDL_SetRenderDrawColor(_renderer.get(), sdl.r, sdl.g, sdl.b, sdl.a);
    SDL_RenderClear(_renderer.get());
}

void SdlCanvas::PushClip(const Rect& area) {
    _clips.push_back(_clips.empty() ? area : area.Intersect(_clips.back()));
    Use();
    ApplyClip();
}

void SdlCanvas::PopClip() {
    _clips.pop_back();
    Use();
    ApplyClip();
}

void SdlCanvas::ApplyClip() {
    if (_clips.empty()) return void(SDL_RenderSetClipRect(_renderer.get(), nullptr));
    const Rect& clip = _clips.back();
    int x = static_cast<int>(std::lround(clip.X)), y = static_cast<int>(std::lround(clip.Y));
    SDL_Rect rect{
        x, y, static_cast<int>(std::lround(clip.Right())) - x, static_cast<int>(std::lround(clip.Bottom())) - y};
    // SDL takes an empty rectangle for no clip at all.
    if (rect.w <= 0 || rect.h <= 0) rect = {-2, -2, 1, 1};
    SDL_RenderSetClipRect(_renderer.get(), &rect);
}

SdlCanvas::Cuts SdlCanvas::CutsOf(const Picture& picture, Vector2 size) {
    const Rect &source = picture.Source, around = picture.Around(size);
    Cuts cuts;
    if (!picture.IsSliced()) {
        cuts.X = {around.X, around.Right()};
        cuts.Y = {around.Y, around.Bottom()};
        cuts.U = {source.X, source.Right()};
        cuts.V = {source.Y, source.Bottom()};
    } else {
        const Picture::Border &slice = picture.Slice, &over = picture.Overhang;
        Rect whole = picture.Around(picture.Size);
        float across = source.Width / whole.Width, down = source.Height / whole.Height;  // pixels per design pixel
        // A widget smaller than its borders squeezes them.
        float squeezeX = std::min(1.f, size.X / std::max(1.f, slice.Left + slice.Right));
        float squeezeY = std::min(1.f, size.Y / std::max(1.f, slice.Top + slice.Bottom));
        cuts.X = {around.X, slice.Left * squeezeX, size.X - slice.Right * squeezeX, around.Right()};
        cuts.Y = {around.Y, slice.Top * squeezeY, size.Y - slice.Bottom * squeezeY, around.Bottom()};
        cuts.U = {source.X, source.X + (over.Left + slice.Left) * across,
            source.Right() - (over.Right + slice.Right) * across, source.Right()};
        cuts.V = {source.Y, source.Y + (over.Top + slice.Top) * down,
            source.Bottom() - (over.Bottom + slice.Bottom) * down, source.Bottom()};
        cuts.Columns = cuts.Rows = 3;
    }
    for (float& u : cuts.U) u /= static_cast<float>(picture.Pixels->Width);
    for (float& v : cuts.V) v /= static_cast<float>(picture.Pixels->Height);
    return cuts;
}

void SdlCanvas::Draw(const Picture& picture, const Affine& place, Vector2 size, Color tint, Blend blend) {
    if (!picture.Pixels || size.X <= 0 || size.Y <= 0) return;
    if (picture.IsSliced() && !IsUpright(place) && !_hasCard)
        DrawJoined(picture, place, size, tint, blend);
    else
        DrawParts(picture, place, size, tint, ToSdl(blend));
}

// Parts that are turned one by one have seams, so they are put together before.
void SdlCanvas::DrawJoined(const Picture& picture, const Affine& place, Vector2 size, Color tint, Blend blend) {
    Rect around = picture.Around(size);
    Vector2 scale = ScaleOf(place), pixels = around.Size() * scale;
    SDL_Texture* sheet = SDL_CreateTexture(_renderer.get(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET,
        static_cast<int>(pixels.X) + 1, static_cast<int>(pixels.Y) + 1);
    if (!sheet) return;
    Picture joined{.Pixels = std::make_shared<SdlTexture>(_renderer, sheet), .Size = around.Size()};
    joined.Source = {0, 0, pixels.X, pixels.Y};
    SdlCanvas canvas(_renderer, joined.Pixels);
    canvas.Clear({0, 0, 0, 0});
    canvas.DrawParts(
        picture, Affine::Scale(scale) * Affine::Move({-around.X, -around.Y}), size, {}, SDL_BLENDMODE_NONE);
    Draw(joined, place * Affine::Move({around.X, around.Y}), joined.Size, tint, blend);
}

void SdlCanvas::DrawParts(const Picture& picture, const Affine& place, Vector2 size, Color tint, int sdlBlend) {
    Use();
    Vector2 drawn = DrawnSize(picture, place, size);
    SDL_Texture* texture = TextureFor(picture, drawn);
    SDL_SetTextureBlendMode(texture, static_cast<SDL_BlendMode>(sdlBlend));
    Cuts cuts = CutsOf(picture, size);
    Affine corner = place;
    if (IsUpright(place)) {
        for (float& x : cuts.X) x = x * place.XX + place.X;
        for (float& y : cuts.Y) y = y * place.YY + place.Y;
        corner = {};
        // What grows or shrinks glides between the pixels.
        bool isStretched =
            std::abs(drawn.X - picture.Source.Width) >= 1 || std::abs(drawn.Y - picture.Source.Height) >= 1;
        if (!isStretched || !_hasCard) {
            Snap(cuts.X, cuts.U, cuts.Columns, picture.Pixels->Width);
            Snap(cuts.Y, cuts.V, cuts.Rows, picture.Pixels->Height);
        }
    }
    _hasCard ? DrawTriangles(texture, cuts, corner, tint) : DrawRectangles(texture, cuts, corner, tint);
}

void SdlCanvas::DrawTriangles(SDL_Texture* texture, const Cuts& cuts, const Affine& place, Color tint) {
    std::array<SDL_Vertex, 16> corners;
    std::array<int, 54> order;
    size_t corner = 0, next = 0;
    SDL_Color color = ToSdl(tint);
    int below = static_cast<int>(cuts.Columns) + 1;  // from a corner to the one in the next row
    for (size_t row = 0; row <= cuts.Rows; ++row) {
        for (size_t column = 0; column <= cuts.Columns; ++column, ++corner) {
            Vector2 at = place * Vector2{cuts.X[column], cuts.Y[row]};
            corners[corner] = {{at.X, at.Y}, color, {cuts.U[column], cuts.V[row]}};
            if (row == cuts.Rows || column == cuts.Columns) continue;
            int first = static_cast<int>(corner);
            for (int step : {0, 1, below, 1, below, below + 1}) order[next++] = first + step;
        }
    }
    SDL_RenderGeometry(
        _renderer.get(), texture, corners.data(), static_cast<int>(corner), order.data(), static_cast<int>(next));
}

void SdlCanvas::DrawRectangles(SDL_Texture* texture, const Cuts& cuts, const Affine& place, Color tint) {
    Vector2 scale = ScaleOf(place);
    // The slight slant that a tilted camera gives to what is turned is left out.
    bool isSlanted = std::abs(place.XX * place.XY + place.YX * place.YY) > 0.2f * scale.X * scale.Y;
    if (isSlanted) return DrawTriangles(texture, cuts, place, tint);

    SDL_Color color = ToSdl(tint);
    SDL_SetTextureColorMod(texture, color.r, color.g, color.b);
    SDL_SetTextureAlphaMod(texture, color.a);
    int width = 0, height = 0;
    SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
    auto pixel = [](float part, int side) { return static_cast<int>(std::lround(part * static_cast<float>(side))); };
    double angle = std::atan2(place.YX, place.XX) * 57.29577951308232;
    bool isMirrored = place.Determinant() < 0;
    for (size_t row = 0; row < cuts.Rows; ++row) {
        for (size_t column = 0; column < cuts.Columns; ++column) {
            int u = pixel(cuts.U[column], width), v = pixel(cuts.V[row], height);
            SDL_Rect from{u, v, std::max(1, pixel(cuts.U[column + 1], width) - u),
                std::max(1, pixel(cuts.V[row + 1], height) - v)};
            float x = cuts.X[column], y = cuts.Y[row], right = cuts.X[column + 1], bottom = cuts.Y[row + 1];
            Vector2 middle = place * Vector2{(x + right) / 2, (y + bottom) / 2};
            Vector2 size = Vector2{std::abs(right - x), std::abs(bottom - y)} * scale;
            if (size.X <= 0 || size.Y <= 0) continue;
            SDL_FRect to{middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y};
            int flip = (right < x ? SDL_FLIP_HORIZONTAL : 0) | ((bottom < y) != isMirrored ? SDL_FLIP_VERTICAL : 0);
            if (angle == 0 && flip == 0)
                SDL_RenderCopyF(_renderer.get(), texture, &from, &to);
            else
                SDL_RenderCopyExF(
                    _renderer.get(), texture, &from, &to, angle, nullptr, static_cast<SDL_RendererFlip>(flip));
        }
    }
}

void SdlCanvas::Fill(const Affine& place, Vector2 size, Color color, Blend blend) {
    constexpr Vector2 corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    if (!IsUpright(place)) return DrawFan({}, place, size, corners, color, blend);
    Use();
    Rect area = place.Bounds({0, 0, size.X, size.Y});
    SDL_FRect whole{std::round(area.X), std::round(area.Y), 0, 0};
    whole.w = std::round(area.Right()) - whole.x;
    whole.h = std::round(area.Bottom()) - whole.y;
    SDL_Color rgba = ToSdl(color);
    SDL_SetRenderDrawBlendMode(_renderer.get(), ToSdl(blend));
    SDL_SetRenderDrawColor(_renderer.get(), rgba.r, rgba.g, rgba.b, rgba.a);
    SDL_RenderFillRectF(_renderer.get(), &whole);
}

void SdlCanvas::DrawFan(const Picture& picture, const Affine& place, Vector2 size, std::span<const Vector2> corners,
    Color tint, Blend blend) {
    Use();
    SDL_Texture* texture = nullptr;
    Vector2 first, whole;  // where the picture's body lies in the texture, as parts of it
    if (picture.Pixels) {
        texture = TextureFor(picture, DrawnSize(picture, place, size));
        SDL_SetTextureBlendMode(texture, ToSdl(blend));
        Rect around = picture.Around(picture.Size);
        Vector2 scale{picture.Source.Width / around.Width / static_cast<float>(picture.Pixels->Width),
            picture.Source.Height / around.Height / static_cast<float>(picture.Pixels->Height)};
        first = Vector2{picture.Source.X / static_cast<float>(picture.Pixels->Width),
                    picture.Source.Y / static_cast<float>(picture.Pixels->Height)} -
                Vector2{around.X, around.Y} * scale;
        whole = picture.Size * scale;
    }
    SDL_SetRenderDrawBlendMode(_renderer.get(), ToSdl(blend));
    auto vertex = [&](Vector2 corner) {
        Vector2 at = place * (corner * size), from = first + corner * whole;
        return SDL_Vertex{{at.X, at.Y}, ToSdl(tint), {from.X, from.Y}};
    };
    for (size_t i = 2; i < corners.size(); ++i) {
        SDL_Vertex triangle[] = {vertex(corners[0]), vertex(corners[i - 1]), vertex(corners[i])};
        SDL_RenderGeometry(_renderer.get(), texture, triangle, 3, nullptr, 0);
    }
}

}  // namespace Engine

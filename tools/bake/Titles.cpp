#include "Bake.h"
#include "Pixels.h"
#include "engine/Json.h"

#include <SDL.h>
#include <SDL_ttf.h>
#include <algorithm>
#include <memory>
#include <mutex>
#include <stdexcept>

// The game's name in golden letters that stand out from the title screen.

namespace {

constexpr int TitleDensity = 2;
constexpr int Outline = 7, Depth = 8, TitleMargin = 22;  // in design pixels

// Draws the letters into a cover that has room for their outline around them.
Cover Letters(const TitleArt& title, const fs::path& fontFile, int outline) {
    std::unique_ptr<TTF_Font, decltype(&TTF_CloseFont)> font(
        TTF_OpenFont(fontFile.c_str(), title.Size * TitleDensity), TTF_CloseFont);
    if (!font) throw std::runtime_error(TTF_GetError());
    int spacing = title.Spacing * TitleDensity, width = 0, margin = TitleMargin * TitleDensity;
    auto advanceOf = [&](size_t i) {
        int advance = 0;
        TTF_GlyphMetrics(font.get(), static_cast<Uint16>(title.Text[i]), nullptr, nullptr, nullptr, nullptr, &advance);
        return advance + spacing;
    };
    for (size_t i = 0; i < title.Text.size(); ++i) width += advanceOf(i);
    Cover cover{width + 2 * margin, TTF_FontHeight(font.get()) + 2 * margin, {}};
    cover.Values.resize(static_cast<size_t>(cover.Width * cover.Height));
    int left = margin - outline + spacing / 2, top = margin - outline;
    for (size_t i = 0; i < title.Text.size(); ++i) {
        int advance = advanceOf(i);
        TTF_SetFontOutline(font.get(), outline);
        std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> letter(
            TTF_RenderUTF8_Blended(font.get(), title.Text.substr(i, 1).c_str(), {255, 255, 255, 255}), SDL_FreeSurface);
        TTF_SetFontOutline(font.get(), 0);
        for (int y = 0; letter && y < letter->h; ++y)
            for (int x = 0; x < letter->w; ++x) {
                int toX = left + x, toY = top + y;
                if (toX < 0 || toY < 0 || toX >= cover.Width || toY >= cover.Height) continue;
                Uint32 pixel =
                    reinterpret_cast<const Uint32*>(static_cast<const char*>(letter->pixels) + y * letter->pitch)[x];
                float& value = cover.Values[static_cast<size_t>(toY * cover.Width + toX)];
                value = std::max(value, static_cast<float>(pixel >> 24) / 255);
            }
        left += advance;
    }
    return cover;
}

Made MakeTitle(const std::string& id, const TitleArt& title, const fs::path& font, const fs::path& folder) {
    static std::mutex oneAtATime;  // SDL_ttf isn't made for threads
    std::unique_lock lock(oneAtATime);
    if (!TTF_WasInit()) TTF_Init();
    Cover face = Letters(title, font, 0), edge = Letters(title, font, TitleDensity),
          body = Letters(title, font, Outline * TitleDensity);
    lock.unlock();

    // The gradient runs from the top of the letters to their feet.
    int top = face.Height, bottom = 0;
    for (int y = 0; y < face.Height; ++y)
        for (int x = 0; x < face.Width; ++x)
            if (face.Values[static_cast<size_t>(y * face.Width + x)] > 0.5f) top = std::min(top, y), bottom = y;

    Cover shadow = Blurred(body, 6 * TitleDensity);
    Pixels picture(face.Width, face.Height);
    const Pixel night = PixelOf("#050E18"), side = PixelOf("#2E0C0A"), front = PixelOf("#5E150F"),
                cream = PixelOf("#FFF2C8");
    const Pixel light = PixelOf("#FFF6D6"), middle = PixelOf("#FBC66C"), deep = PixelOf("#EE8E26");
    auto at = [&](const Cover& cover, int x, int y) {
        return y < 0 ? 0 : cover.Values[static_cast<size_t>(y * cover.Width + x)];
    };
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            float below = 0;
            for (int step = 1; step <= Depth * TitleDensity; ++step) below = std::max(below, at(body, x, y - step));
            float down = std::clamp(static_cast<float>(y - top) / static_cast<float>(bottom - top), 0.f, 1.f);
            Pixel gold = down < 0.5f ? light.Mix(middle, down * 2) : middle.Mix(deep, down * 2 - 1);
            picture.At(x, y) = (gold * at(face, x, y))
                                   .Over(cream * at(edge, x, y))
                                   .Over(front * at(body, x, y))
                                   .Over(side * below)
                                   .Over(night * (0.6f * at(shadow, x, y - Depth * TitleDensity)));
        }
    std::string file = "baked/titles/" + id + ".png";
    picture.SavePng(folder / file);
    Made made;
    made.Pictures["title/" + id] = {.File = file,
        .Size = {static_cast<float>(picture.Width) / TitleDensity, static_cast<float>(picture.Height) / TitleDensity}};
    return made;
}

}  // namespace

void AddTitles(std::vector<Task>& tasks, const ArtList& list, const Packages& packages) {
    for (const auto& [id, title] : list.Titles)
        tasks.push_back({"title " + id, Engine::WriteJson(title), {packages.TitleFont},
            [id = id, title = title, font = packages.TitleFont](
                const fs::path& folder) { return MakeTitle(id, title, font, folder); }});
}

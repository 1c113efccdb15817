#include "Figure.h"

#include <algorithm>
#include <cmath>

// An illustration: a hero in a place of his own, in its air and light, with whoever is there too. It is wide enough for
// tablets; phones show the middle. Its name is the hero's between "il_" and "_01".

namespace {

constexpr int Width = 1024, Height = 1420;  // as it is drawn
constexpr float Sharpness = 1.2f;
constexpr float FaceY = 0.47f, Tall = 0.69f;  // the hero's face, and the whole painting, as parts of the height

int Scaled(float size) { return static_cast<int>(std::lround(size * Sharpness)); }

float Brightness(const Pixel& pixel) { return 0.299f * pixel.R + 0.587f * pixel.G + 0.114f * pixel.B; }

// The air darkens what lies in the shade, and the light colours what is bright.
void Tone(Pixels& picture, const Pixel& air, const Pixel& light, float share) {
    for (Pixel& pixel : picture.Values) {
        if (pixel.A <= 0) continue;
        float bright = std::clamp(Brightness(pixel) / pixel.A, 0.f, 1.f);
        Pixel tone = air.Mix(light, bright * bright * (3 - 2 * bright)) * pixel.A;
        pixel = pixel.Mix(tone, share);
    }
}

void Draw(Pixels& scene, const Pixels& figure, float left, float top, float tall, bool isMirrored = false) {
    int high = static_cast<int>(std::lround(tall)), wide = high * figure.Width / figure.Height;
    int x0 = static_cast<int>(std::lround(left)), y0 = static_cast<int>(std::lround(top));
    Pixels drawn = figure.Resized(wide, high);
    for (int y = std::max(0, -y0); y < std::min(high, scene.Height - y0); ++y)
        for (int x = std::max(0, -x0); x < std::min(wide, scene.Width - x0); ++x) {
            Pixel& under = scene.At(x0 + x, y0 + y);
            under = drawn.At(isMirrored ? wide - 1 - x : x, y).Over(under);
        }
}

// A glow around a place, which is given as parts of the picture's size; `reach`, as a part of its width. It may have a
// disc in its middle, as the moon has.
void Shine(Pixels& scene, const Pixel& light, float x0, float y0, float reach, float strength, float disc = 0) {
    float width = static_cast<float>(scene.Width), height = static_cast<float>(scene.Height);
    for (int y = 0; y < scene.Height; ++y)
        for (int x = 0; x < scene.Width; ++x) {
            float away = std::hypot(static_cast<float>(x) - x0 * width, static_cast<float>(y) - y0 * height);
            float glow = std::max(0.f, 1 - away / (reach * width));
            glow = std::max(strength * glow * glow, std::clamp((disc * width - away) / 2, 0.f, 1.f));
            Pixel& pixel = scene.At(x, y);
            pixel = pixel + Pixel{light.R * (1 - pixel.R), light.G * (1 - pixel.G), light.B * (1 - pixel.B), 0} * glow;
        }
}

Pixels LoadPlace(const SceneArt& scene, const fs::path& images) {
    Pixels place = Pixels::Load(images / scene.Picture);
    float high = static_cast<float>(place.Height), wide = high * Width / Height;
    float left = scene.CentreX * (static_cast<float>(place.Width) - wide);
    return place.Resized(left, 0, wide, high, Scaled(Width), Scaled(Height));
}

}  // namespace

void AddIllustration(
    Made& made, const HeroArt& hero, const std::string& id, const fs::path& images, const fs::path& folder) {
    const SceneArt& scene = *hero.Scene;
    Pixel air = PixelOf(scene.Air), light = PixelOf(scene.Light);
    Pixels picture = LoadPlace(scene, images);
    float width = static_cast<float>(picture.Width), height = static_cast<float>(picture.Height);
    Tone(picture, air, light, scene.Tone);
    Shine(picture, light, 0.5f, FaceY, 0.62f, 0.55f);  // from behind the hero
    if (scene.Moon.size() == 2) Shine(picture, PixelOf("#FFF6DC"), scene.Moon[0], scene.Moon[1], 0.3f, 0.6f, 0.055f);
    for (const CompanionArt& companion : scene.Companions) {
        Pixels other = Pixels::Load(images / companion.Picture);
        Tone(other, air, light, companion.Air);
        if (companion.IsCut) FadeBelow(other, 0.3f);
        float tall = companion.Tall * height;
        float wide = tall * static_cast<float>(other.Width) / static_cast<float>(other.Height);
        Draw(
            picture, other, companion.X * width - wide / 2, companion.Foot * height - tall, tall, companion.IsMirrored);
    }
    Pixels figure = LoadFigure(images / hero.Picture, air, light, 0.45f);
    // Only the painting counts for the hero's face, not the room for the light around it.
    float painted = static_cast<float>(figure.Height - FigureMargin * FigureDensity), tall = Tall * height;
    float scale = tall / painted, margin = FigureMargin * FigureDensity * scale;
    float wide = (static_cast<float>(figure.Width) - 2 * FigureMargin * FigureDensity) * scale;
    float faceX = 0.5f * width, faceY = FaceY * height;
    FadeBelow(figure, 0.1f);
    Draw(picture, figure, faceX - hero.FaceX * wide - margin, faceY - hero.FaceY * tall - margin, tall + margin);

    std::string name = "il_" + id + "_01";
    auto save = [&](const std::string& kind, const Pixels& part, std::vector<float> size) {
        std::string file = "baked/heroes/" + name + "-" + kind + (kind == "illustration" ? ".jpg" : ".png");
        if (kind == "illustration")
            part.SaveJpeg(folder / file, 88);
        else
            part.SavePng(folder / file);
        made.Pictures["hero/" + name + "/" + kind] = {.File = file, .Size = std::move(size)};
    };
    save("illustration", picture, {Width, Height});
    float side = hero.FaceSide * tall * 1.15f;
    Pixels card = picture.Resized(faceX - side / 2, faceY - 0.4f * side * 298 / 240, side, side * 298 / 240, 324, 402);
    CutToCard(card);
    save("card", card, {240, 298});
    Pixels token = picture.Resized(faceX - side / 2, faceY - side * 0.48f, side, side, 150, 150);
    CutToToken(token);
    save("token", token, {116, 116});
    made.Pictures["hero/" + name] = made.Pictures["hero/" + id];
}

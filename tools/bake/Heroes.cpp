#include "Figure.h"
#include "engine/Json.h"

#include <algorithm>
#include <cctype>
#include <cmath>

// From each hero's painting come:
//     hero/NAME          the figure, for the menu, the story and the hero's own page
//     hero/NAME/stage    the same for the battle: smaller, its feet fading into the ring of light
//     hero/NAME/flash    that one in plain white, to show a hit
//     hero/NAME/card     the face, cut to lie between a card's ground and its frame
//     hero/NAME/portrait head and shoulders for a card that has the screen to itself
//     hero/NAME/token    the face, cut for the eight-sided frames of the turn order
// and for those with a scene of their own hero/il_NAME_01 with /illustration, /card and /token (see Scenes.cpp).
// Nearly all of them look to the right; the other side's are mirrored where they are shown.

namespace {

constexpr int Density = FigureDensity, Margin = FigureMargin;

float Luminance(const Pixel& p) { return 0.299f * p.R + 0.587f * p.G + 0.114f * p.B; }

// Lifts the shadows and strengthens the colours, so that a figure stands out from a dusky place.
void Brighten(Pixels& painting) {
    for (Pixel& pixel : painting.Values) {
        if (pixel.A <= 0) continue;
        Pixel plain = pixel * (1 / pixel.A);
        for (float* part : {&plain.R, &plain.G, &plain.B}) *part = std::pow(std::clamp(*part, 0.f, 1.f), 0.86f);
        float grey = Luminance(plain);
        for (float* part : {&plain.R, &plain.G, &plain.B}) *part = std::clamp(grey + (*part - grey) * 1.14f, 0.f, 1.f);
        pixel = {plain.R * pixel.A, plain.G * pixel.A, plain.B * pixel.A, pixel.A};
    }
}

// Whether the figure runs on beyond this side of its painting.
bool IsCut(const Pixels& painting, int x0, int y0, int stepX, int stepY) {
    int length = stepX ? painting.Width : painting.Height;
    float covered = 0;
    for (int i = 0; i < length; ++i) covered += painting.At(x0 + i * stepX, y0 + i * stepY).A;
    return covered > 0.03f * static_cast<float>(length);
}

// Where a painting is cut, the figure fades instead of ending like a torn page.
struct Cuts {
    explicit Cuts(const Pixels& painting)
        : Left(IsCut(painting, 0, 0, 0, 1)),
          Right(IsCut(painting, painting.Width - 1, 0, 0, 1)),
          Top(IsCut(painting, 0, 0, 1, 0)) {}

    void Fade(Pixels& figure, float sides, float top) const {
        auto fade = [](bool isCut, int inside, float over) {
            return isCut ? std::clamp(static_cast<float>(inside) / over, 0.f, 1.f) : 1.f;
        };
        constexpr int edge = Margin * Density;
        for (int y = 0; y < figure.Height; ++y)
            for (int x = 0; x < figure.Width; ++x) {
                float left = fade(Left, x - edge, sides), right = fade(Right, figure.Width - 1 - edge - x, sides);
                figure.At(x, y) = figure.At(x, y) * (left * right * fade(Top, y - edge, top));
            }
    }
    bool Left, Right, Top;
};

// A rim of lamplight around the figure, and a wider glow in its faction's colour.
Pixels WithLight(const Pixels& painting, const Pixel& faction, const Pixel& factionLight, float strength) {
    int width = painting.Width + 2 * Margin, height = painting.Height + Margin;
    Pixels figure = painting.Resized(
        -Margin, -Margin, static_cast<float>(width), static_cast<float>(height), width * Density, height * Density);
    Cover solid = figure.Opacity();
    for (float& value : solid.Values) value *= value;  // smoke and sparks carry no rim
    Cover rim = Blurred(solid, 2.6f), glow = Blurred(std::move(solid), 11);
    Pixel rimColor = PixelOf("#FFF4DC").Mix(factionLight, 0.5f), glowColor = faction.Mix(factionLight, 0.4f);

    for (int y = 0; y < figure.Height; ++y)
        for (int x = 0; x < figure.Width; ++x) {
            size_t i = static_cast<size_t>(y * figure.Width + x);
            Pixel light = (rimColor * std::min(1.f, rim.Values[i] * 4.5f))
                              .Over(glowColor * (0.8f * std::min(1.f, glow.Values[i] * 1.9f)));
            figure.Values[i] = figure.Values[i].Over(light * strength);
        }
    Cuts(painting).Fade(figure, 32, 20);
    return figure;
}

// Cuts the picture to a box with slanted corners, all in parts of its width.
void CutTo(Pixels& picture, float inset, float upperCut, float lowerCut) {
    float width = static_cast<float>(picture.Width), height = static_cast<float>(picture.Height);
    inset *= width;
    for (int row = 0; row < picture.Height; ++row)
        for (int column = 0; column < picture.Width; ++column) {
            float x = static_cast<float>(column) + 0.5f, y = static_cast<float>(row) + 0.5f;
            x = std::min(x, width - x) - inset;
            float above = y - inset, below = height - y - inset;
            float inside = std::min(
                {x, above, below, (x + above - upperCut * width) * 0.7071f, (x + below - lowerCut * width) * 0.7071f});
            picture.At(column, row) = picture.At(column, row) * std::clamp(inside + 0.5f, 0.f, 1.f);
        }
}

}  // namespace

Pixels LoadFigure(const fs::path& source, const Pixel& color, const Pixel& light, float strength) {
    Pixels painting = Pixels::Load(source);
    Brighten(painting);
    return WithLight(painting, color, light, strength);
}

void FadeBelow(Pixels& figure, float share) {
    float length = static_cast<float>(figure.Height) * share;
    for (int y = 0; y < figure.Height; ++y) {
        float seen = std::min(1.f, (static_cast<float>(figure.Height - y) - 0.5f) / length);
        for (int x = 0; x < figure.Width; ++x) figure.At(x, y) = figure.At(x, y) * (seen * seen * (3 - 2 * seen));
    }
}

void CutToCard(Pixels& picture) { CutTo(picture, 6 / 240.f, 28 / 240.f, 16 / 240.f); }
void CutToToken(Pixels& picture) { CutTo(picture, 4 / 116.f, 31 / 116.f, 31 / 116.f); }

namespace {

Made MakeHero(const HeroArt& hero, const std::string& id, const fs::path& source, const Pixel& faction,
    const Pixel& factionLight, const fs::path& images, const fs::path& folder) {
    Pixels painting = Pixels::Load(source), figure = LoadFigure(source, faction, factionLight);
    float width = static_cast<float>(painting.Width), height = static_cast<float>(painting.Height);

    Made made;
    auto save = [&](const std::string& kind, const Pixels& picture, std::vector<float> size,
                    std::vector<float> overhang) {
        std::string file = "baked/heroes/" + id + (kind.empty() ? "" : "-" + kind) + ".png";
        picture.SavePng(folder / file);
        made.Pictures["hero/" + id + (kind.empty() ? "" : "/" + kind)] = {
            .File = file, .Size = std::move(size), .Overhang = std::move(overhang)};
    };
    // `tall`: the painting's height in design pixels. `pixels`: the same as it is stored.
    auto saveFigure = [&](const std::string& kind, const Pixels& picture, float tall, float pixels) {
        float scale = pixels / height / Density, over = Margin * tall / height;
        save(kind,
            picture.Resized(static_cast<int>(std::lround(static_cast<float>(picture.Width) * scale)),
                static_cast<int>(std::lround(static_cast<float>(picture.Height) * scale))),
            {width * tall / height, tall}, {over, over, over, 0});
    };

    Pixels stage = figure;
    Cuts(painting).Fade(stage, static_cast<float>(stage.Width) / 8, 20);  // so small, it would end hard otherwise
    FadeBelow(stage, 0.2f);
    saveFigure("stage", stage, 205, 340);
    for (Pixel& pixel : stage.Values) pixel = {pixel.A, pixel.A, pixel.A, pixel.A};
    saveFigure("flash", stage, 205, 170);

    // The face's middle stands at 50 and 37 % of the card.
    float side = hero.FaceSide * height;
    float faceX = (hero.FaceX * width + Margin) * Density, faceY = (hero.FaceY * height + Margin) * Density;
    float wide = side * Density, tall = wide * 298 / 240;
    auto saveCard = [&](const std::string& kind, float more, int pixelsWide, int pixelsTall) {
        Pixels card = figure.Resized(
            faceX - wide * more / 2, faceY - 0.37f * tall * more, wide * more, tall * more, pixelsWide, pixelsTall);
        CutToCard(card);
        save(kind, card, {240, 298}, {});
    };
    saveCard("card", 1, 324, 402);
    // A face alone would be blurred there. More than the painting has below it can't be shown.
    float below = static_cast<float>(figure.Height) - faceY;
    saveCard("portrait", std::clamp(below / (0.63f * tall), 1.f, 1.45f), 470, 584);
    Pixels token = figure.Resized(faceX - wide / 2, faceY - wide * 0.46f, wide, wide, 150, 150);
    CutToToken(token);
    save("token", token, {116, 116}, {});

    Cuts(painting).Fade(figure, static_cast<float>(figure.Width) / 6, 20);
    FadeBelow(figure, 0.08f);
    saveFigure("", figure, 600, 760);
    if (hero.Scene) AddIllustration(made, hero, id, images, folder);
    return made;
}

}  // namespace

void AddHeroes(std::vector<Task>& tasks, const ArtList& list, const Packages& packages, const Engine::Theme& theme) {
    for (const HeroArt& hero : list.Heroes) {
        std::string id = hero.Name;
        std::transform(id.begin(), id.end(), id.begin(), [](unsigned char c) { return std::tolower(c); });
        fs::path images = packages.Core / "images", source = images / hero.Picture;
        std::vector<fs::path> sources{source};
        if (hero.Scene) {
            sources.push_back(images / hero.Scene->Picture);
            for (const CompanionArt& companion : hero.Scene->Companions) sources.push_back(images / companion.Picture);
        }
        std::string color = theme.GetHex(hero.Faction), light = theme.GetHex(hero.Faction + " light");
        tasks.push_back({"hero " + id, Engine::WriteJson(hero) + color + light, sources, [=](const fs::path& folder) {
                             return MakeHero(hero, id, source, PixelOf(color), PixelOf(light), images, folder);
                         }});
    }
}

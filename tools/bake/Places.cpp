#include "Bake.h"
#include "Pixels.h"
#include "engine/Json.h"

#include <algorithm>
#include <array>
#include <stdexcept>

// Landscapes as they lie behind the screens: place/USE. All of them stand in the same dusk, from dark blue in the
// shadows to lamplight in the brightest places.

namespace {

struct Dusk {
    float Brightness;
    const char* Color;
};
constexpr Dusk Dusks[] = {
    {0, "#07101E"}, {0.22f, "#102E42"}, {0.45f, "#265C6C"}, {0.66f, "#C4785C"}, {0.82f, "#FABA70"}, {1, "#FFF0C4"}};

std::array<Pixel, 256> DuskByBrightness() {
    std::array<Pixel, 256> table;
    size_t next = 1;
    for (size_t i = 0; i < table.size(); ++i) {
        float brightness = static_cast<float>(i) / 255;
        while (brightness > Dusks[next].Brightness) ++next;
        const Dusk &below = Dusks[next - 1], &above = Dusks[next];
        table[i] =
            PixelOf(below.Color)
                .Mix(PixelOf(above.Color), (brightness - below.Brightness) / (above.Brightness - below.Brightness));
    }
    return table;
}

void Blur(Pixels& picture, float radius) {
    for (float Pixel::* part : {&Pixel::R, &Pixel::G, &Pixel::B}) {
        Cover cover{picture.Width, picture.Height, std::vector<float>(picture.Values.size())};
        for (size_t i = 0; i < picture.Values.size(); ++i) cover.Values[i] = picture.Values[i].*part;
        cover = Blurred(std::move(cover), radius);
        for (size_t i = 0; i < picture.Values.size(); ++i) picture.Values[i].*part = cover.Values[i];
    }
}

void Patch(Pixels& picture, const std::vector<int>& patch) {
    constexpr float soft = 8;  // how wide its edges are
    int x = patch.at(0), y = patch.at(1), width = patch.at(2), height = patch.at(3), fromX = patch.at(4),
        fromY = patch.at(5);
    if (std::min({x, y, fromX, fromY}) < 0 || std::max(x, fromX) + width > picture.Width ||
        std::max(y, fromY) + height > picture.Height)
        throw std::runtime_error("a patch lies outside of the painting");
    const Pixels before = picture;
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
            auto fromEdge = static_cast<float>(std::min({column, row, width - 1 - column, height - 1 - row}));
            Pixel& pixel = picture.At(x + column, y + row);
            pixel = pixel.Mix(before.At(fromX + column, fromY + row), std::min(1.f, (fromEdge + 0.5f) / soft));
        }
}

Made MakePlace(const PlaceArt& place, const fs::path& source, const fs::path& folder) {
    constexpr int width = 720, height = 1280, spare = 8;  // what the blur darkens at the edges is cut off
    Pixels picture = Pixels::Load(source);
    for (const auto& patch : place.Patches) Patch(picture, patch);
    float scale = static_cast<float>(picture.Height) / height, wide = width * scale;
    float left = std::clamp(place.CentreX * (static_cast<float>(picture.Width) - wide), spare * scale,
        static_cast<float>(picture.Width) - wide - spare * scale);
    picture = picture.Resized(left - spare * scale, spare * scale, wide + 2 * spare * scale,
        static_cast<float>(picture.Height) - 2 * spare * scale, width + 2 * spare, height + 2 * spare);
    static const std::array<Pixel, 256> dusk = DuskByBrightness();
    for (Pixel& pixel : picture.Values) {
        float brightness = 0.299f * pixel.R + 0.587f * pixel.G + 0.114f * pixel.B;
        pixel = pixel.Mix(dusk[static_cast<size_t>(std::clamp(brightness, 0.f, 1.f) * 255)], 0.62f);
    }
    if (place.Blur > 0) Blur(picture, place.Blur);
    Pixels cut(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) cut.At(x, y) = picture.At(x + spare, y + spare);

    std::string file = "baked/places/" + place.Use + ".jpg";
    cut.SaveJpeg(folder / file, 90);
    Made made;
    made.Pictures["place/" + place.Use] = {.File = file, .Size = {width, height}};
    return made;
}

}  // namespace

void AddPlaces(std::vector<Task>& tasks, const ArtList& list, const Packages& packages) {
    for (const PlaceArt& place : list.Landscapes) {
        fs::path source = packages.Core / "images" / place.Picture;
        tasks.push_back({"place " + place.Use, Engine::WriteJson(place), {source},
            [=](const fs::path& folder) { return MakePlace(place, source, folder); }});
    }
}

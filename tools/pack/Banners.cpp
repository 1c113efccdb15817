#include "tools/pack/Banners.h"

#include "tools/bake/Pixels.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <optional>

namespace fs = std::filesystem;

namespace {

constexpr int Width = 744, Height = 936;  // of the card on the summoning screen, a little sharper than it is drawn

// Where the heroes stand: the middle and the upper end, and how tall they are, as parts of the banner's height.
struct Stand {
    float X, Top, Tall;
    bool IsMirrored;
};
constexpr Stand Stands[] = {{0.5f, 0.07f, 0.72f, false}, {0.19f, 0.14f, 0.56f, false}, {0.81f, 0.14f, 0.56f, true}};

// The hero's left upper corner, and how tall it is, in pixels.
void Draw(Pixels& banner, const Pixels& hero, int left, int top, int tall, bool isMirrored = false) {
    int wide = tall * hero.Width / hero.Height;
    Pixels figure = hero.Resized(wide, tall);
    for (int y = 0; y < std::min(tall, banner.Height - top); ++y)
        for (int x = std::max(0, -left); x < std::min(wide, banner.Width - left); ++x) {
            Pixel& under = banner.At(left + x, top + y);
            under = figure.At(isMirrored ? wide - 1 - x : x, y).Over(under);
        }
}

void Draw(Pixels& banner, const Pixels& hero, const Stand& stand) {
    int tall = static_cast<int>(stand.Tall * Height), wide = tall * hero.Width / hero.Height;
    Draw(banner, hero, static_cast<int>(stand.X * Width) - wide / 2, static_cast<int>(stand.Top * Height), tall,
        stand.IsMirrored);
}

std::string ToJpeg(const Pixels& picture, const fs::path& file) {
    picture.SaveJpeg(file, 90);
    std::ifstream saved(file, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(saved), {});
    saved.close();
    fs::remove(file);
    return bytes;
}

}  // namespace

std::map<std::string, std::string> MakeBanner(const std::string& name, const BannerArt& art, const fs::path& baked) {
    auto fileOf = [&](const std::string& hero) { return baked / "heroes" / (hero + ".png"); };
    fs::path place = baked / "places" / (art.Place + ".jpg");
    if (!fs::exists(place) ||
        !std::ranges::all_of(art.Heroes, [&](const auto& hero) { return fs::exists(fileOf(hero)); }))
        return {};
    Pixels landscape = Pixels::Load(place);
    float wide = static_cast<float>(landscape.Width);
    Pixels banner = landscape.Resized(0, wide * 0.25f, wide, wide * Height / Width, Width, Height);
    for (size_t i = std::min(art.Heroes.size(), std::size(Stands)); i-- > 0;)
        Draw(banner, Pixels::Load(fileOf(art.Heroes[i])), Stands[i]);
    // The thumbnail shows the faces.
    Pixels thumbnail = banner.Resized(Width * 0.06f, Height * 0.09f, Width * 0.88f, Width * 0.88f * 0.52f, 408, 212);
    fs::path spare = baked / (name + ".jpg");
    return {{name + ".jpg", ToJpeg(banner, spare)}, {name + "_Thumbnail.jpg", ToJpeg(thumbnail, spare)}};
}

std::map<std::string, std::string> MakeEventBanners(const EventArt& art, const fs::path& baked) {
    fs::path file = baked / "heroes" / (art.Hero + ".png");
    if (!fs::exists(file)) return {};
    Pixels hero = Pixels::Load(file);
    std::map<std::string, std::string> made;
    // Without a distance from the right, the hero stands in the middle.
    auto make = [&](const std::string& name, const std::string& place, int width, int height, float dark, int tall,
                    int top, std::optional<int> right) {
        fs::path ground = baked / "places" / (place + ".jpg");
        if (place.empty() || !fs::exists(ground)) return;
        Pixels landscape = Pixels::Load(ground);
        auto wide = static_cast<float>(landscape.Width), high = static_cast<float>(landscape.Height);
        float ratio = static_cast<float>(width) / static_cast<float>(height);
        float w = std::min(wide, high * ratio), h = w / ratio;
        Pixels banner = landscape.Resized((wide - w) / 2, (high - h) / 2, w, h, width, height);
        for (Pixel& pixel : banner.Values) pixel = pixel.Mix({0, 0, 0, 1}, dark);
        int across = tall * hero.Width / hero.Height;
        Draw(banner, hero, right ? width - *right - across : (width - across) / 2, top, tall);
        made[name + ".jpg"] = ToJpeg(banner, baked / (name + ".jpg"));
    };
    make("banner", art.Place, 1280, 352, 0.12f, 620, 10, 40);
    make("banner_bg", art.Place, 1440, 720, 0.1f, 820, 130, 60);
    make("banner_store", art.Store, 1440, 720, 0.1f, 820, 130, 60);
    make("banner_offer", art.Place, 900, 900, 0, 760, 120, {});
    make("banner_offer_store", art.Store, 900, 900, 0, 760, 120, {});
    return made;
}

#include "Bake.h"
#include "Pixels.h"
#include "engine/Json.h"

#include <algorithm>
#include <cmath>

// Spells, bursts and missiles: magic/NAME/1, magic/NAME/2 … in one file, or magic/NAME when it is a single picture.
// Missiles fly upwards.

namespace {

Made MakeMagic(const std::string& id, float scale, const std::vector<fs::path>& sources, const fs::path& folder) {
    std::vector<Pixels> frames;
    for (const fs::path& source : sources) frames.push_back(Pixels::Load(source));
    int width = 0, height = 0;  // a few frames are smaller than the rest; all share one middle
    for (const Pixels& frame : frames) width = std::max(width, frame.Width), height = std::max(height, frame.Height);
    int wide = static_cast<int>(std::lround(static_cast<float>(width) * scale));
    int tall = static_cast<int>(std::lround(static_cast<float>(height) * scale));

    int across = static_cast<int>(
        std::ceil(std::sqrt(static_cast<float>(frames.size() * static_cast<size_t>(tall)) / static_cast<float>(wide))));
    int rows = (static_cast<int>(frames.size()) + across - 1) / across;
    Pixels sheet(across * (wide + 2), rows * (tall + 2));  // a gap, so that neighbours don't bleed into each other
    std::string file = "baked/magic/" + id + ".png";
    Made made;
    for (int i = 0; i < static_cast<int>(frames.size()); ++i) {
        const Pixels& frame = frames[static_cast<size_t>(i)];
        Pixels drawn =
            frame.Resized(static_cast<float>(frame.Width - width) / 2, static_cast<float>(frame.Height - height) / 2,
                static_cast<float>(width), static_cast<float>(height), wide, tall);
        int left = i % across * (wide + 2), top = i / across * (tall + 2);
        for (int y = 0; y < tall; ++y)
            for (int x = 0; x < wide; ++x) sheet.At(left + x, top + y) = drawn.At(x, y);
        made.Pictures["magic/" + id + (frames.size() > 1 ? "/" + std::to_string(i + 1) : "")] = {.File = file,
            .Size = {static_cast<float>(wide), static_cast<float>(tall)},
            .Source = {
                static_cast<float>(left), static_cast<float>(top), static_cast<float>(wide), static_cast<float>(tall)}};
    }
    sheet.SavePng(folder / file);
    return made;
}

}  // namespace

void AddMagic(std::vector<Task>& tasks, const ArtList& list, const Packages& packages) {
    for (const auto& [id, art] : list.Magic) {
        std::vector<fs::path> sources;
        auto frame = [&packages, &name = art.Frames](
                         const std::string& number) { return packages.Core / "images" / (name + number + ".png"); };
        for (int i = 1; fs::exists(frame(std::to_string(i))); ++i) sources.push_back(frame(std::to_string(i)));
        if (sources.empty()) sources.push_back(frame(""));
        tasks.push_back({"magic " + id, Engine::WriteJson(art), sources,
            [=, id = id, art = art](const fs::path& folder) { return MakeMagic(id, art.Scale, sources, folder); }});
    }
}

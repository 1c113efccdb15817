#include "Bake.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <fstream>
#include <iterator>
#include <set>

// Icons stay drawings, so that they are sharp at any size:
//     icon/NAME    white with a dark outline, to be tinted: for buttons, cards and pictures
//     flat/NAME    plain white, to be tinted: for paper
// and under their own names the painted ones, with an outline.

namespace {

// The package's icons are one path each in a frame of 512; it takes the place of PATH. The theme fills in the tones.
constexpr std::string_view Outlined =
    R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="-16 -16 544 544">
<defs><linearGradient id="f" x1="0%" y1="0%" x2="0%" y2="100%">
<stop offset="0" stop-color="{light}"/><stop offset="0.5" stop-color="{}"/><stop offset="1" stop-color="{deep}"/>
</linearGradient></defs>
<path d="PATH" fill="#24140F" stroke="#24140F" stroke-width="26" stroke-linejoin="round"/>
<path d="PATH" fill="url(#f)"/></svg>
)svg";
constexpr std::string_view Flat =
    R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 512 512">
<path d="PATH" fill="#fff"/></svg>
)svg";

void Write(const fs::path& file, std::string drawing, const std::string& path) {
    for (size_t at = 0; (at = drawing.find("PATH", at)) != drawing.npos; at += path.size())
        drawing.replace(at, 4, path);
    WriteText(file, drawing);
}

Made MakeIcons(const ArtList& list, const fs::path& source, const fs::path& folder) {
    std::ifstream file(source, std::ios::binary);
    std::string text{std::istreambuf_iterator<char>(file), {}}, problem;
    Engine::JsonValue package = Engine::JsonValue::Parse(text, &problem);
    const Engine::JsonValue* icons = package.Find("icons");
    if (!icons) throw std::runtime_error(source.filename().string() + " lists no icons " + problem);

    std::set<std::string> drawn, missing;
    auto draw = [&](const std::string& name) {
        if (drawn.count(name)) return true;
        const Engine::JsonValue* icon = icons->Find(name);
        const Engine::JsonValue* body = icon ? icon->Find("body") : nullptr;
        size_t start = body ? body->Text.find(" d=\"") : std::string::npos;
        if (start == std::string::npos) return missing.insert(name), false;
        start += 4;
        std::string path = body->Text.substr(start, body->Text.find('"', start) - start);
        Write(folder / "baked/icons" / (name + ".svg"), std::string(Outlined), path);
        Write(folder / "baked/icons" / (name + "-flat.svg"), std::string(Flat), path);
        drawn.insert(name);
        return true;
    };

    Made made;
    auto entry = [](const std::string& file, const std::string& tones, float size = 64) {
        return PictureEntry{.File = "baked/icons/" + file + ".svg", .Tones = tones, .Size = {size, size}};
    };
    for (const std::string& name : list.Icons) {
        if (!draw(name)) continue;
        made.Pictures["icon/" + name] = entry(name, "white");
        made.Pictures["flat/" + name] = entry(name + "-flat", "");
    }
    for (const auto& [id, painted] : list.Painted)
        if (draw(painted.Icon)) made.Pictures[id] = entry(painted.Icon, painted.Tones, painted.Size);
    for (const std::string& name : missing) Engine::Log::Warning("The icon package has no {}", name);
    return made;
}

}  // namespace

void AddIcons(std::vector<Task>& tasks, const ArtList& list, const Packages& packages) {
    if (list.Icons.empty() && list.Painted.empty()) return;
    ArtList wanted{.Icons = list.Icons, .Painted = list.Painted};
    tasks.push_back({"icons", Engine::WriteJson(wanted), {packages.Icons},
        [=](const fs::path& folder) { return MakeIcons(wanted, packages.Icons, folder); }});
}

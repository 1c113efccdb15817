#include "engine/Pictures.h"

#include "engine/Content.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Theme.h"

#include <cmath>
#include <future>
#include <map>
#include <queue>
#include <thread>

namespace Engine {

namespace {

Picture::Border BorderOf(const std::vector<float>& sides) {
    return sides.size() == 4 ? Picture::Border{sides[0], sides[1], sides[2], sides[3]} : Picture::Border{};
}

std::string Fill(std::string_view drawing, const std::string& tones, const Theme& theme) {
    std::string filled;
    for (size_t open; (open = drawing.find('{')) != drawing.npos;) {
        size_t close = std::min(drawing.find('}', open), drawing.size() - 1);
        std::string_view tone = drawing.substr(open + 1, close - open - 1);
        filled.append(drawing.substr(0, open));
        filled += theme.GetHex(tone.empty() ? tones : Format("{} {}", tones, tone));
        drawing.remove_prefix(close + 1);
    }
    return filled.append(drawing);
}

}  // namespace

void Pictures::AddIndex(std::string_view file) {
    auto text = _content->Read(file);
    if (!text) {
        Log::Info("There is no {}: the client does without its pictures", file);
        _lacksIndex = true;
        return;
    }
    JsonReading how{
        .Warn = [file](std::string_view problem) { Log::Error("{}: {}", file, problem); }, .IsContent = true};
    if (auto index = ReadJson<Dictionary<std::string, PictureEntry>>(*text, how))
        for (auto& [id, entry] : *index) _known[id] = {std::move(entry), {}, {}};
}

std::vector<std::string> Pictures::Ids() const {
    std::vector<std::string> ids;
    for (auto& [id, known] : _known) ids.push_back(id);
    return ids;
}

void Pictures::SetSharpness(float sharpness) {
    if (sharpness == _sharpness) return;
    _sharpness = sharpness;
    for (auto& [id, known] : _known)
        if (known.Kept) Load(known.Entry, *known.Kept);
    std::erase_if(_textures, [](const auto& texture) { return texture.second.expired(); });
}

Sprite Pictures::Get(std::string_view id) {
    Known* known = _known.Find(id);
    if (known)
        if (Sprite loaded = known->Loaded.lock()) return loaded;
    auto picture = std::make_shared<Picture>();
    if (!known || !Load(known->Entry, *picture)) {
        if (!_lacksIndex && _missing.emplace(id).second) Log::Warning("There is no picture {}", id);
        return nullptr;
    }
    known->Loaded = picture;
    if (known->IsDrawing()) known->Kept = picture;
    return picture;
}

const Picture& Pictures::InLook(const Picture& picture, PictureLook look) {
    if (look == PictureLook::Plain) return picture;
    Sprite& other = look == PictureLook::White ? picture.White : picture.Gray;
    if (other) return *other;
    for (auto& [id, known] : _known) {
        if (known.Loaded.lock().get() != &picture) continue;
        std::string otherId = Format("{} {}", id, EnumInfoOf(look).NameOf(static_cast<int>(look)));
        PictureEntry entry = known.Entry;
        entry.Look = look;
        _known[otherId] = {std::move(entry), {}, {}};
        other = Get(otherId);
        break;
    }
    if (!other) other = Sprite(Sprite(), &picture);
    return *other;
}

bool Pictures::Load(const PictureEntry& entry, Picture& picture) {
    auto texture = LoadTexture(entry);
    if (!texture) return false;
    picture.Source = {0, 0, static_cast<float>(texture->Width), static_cast<float>(texture->Height)};
    picture.Pixels = std::move(texture);
    if (entry.Source.size() == 4) picture.Source = {entry.Source[0], entry.Source[1], entry.Source[2], entry.Source[3]};
    picture.Size = picture.Source.Size();
    if (entry.Size.size() == 2) picture.Size = {entry.Size[0], entry.Size[1]};
    if (entry.Pivot.size() == 2) picture.Pivot = {entry.Pivot[0], entry.Pivot[1]};
    picture.Slice = BorderOf(entry.Slice);
    picture.Overhang = BorderOf(entry.Overhang);
    return true;
}

std::shared_ptr<Texture> Pictures::LoadTexture(const PictureEntry& entry) {
    auto& known = _textures[NameOf(entry)];
    if (auto loaded = known.lock()) return loaded;
    auto texture = _graphics->LoadTexture(BytesOf(entry), PixelsOf(entry), entry.Look);
    known = texture;
    return texture;
}

// Only drawings are made to measure.
Vector2 Pictures::PixelsOf(const PictureEntry& entry) const {
    if (entry.Size.size() != 2 || !entry.File.ends_with(".svg")) return {};
    Picture::Border over = BorderOf(entry.Overhang);
    return {std::ceil((entry.Size[0] + over.Left + over.Right) * _sharpness),
        std::ceil((entry.Size[1] + over.Top + over.Bottom) * _sharpness)};
}

std::string Pictures::NameOf(const PictureEntry& entry) const {
    Vector2 size = PixelsOf(entry);
    return Format("{} {} {}x{} {}", entry.File, entry.Tones, size.X, size.Y, static_cast<int>(entry.Look));
}

std::string Pictures::BytesOf(const PictureEntry& entry) const {
    std::string bytes = _content->Read(entry.File).value_or("");
    return entry.Tones.empty() ? bytes : Fill(bytes, entry.Tones, *_theme);
}

std::vector<std::shared_ptr<Texture>> Pictures::ReadTogether(const std::set<std::string_view>& ids) {
    std::map<std::string, const PictureEntry*> missing;  // by the names of their textures
    for (std::string_view id : ids)
        if (const Known* known = _known.Find(id))
            if (std::string name = NameOf(known->Entry); _textures[name].expired()) missing[name] = &known->Entry;

    std::vector<std::shared_ptr<Texture>> textures;
    std::queue<std::future<Graphics::TextureMaker>> readings;  // few at a time: each takes much memory
    auto next = missing.begin();
    for (const auto& [name, entry] : missing) {
        for (; next != missing.end() && readings.size() <= std::thread::hardware_concurrency(); ++next)
            readings.push(std::async(&Graphics::ReadPicture, _graphics.get(), BytesOf(*next->second),
                PixelsOf(*next->second), next->second->Look));
        _textures[name] = textures.emplace_back(readings.front().get()());
        readings.pop();
    }
    return textures;
}

}  // namespace Engine

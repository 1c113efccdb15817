#include "engine/Pictures.h"

#include "engine/Content.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <cmath>

namespace Engine {

void Pictures::AddIndex(std::string_view file) {
    auto text = _content->Read(file);
    if (!text) return;
    JsonReading how{.Warn = [file](std::string_view problem) { Log::Error("{}: {}", file, problem); },
                    .IsContent = true};
    if (auto index = ReadJson<Dictionary<std::string, PictureEntry>>(*text, how))
        for (auto& [id, entry] : *index) _entries[id] = std::move(entry);
    else
        Log::Error("{} isn't JSON", file);
}

bool Pictures::Has(std::string_view id) { return _entries.Contains(id); }

Sprite Pictures::Get(std::string_view id) {
    auto& known = _loaded[std::string(id)];
    if (Sprite loaded = known.lock()) return loaded;
    const PictureEntry* entry = _entries.Find(id);
    std::shared_ptr<Texture> texture = entry ? Load(*entry) : nullptr;
    if (!texture) {
        Log::Warning("There is no picture {}", id);
        return nullptr;
    }
    auto picture = std::make_shared<Picture>();
    picture->Pixels = texture;
    Vector2 pixels{static_cast<float>(texture->Width), static_cast<float>(texture->Height)};
    picture->Source = {0, 0, pixels.X, pixels.Y};
    if (entry->Source.size() == 4)
        picture->Source = {entry->Source[0], entry->Source[1], entry->Source[2], entry->Source[3]};
    picture->Size = picture->Source.Size();
    if (entry->Size.size() == 2) picture->Size = {entry->Size[0], entry->Size[1]};
    if (entry->Pivot.size() == 2) picture->Pivot = {entry->Pivot[0], entry->Pivot[1]};
    if (entry->Slice.size() == 4) picture->Slice = {entry->Slice[0], entry->Slice[1], entry->Slice[2], entry->Slice[3]};
    known = picture;
    return picture;
}

std::shared_ptr<Texture> Pictures::Load(const PictureEntry& entry) {
    auto& known = _files[entry.File];
    if (auto loaded = known.lock()) return loaded;
    auto bytes = _content->Read(entry.File);
    if (!bytes) return nullptr;
    Vector2 size;  // only drawings are made to measure
    if (entry.Size.size() == 2) size = {std::ceil(entry.Size[0] * _sharpness), std::ceil(entry.Size[1] * _sharpness)};
    auto texture = _graphics->LoadTexture(*bytes, size);
    known = texture;
    return texture;
}

}  // namespace Engine

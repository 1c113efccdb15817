#pragma once

#include "engine/Canvas.h"
#include "engine/Container.h"

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Engine {

class Content;
class Theme;

// A picture that a component shows, null when there is none. Layouts name it by its id.
using Sprite = std::shared_ptr<const Picture>;

namespace Detail {
template <>
struct CustomField<Sprite> {
    static constexpr FieldType Describe() { return {.Kind = FieldKind::Picture, .Size = sizeof(Sprite)}; }
};
}  // namespace Detail

// Where a picture lies. Numbers in design pixels, but `Source` in those of the file.
struct PictureEntry {
    std::string File;
    std::string Tones;            // of a drawing: "Fire" fills {} with the theme's "Fire", and {deep} with "Fire deep"
    std::vector<float> Size;      // width, height
    std::vector<float> Slice;     // the borders left, top, right, bottom that keep their size
    std::vector<float> Overhang;  // left, top, right, bottom: how far shadow and ornaments reach beyond the size
    std::vector<float> Pivot;     // the point that stands at a sprite's position, as parts of the size
    std::vector<float> Source;    // x, y, width, height; nothing means the whole file
    PictureLook Look = PictureLook::Plain;
    RECORD(PictureEntry, File, Tones, Size, Slice, Overhang, Pivot, Source, Look)
};

// Finds pictures by id and loads them when they are first wanted. Pictures of one file share its texture. Drawings are
// small and stay; everything else goes when nobody shows it any more.
class Pictures : public Service {
public:
    // Null, with a warning the first time, when there is no such picture.
    Sprite Get(std::string_view id);
    // Reads the files of many at once, on all cores. While somebody holds what comes back, `Get` has them at hand.
    std::vector<std::shared_ptr<Texture>> ReadTogether(const std::set<std::string_view>& ids);
    // The same picture in white or gray, for flashes and the fallen. One that no file holds stays as it is.
    const Picture& InLook(const Picture& picture, PictureLook look);
    bool Has(std::string_view id) const { return _known.Contains(id); }
    std::vector<std::string> Ids() const;
    // Adds the pictures of an index file, such as "pictures.json".
    void AddIndex(std::string_view file);
    // How many pixels a design pixel has on this screen. Drawings are made as sharp as that, those on the screen anew.
    void SetSharpness(float sharpness);

private:
    struct Known {
        PictureEntry Entry;
        std::weak_ptr<Picture> Loaded;
        std::shared_ptr<Picture> Kept;

        bool IsDrawing() const { return Entry.File.ends_with(".svg"); }
    };

    bool Load(const PictureEntry& entry, Picture& picture);
    std::shared_ptr<Texture> LoadTexture(const PictureEntry& entry);
    Vector2 PixelsOf(const PictureEntry& entry) const;
    std::string NameOf(const PictureEntry& entry) const;  // the texture's
    std::string BytesOf(const PictureEntry& entry) const;

    Inject<Content> _content;
    Inject<Graphics> _graphics;
    Inject<Theme> _theme;
    float _sharpness = 1;
    Dictionary<std::string, Known> _known;
    std::set<std::string, std::less<>> _missing;  // told already
    bool _lacksIndex = false;                     // so that many are missing, which isn't told one by one
    std::unordered_map<std::string, std::weak_ptr<Texture>> _textures;
};

}  // namespace Engine

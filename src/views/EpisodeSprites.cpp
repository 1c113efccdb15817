#include "views/EpisodeSprites.h"

#include "engine/widgets/Image.h"
#include "foundation/SpriteLoader.h"

namespace ZVK {

void EpisodeSprites::Load(const std::string& name, Engine::Ref<Engine::Image> image) {
    if (!image) return;
    image->SetEnabled(false);
    _wanted[image.get()] = name;
    if (name.empty()) return;
    Engine::Callback<Engine::Sprite> show{image.get(), [this, name, image](Engine::Sprite picture) {
                                              if (!picture || _wanted[image.get()] != name) return;
                                              image->Shown = std::move(picture);
                                              image->SetEnabled(true);
                                          }};
    _sprites->LoadSprite("episode_0", name, On([this, name, show](Engine::Sprite picture) {
        if (picture) return show(std::move(picture));
        _sprites->LoadSprite("episode", name, show);
    }));
}

}  // namespace ZVK

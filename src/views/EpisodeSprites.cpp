#include "views/EpisodeSprites.h"

#include "engine/widgets/Image.h"
#include "views/IconManager.h"

namespace ZVK {

void EpisodeSprites::Load(const std::string& name, Engine::Ref<Engine::Image> image) {
    if (!image) return;
    image->SetEnabled(false);
    auto show = _icons->Into(*image, On([image] { image->SetEnabled(true); }));
    if (name.empty()) return;
    _sprites->LoadSprite("episode_0", name, On([this, name, show](Engine::Sprite picture) {
        if (picture) return show(std::move(picture));
        _sprites->LoadSprite("episode", name, show);
    }));
}

}  // namespace ZVK

#pragma once

#include "engine/Container.h"

#include <string>

namespace Engine {
class Image;
}

namespace ZVK {

class IconManager;
struct ISpriteLoader;

// The pictures of chapters and chronicles, by the names that their presets give. Those of the first evening come with
// the client. The image is switched off until its picture is there; without a name it stays so.
class EpisodeSprites : public Engine::Service {
public:
    void Load(const std::string& name, Engine::Ref<Engine::Image> image);

private:
    Engine::Inject<ISpriteLoader> _sprites;
    Engine::Inject<IconManager> _icons;
};

}  // namespace ZVK

#pragma once

#include "engine/Component.h"

namespace Engine {
class Image;
}

namespace ZVK {

using namespace Engine;

// One rank of a hero, from "parts/rank-mark". A row of them shows as many as the hero can reach, and lights those that
// it has.
class LevelCapView : public Component {
    COMPONENT(LevelCapView, Component)
public:
    void SetView(bool root, bool glow, bool star);

private:
    Ref<Image> Glow, Star;
};

}  // namespace ZVK

#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Image;
}

namespace ZVK::Battle {

using namespace Engine;

// Runs through the frames of a spell: `magic/fire-blast/1`, `…/2` and so on, as many as there are.
class FrameStrip : public Component {
    COMPONENT(FrameStrip, Component)
public:
    std::string Frames;  // the beginning of their ids; nothing leaves the picture as it is
    float PerSecond = 14;
    bool Loops = false;  // otherwise the last one stays

protected:
    void OnCreate() override;
    void OnEnable() override { _since = 0; }
    void Update() override;

private:
    Ref<Image> _shown;
    std::vector<Sprite> _frames;
    float _since = 0;
    Inject<Pictures> _pictures;
    Inject<Time> _time;
};

}  // namespace ZVK::Battle

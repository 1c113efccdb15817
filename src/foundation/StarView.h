#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

namespace Engine {
class Image;
}

namespace ZVK {

using namespace Engine;

// A star on an image. Those of rare heroes look different.
class StarView : public Component {
    COMPONENT(StarView, Component)
public:
    void SetView(Sprite star);

protected:
    void OnCreate() override { Initialize(); }

private:
    void Initialize();

    Sprite _starBronze;  // until it is told which
    Ref<Image> _image;
    bool _isInitialized = false;
};

}  // namespace ZVK

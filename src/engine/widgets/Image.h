#pragma once

#include "engine/Graphic.h"
#include "engine/Pictures.h"

namespace Engine {

// A picture that fills its widget, or plain colour when there is none. One with borders keeps them; `KeepsAspect` fits it
// in instead of stretching it.
class Image : public Graphic {
    COMPONENT(Image, Graphic)
public:
    Sprite Shown;
    bool KeepsAspect = false;
    Blend Blending = Blend::Normal;

    // Sizes the widget as the picture was drawn.
    void SetNativeSize();
    void Draw(DrawPass& pass) override;
    void TakeState(const Component& original) override;
};

}  // namespace Engine

#pragma once

#include "engine/Graphic.h"

namespace Engine {

// Hides whatever below its widget lies outside of it, from the eye and from pointers. Masks are upright rectangles;
// pictures that want another shape are baked in it.
class Mask : public Graphic {
    COMPONENT(Mask, Graphic)
public:
    void Draw(DrawPass& pass) override;
    void EndDraw(DrawPass& pass) override;
    bool LetsThrough(Vector2 place) const override { return IsHit(place); }

private:
    Rect _around;  // what was visible around it, while it is drawn
};

}  // namespace Engine

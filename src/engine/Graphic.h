#pragma once

#include "engine/Canvas.h"
#include "engine/SceneObject.h"

namespace Engine {

class Camera;

// The state in which a camera or a screen draws one object after the other.
struct DrawPass {
    Canvas& Target;
    Affine ToPixels;    // from design pixels of the screen to pixels of the target
    float Opacity = 1;  // of everything around
    uint32_t Layers = ~0u;
    Rect Visible{};                  // what isn't masked, in pixels of the target
    float Sharpness = 1;             // how many pixels a design pixel has, whatever grows or shrinks for a moment
    const Camera* Seeing = nullptr;  // while the world is drawn

    // Whether anything of an area can be seen, so that what is scrolled away costs nothing.
    bool Sees(const Affine& place, const Rect& area) const { return place.Bounds(area).Overlaps(Visible); }
};

// A component of a widget that shows something, or changes how everything below it is shown.
class Graphic : public Component {
    COMPONENT(Graphic, Component)
public:
    Color Tint;
    bool CatchesPointers = false;  // keeps them from what lies behind; what takes presses or drags does so anyway

    virtual void Draw(DrawPass&) {}
    virtual void EndDraw(DrawPass&) {}  // after everything below it
    // Whether a pointer at this place, in the widget's own design pixels, hits it.
    virtual bool IsHit(Vector2 place) const;
    void TakeState(const Component& original) override;
    // Whether a pointer there reaches what lies below this widget in the tree. Masks keep it away outside of them, and
    // so does a `ControlGroup` that doesn't block pointers; one that is locked lets them in.
    virtual bool LetsThrough(Vector2) const { return true; }

protected:
    // From the widget's design pixels, or the units of a thing in the world, to the target's pixels.
    Affine PlaceIn(const DrawPass& pass) const;
    Color TintIn(const DrawPass& pass) const { return Tint.WithAlpha(Tint.A * pass.Opacity); }
};

}  // namespace Engine

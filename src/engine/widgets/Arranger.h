#pragma once

#include "engine/SceneObject.h"

namespace Engine {

class Screen;

// Base of the components that place or size widgets by a rule: rows, grids, fitters. The screen asks all of them right
// before it draws, until nothing moves any more; whoever needs the new places earlier calls `Rebuild`.
class Arranger : public Component {
    COMPONENT(Arranger, Component)
public:
    // Puts everything where it belongs, and says whether anything moved. It is asked in every frame, so it has to be
    // quick when all is in place.
    virtual bool Arrange() = 0;
    void Rebuild();

protected:
    void OnEnable() override;
    void OnDisable() override;

    Inject<Screen> _screen;
};

// A component that knows how much room it needs.
struct IMeasured {
    virtual ~IMeasured() = default;
    // No wider than `width`, unless that is 0.
    virtual Vector2 NeededSize(float width) const = 0;
};

// Where a widget's upper left corner stands in its parent, whatever its anchors, and before it is scaled or turned.
Vector2 CornerOf(const SceneObject& widget);
// Say whether that changed anything.
bool MoveCorner(SceneObject& widget, Vector2 corner);
bool Resize(SceneObject& widget, Vector2 size);

// Keeps a widget where a rule wants it, but leaves alone what moves it from there: an animation, a tween.
class Spot {
public:
    bool Put(SceneObject& widget, Vector2 corner);

private:
    Ref<SceneObject> _widget;
    Vector2 _position, _size;
};

}  // namespace Engine

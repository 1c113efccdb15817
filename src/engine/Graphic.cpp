#include "engine/Graphic.h"

#include "engine/Camera.h"

namespace Engine {

DEFINE_COMPONENT(Graphic, FIELDS(Tint, CatchesPointers), EVENTS())

void Graphic::TakeState(const Component& original) {
    Component::TakeState(original);
    Tint = static_cast<const Graphic&>(original).Tint;
}

Affine Graphic::PlaceIn(const DrawPass& pass) const {
    return pass.ToPixels * (pass.Seeing ? pass.Seeing->ToScreen(Object().ToWorld()) : Object().ToScreen());
}

bool Graphic::IsHit(Vector2 place) const {
    Vector2 size = Object().Size();
    return place.X >= 0 && place.Y >= 0 && place.X < size.X && place.Y < size.Y;
}

}  // namespace Engine

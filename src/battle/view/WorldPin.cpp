#include "battle/view/WorldPin.h"

#include "battle/view/BattleCameraHandler.h"
#include "engine/Camera.h"
#include "engine/SceneObject.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(WorldPin, FIELDS(_offset, _fullSizeAt), EVENTS())

void WorldPin::PinTo(Vector3 place) {
    _place = place;
    Place();
}

void WorldPin::Place() {
    Camera* camera = _camera ? _camera->MainCamera() : nullptr;
    if (!camera || !_place) return;
    Vector3 seen = camera->WorldToScreen(*_place);
    float scale = camera->PixelsPerUnit(seen.Z) / _fullSizeAt;
    Object().SetWorldPosition(Vector2{seen.X, seen.Y} + _offset * scale);
    Object().SetScale({scale, scale, 1});
}

}  // namespace ZVK::Battle

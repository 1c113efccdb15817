#include "battle/view/WorldPin.h"

#include "engine/Camera.h"
#include "engine/SceneObject.h"
#include "foundation/UiLayerSaverService.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(WorldPin, FIELDS(_offset, _fullSizeAt), EVENTS())

void WorldPin::PinTo(Vector3 place) {
    _place = place;
    Place();
}

void WorldPin::Place() {
    CameraHandler* handler = _cameras ? _cameras->GetMainCameraHandler() : nullptr;
    if (!handler || !_place) return;
    Vector3 seen = handler->Camera().WorldToScreen(*_place);
    float scale = handler->Camera().PixelsPerUnit(seen.Z) / _fullSizeAt;
    Object().SetWorldPosition(Vector2{seen.X, seen.Y} + _offset * scale);
    Object().SetScale({scale, scale, 1});
}

}  // namespace ZVK::Battle

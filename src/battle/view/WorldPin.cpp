#include "battle/view/WorldPin.h"

#include "engine/Camera.h"
#include "engine/SceneObject.h"
#include "engine/Screen.h"
#include "engine/widgets/LayoutGroups.h"
#include "engine/widgets/Text.h"
#include "foundation/UiLayerSaverService.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(WorldPin, FIELDS(_offset, _fullSizeAt, _margin, _width), EVENTS())

namespace {

// Of the texts that can be read on it. Rows aren't arranged yet when a label is shown.
float WidthOfTexts(const SceneObject& object) {
    if (!object.IsActive()) return 0;
    auto* text = object.Get<Text>();
    float widest = text ? text->NeededSize().X : 0, together = 0;
    for (const auto& child : object.Children()) {
        float width = WidthOfTexts(*child);
        widest = std::max(widest, width);
        together += width;
    }
    return object.Get<Row>() ? together : widest;
}

}  // namespace

void WorldPin::PinTo(Vector3 place) {
    _place = place;
    _raised = 0;
    Place();
}

void WorldPin::Raise(float pixels) {
    _raised = pixels;
    Place();
}

float WorldPin::Width() const { return _width > 0 ? _width : WidthOfTexts(Object()); }

void WorldPin::Place() {
    CameraHandler* handler = _cameras ? _cameras->GetMainCameraHandler() : nullptr;
    if (!handler || !_place) return;
    Vector3 seen = handler->Camera().WorldToScreen(*_place);
    float scale = handler->Camera().PixelsPerUnit(seen.Z) / _fullSizeAt;
    Vector2 place = Vector2{seen.X, seen.Y - _raised} + _offset * scale;
    if (_margin >= 0) {
        float nearest = _margin + Width() * scale / 2;
        place.X = std::max(nearest, std::min(place.X, _screen->Size().X - nearest));
    }
    Object().SetWorldPosition(place);
    Object().SetScale({scale, scale, 1});
}

}  // namespace ZVK::Battle

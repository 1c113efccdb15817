#include "engine/widgets/ProgressBar.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(ProgressBar, FIELDS(_value, _fill), EVENTS())

void FillTo(SceneObject& widget, float part) {
    RectPose rect = widget.GetRect();
    rect.AnchorMin.X = 0;
    rect.AnchorMax.X = part;
    widget.SetRect(rect);
}

void ProgressBar::SetValue(float value) {
    _value = std::isfinite(value) ? std::clamp(value, 0.f, 1.f) : 0.f;
    FillTo(*_fill, _value);
}

}  // namespace Engine

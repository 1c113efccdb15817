#include "engine/widgets/Control.h"

#include "engine/widgets/ControlGroup.h"

namespace Engine {

DEFINE_COMPONENT(Control,
    FIELDS(_isInteractable, _face, _pressedPicture, _disabledPicture, _label, _disabledStyle, _pressedScale), EVENTS())

bool Control::IsInteractable() const { return _isInteractable && ControlGroup::IsOpen(Object()); }

void Control::SetInteractable(bool isInteractable) {
    _isInteractable = isInteractable;
    Refresh();
}

void Control::OnPress(const PointerEvent&) {
    if (!IsInteractable()) return;
    _isPressed = true;
    GiveWay(_pressedScale, 0.07f, Ease::OutQuad);
    Refresh();
}

void Control::OnRelease() {
    if (!std::exchange(_isPressed, false)) return;
    GiveWay(1, 0.14f, Ease::OutBack);
    Refresh();
}

void Control::OnDisable() {
    _isPressed = false;
    _motion.Kill();
    Object().DrawnScale = 1;
    Refresh();
}

void Control::GiveWay(float scale, float seconds, Ease ease) {
    if (_pressedScale == 1) return;
    SceneObject& object = Object();
    _motion.Kill();
    _motion = _tweens->Change(
        object, [&object] { return object.DrawnScale; }, [&object](float now) { object.DrawnScale = now; }, scale,
        seconds);
    _motion.With(ease).InRealTime();
}

void Control::Refresh() {
    bool isDisabled = !IsInteractable();
    if (_face) _face->Instead = isDisabled ? _disabledPicture : _isPressed ? _pressedPicture : nullptr;
    if (_label) _label->SetStyleInstead(isDisabled ? _disabledStyle : "");
}

}  // namespace Engine

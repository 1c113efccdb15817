#include "engine/widgets/Control.h"

#include "engine/widgets/ControlGroup.h"

namespace Engine {

DEFINE_COMPONENT(Control, FIELDS(_isInteractable, _face, _pressedPicture, _disabledPicture, _label, _disabledStyle),
                 EVENTS())

bool Control::IsInteractable() const { return _isInteractable && ControlGroup::IsOpen(Object()); }

void Control::SetInteractable(bool isInteractable) {
    _isInteractable = isInteractable;
    Refresh();
}

void Control::OnPress(const PointerEvent&) {
    _isPressed = IsInteractable();
    Refresh();
}

void Control::OnRelease() {
    _isPressed = false;
    Refresh();
}

void Control::Refresh() {
    bool isDisabled = !IsInteractable();
    if (_face) _face->Instead = isDisabled ? _disabledPicture : _isPressed ? _pressedPicture : nullptr;
    if (_label) _label->SetStyleInstead(isDisabled ? _disabledStyle : "");
}

}  // namespace Engine

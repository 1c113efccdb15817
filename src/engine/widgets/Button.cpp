#include "engine/widgets/Button.h"

namespace Engine {

DEFINE_COMPONENT(Button, FIELDS(_isInteractable, _face, _pressedPicture, _disabledPicture), EVENTS())

void Button::SetInteractable(bool isInteractable) {
    _isInteractable = isInteractable;
    Refresh();
}

void Button::OnPress(const PointerEvent&) {
    _isPressed = _isInteractable;
    Refresh();
}
void Button::OnTap(const PointerEvent&) {
    if (_isInteractable) Clicked();
}
void Button::OnRelease() {
    _isPressed = false;
    Refresh();
}
void Button::OnDisable() { OnRelease(); }

void Button::Refresh() {
    if (!_face) return;
    if (!_restingPicture) _restingPicture = _face->Shown;
    Sprite shown = !_isInteractable ? _disabledPicture : _isPressed ? _pressedPicture : nullptr;
    _face->Shown = shown ? shown : _restingPicture;
}

}  // namespace Engine

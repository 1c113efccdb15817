#include "engine/widgets/Slider.h"

#include "engine/widgets/ProgressBar.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(Slider, FIELDS(_value, _least, _most, _isWhole, _track, _fill, _handle), EVENTS())

void Slider::Set(float value, bool tells) {
    if (_isWhole) value = std::round(value);
    value = std::max(_least, std::min(_most, value));
    if (value == _value) return;
    _value = value;
    Show();
    if (tells) Changed(value);
}

void Slider::Show() {
    float part = _most > _least ? (_value - _least) / (_most - _least) : 0;
    if (_fill) FillTo(*_fill, part);
    if (!_handle) return;
    RectPose rect = _handle->GetRect();
    rect.AnchorMin.X = rect.AnchorMax.X = part;
    _handle->SetRect(rect);
    _handle->SetPosition({(rect.Pivot.X - 0.5f) * _handle->Size().X, _handle->Position().Y});
}

bool Slider::WantsDrag(const PointerEvent& event) {
    Vector2 way = event.Place - event.PressedAt;
    return IsInteractable() && std::abs(way.X) >= std::abs(way.Y);
}

void Slider::Follow(const PointerEvent& event) {
    Vector2 size = _track->Size();
    if (!IsInteractable() || size.X <= 0 || _track->ToScreen().Determinant() == 0) return;
    float part = (_track->ToScreen().Inverse() * event.Place).X / size.X;
    Set(_least + (_most - _least) * part, true);
}

}  // namespace Engine

#include "engine/widgets/Toggle.h"

namespace Engine {

DEFINE_COMPONENT(ToggleGroup, FIELDS(AllowsNone), EVENTS())
DEFINE_COMPONENT(Toggle, FIELDS(_isOn, _group, _whenOn, _whenOff, _onStyle), EVENTS())

void Toggle::OnCreate() {
    // Of several that a layout has on, the first one wins, unless somebody has chosen another before they woke.
    if (!_isOn || !_group) return;
    if (!_group->_chosen) _group->_chosen = this;
    _isOn = _group->_chosen == this;
}

void Toggle::Set(bool isOn, bool tells) {
    if (isOn == _isOn) return;
    _isOn = isOn;
    if (_group && isOn) {
        Ref<Toggle> before = std::exchange(_group->_chosen, Ref<Toggle>(this));
        if (before) before->Set(false, tells);
    } else if (_group && _group->_chosen == this) {
        _group->_chosen = nullptr;
    }
    Refresh();
    if (tells) Changed(isOn);
}

void Toggle::OnTap(const PointerEvent&) {
    if (!IsInteractable() || (_isOn && _group && !_group->AllowsNone)) return;
    SetOn(!_isOn);
}

void Toggle::Refresh() {
    Control::Refresh();
    if (_whenOn) _whenOn->SetActive(_isOn);
    if (_whenOff) _whenOff->SetActive(!_isOn);
    if (_label && _isOn && !_onStyle.empty()) _label->SetStyleInstead(_onStyle);
}

}  // namespace Engine

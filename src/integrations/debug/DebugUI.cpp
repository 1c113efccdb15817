#include "integrations/debug/DebugUI.h"

#include "engine/Input.h"
#include "engine/SceneObject.h"
#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Dropdown.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Toggle.h"
#include "integrations/DeviceManager.h"

namespace QXT {

DEFINE_COMPONENT(DebugUI, FIELDS(captionText), EVENTS())
DEFINE_COMPONENT(DebugButton, FIELDS(_button), EVENTS())
DEFINE_COMPONENT(DebugToggle, FIELDS(_toggle), EVENTS())
DEFINE_COMPONENT(DebugSlider, FIELDS(_slider), EVENTS())
DEFINE_COMPONENT(DebugDropdown, FIELDS(_dropdown), EVENTS())
DEFINE_COMPONENT(DebugInput, FIELDS(_field), EVENTS())
DEFINE_COMPONENT(DebugInspector, FIELDS(_button, _value), EVENTS())
DEFINE_COMPONENT(DebugImageViewer, FIELDS(_image), EVENTS())

bool DoubleClick::Tap() {
    bool isSecond = _time->UnscaledNow <= _until;
    _until = isSecond ? 0 : _time->UnscaledNow + 0.3;
    return isSecond;
}

bool BackKey::IsFor(const SceneObject& view) const {
    if (!view.IsActiveInHierarchy() || !_input->WasReleased(Key::Back)) return false;
    const SceneObject* hit = _screen->HitAt(view.ScreenArea().Center());
    return hit && hit->IsBelow(view);
}

void DebugUI::SetCaption(std::string_view text) {
    caption = text;
    ShowCaption(caption);
}

void DebugUI::ShowCaption(std::string text) {
    if (captionText) captionText->SetValue(std::move(text));
}

// ---- What is pressed and set

void DebugButton::Init(std::string_view text, std::function<void()> click) {
    SetCaption(text);
    _click = std::move(click);
    _button->Clicked.Set(On([this] {
        if (_click) _click();
    }));
}

void DebugToggle::Init(std::string_view text, std::function<bool()> get, std::function<void(bool)> set) {
    SetCaption(text);
    _get = std::move(get);
    _set = std::move(set);
    _toggle->Changed.Set(On([this](bool isOn) {
        if (_set) _set(isOn);
    }));
}

void DebugToggle::LateUpdate() {
    if (!_get) return;
    if (bool isOn = _get(); isOn != _toggle->IsOn()) _toggle->SetOnQuietly(isOn);
}

void DebugSlider::Init(
    std::string_view text, std::function<float()> get, std::function<void(float)> set, float least, float most) {
    SetCaption(text);
    _get = std::move(get);
    _set = std::move(set);
    _start = least;
    _range = most - least;
    _slider->Changed.Set(On(&DebugSlider::Follow));
}

void DebugSlider::LateUpdate() {
    if (_get) _current = _get();
    if (_range != 0) _slider->SetValueQuietly((_current - _start) / _range);
    Show();
}

void DebugSlider::Follow(float place) {
    _current = _start + place * _range;
    if (_set) _set(_current);
    Show();
}

// With two decimals at most.
void DebugSlider::Show() {
    std::string number = Format("{:.2f}", _current);
    number.resize(number.find_last_not_of('0') + 1);
    if (number.ends_with('.')) number.pop_back();
    ShowCaption("[" + caption + "] : " + (number == "-0" ? "0" : number));
}

void DebugDropdown::Init(std::string_view text, std::function<int32_t()> get, std::function<void(int32_t)> set,
    std::vector<std::string> options, std::function<std::vector<std::string>()> getOptions) {
    SetCaption(text);
    _get = std::move(get);
    _set = std::move(set);
    if (options.empty()) _getOptions = std::move(getOptions);
    _dropdown->SetOptions(_options = std::move(options));
    _dropdown->Changed.Set(On([this](int32_t place) {
        if (_set) _set(place);
    }));
}

void DebugDropdown::LateUpdate() {
    if (_getOptions)
        if (auto options = _getOptions(); options != _options) _dropdown->SetOptions(_options = std::move(options));
    if (!_get) return;
    if (int32_t place = _get(); place != _dropdown->Chosen()) _dropdown->ChooseQuietly(place);
}

// ---- What is typed

void DebugInput::Init(std::string_view text, std::function<std::string()> get,
    std::function<void(const std::string&)> set, InputContent content) {
    SetCaption(text);
    _get = std::move(get);
    _set = std::move(set);
    if (content == InputContent::IntegerNumber) {
        _field->SetLimit(9);  // more digits wouldn't fit into a number
        _field->Changed.Set(On([this](const std::string& typed) {
            std::string number;
            for (char letter : typed)
                if ((letter >= '0' && letter <= '9') || (letter == '-' && number.empty())) number += letter;
            _field->SetValue(number);
        }));
    }
    if (_get) _field->SetValue(_get());
}

// It ends with the enter key, or with a press elsewhere.
void DebugInput::LateUpdate() {
    bool wasEdited = std::exchange(_isEdited, _field->IsFocused());
    if (_isEdited) return;
    if (wasEdited) EndEdit();
    if (_get) _field->SetValue(_get());
}

void DebugInput::OnDisable() {
    if (std::exchange(_isEdited, false) && GetLife()) EndEdit();
}

void DebugInput::EndEdit() {
    if (_set) _set(_field->Value());
}

// ---- What is looked at

void DebugInspector::Init(std::string_view text, std::function<std::string()> get) {
    SetCaption(text);
    ShowCaption("[" + caption + "]");
    _get = std::move(get);
    _button->Clicked.Set(On(&DebugInspector::Copy));
}

void DebugInspector::LateUpdate() {
    if (!caption.empty() && _get) _value->SetValue(_get());
}

void DebugInspector::Copy() {
    if (onDoubleClick.Tap() && _device->CopyToClipboard(_value->Value())) _device->ShowToast("Copied to Clipboard");
}

void DebugImageViewer::Init(std::string_view text, std::function<Sprite()> get) {
    SetCaption(text);
    _get = std::move(get);
}

void DebugImageViewer::LateUpdate() {
    if (_get) _image->Shown = _get();
}

}  // namespace QXT

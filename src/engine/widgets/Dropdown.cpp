#include "engine/widgets/Dropdown.h"

#include "engine/Layouts.h"
#include "engine/Screen.h"

namespace Engine {

DEFINE_COMPONENT(Dropdown, FIELDS(_options, _chosen, _caption, _list, _option), EVENTS())

void Dropdown::SetOptions(std::vector<std::string> options) {
    _options = std::move(options);
    for (const auto& child : _list->Children())
        if (child.get() != &_option->Object()) child->Destroy();
    for (size_t i = 0; i < _options.size(); ++i) {
        Button* button = _layouts->Copy(*_option, *_list);
        button->Object().GetAllBelow<Text>().at(0)->SetValue(_options[i]);
        button->Clicked.Add(On([this, i] {
            Close();
            Choose(static_cast<int32_t>(i));
        }));
        button->Object().SetActive(true);
    }
    ChooseQuietly(_chosen);
}

void Dropdown::ChooseQuietly(int32_t option) {
    _chosen = std::clamp(option, 0, std::max(0, static_cast<int32_t>(_options.size()) - 1));
    _caption->SetValue(_options.empty() ? "" : _options[static_cast<size_t>(_chosen)]);
}

void Dropdown::Choose(int32_t option) {
    int32_t before = _chosen;
    ChooseQuietly(option);
    if (_chosen != before) Changed(_chosen);
}

void Dropdown::OnTap(const PointerEvent&) {
    if (_list->IsActive())
        Close();
    else if (IsInteractable())
        Open();
}

// While it is open, the list hangs from the screen itself, so that nothing covers or masks it.
void Dropdown::Open() {
    auto root = Object().GetAbove<ScreenRoot>();
    if (!root) return;
    _list->SetActive(true);
    _screen->Arrange();  // only now it is as long as its options
    _restingRect = _list->GetRect();
    _restingPosition = _list->Position();
    Rect area = _list->ScreenArea();
    _list->SetParent(root->Object());
    _list->SetRect({{0, 0}, {0, 0}, {0, 0}, area.Size()});
    _list->SetPosition({area.X, std::max(0.f, std::min(area.Y, _screen->Size().Y - area.Height))});
}

void Dropdown::Close() {
    _list->SetActive(false);
    _list->SetParent(Object());
    _list->SetRect(_restingRect);
    _list->SetPosition(_restingPosition);
}

void Dropdown::Update() {
    if (!_list->IsActive() || !_pointer->IsPressed()) return;
    Vector2 place = _pointer->Place();
    if (!_list->ScreenArea().Contains(place) && !Object().ScreenArea().Contains(place)) Close();
}

void Dropdown::OnDisable() {
    Control::OnDisable();
    if (_list && _list->IsActive()) Close();
}

}  // namespace Engine

#include "engine/widgets/ScrollShades.h"

#include "engine/SceneObject.h"
#include "engine/widgets/ScrollView.h"

#include <algorithm>

namespace Engine {

DEFINE_COMPONENT(ScrollShades, FIELDS(_view, _above, _below), EVENTS())

void ScrollShades::OnCreate() {
    _view->Scrolled.Add(On([this](Vector2) { Refresh(); }));
}

void ScrollShades::Refresh() {
    float hidden = std::max(0.f, _view->Content().Size().Y - _view->Object().Size().Y);
    float below = _view->Position().Y * hidden;
    _above->Opacity = std::clamp((hidden - below) / _above->Size().Y, 0.f, 1.f);
    _below->Opacity = std::clamp(below / _below->Size().Y, 0.f, 1.f);
}

}  // namespace Engine

#include "engine/widgets/OpacityGroup.h"

#include "engine/widgets/Control.h"

namespace Engine {

DEFINE_COMPONENT(OpacityGroup, FIELDS(Opacity, BlocksPointers, _isInteractable), EVENTS())

void OpacityGroup::SetInteractable(bool isInteractable) {
    if (isInteractable == _isInteractable) return;
    _isInteractable = isInteractable;
    RefreshControls();
}

bool OpacityGroup::IsOpen(const SceneObject& object) {
    for (const SceneObject* at = &object; at; at = at->Parent())
        for (const Graphic* graphic : at->Graphics())
            if (auto group = dynamic_cast<const OpacityGroup*>(graphic))
                if (group->IsEnabled() && !group->_isInteractable) return false;
    return true;
}

void OpacityGroup::RefreshControls() {
    for (Control* control : Object().GetAllBelow<Control>()) control->Refresh();
}

void OpacityGroup::OnEnable() {
    if (!_isInteractable) RefreshControls();
}
void OpacityGroup::OnDisable() { OnEnable(); }

void OpacityGroup::Draw(DrawPass& pass) {
    _around = pass.Opacity;
    pass.Opacity *= Opacity;
}

void OpacityGroup::TakeState(const Component& original) {
    Graphic::TakeState(original);
    Opacity = static_cast<const OpacityGroup&>(original).Opacity;
}

}  // namespace Engine

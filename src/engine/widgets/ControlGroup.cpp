#include "engine/widgets/ControlGroup.h"

#include "engine/widgets/Control.h"

namespace Engine {

DEFINE_COMPONENT(ControlGroup, FIELDS(BlocksPointers, _isInteractable), EVENTS())

void ControlGroup::SetInteractable(bool isInteractable) {
    if (isInteractable == _isInteractable) return;
    _isInteractable = isInteractable;
    RefreshControls();
}

bool ControlGroup::IsOpen(const SceneObject& object) {
    for (const SceneObject* at = &object; at; at = at->Parent())
        for (const Graphic* graphic : at->Graphics())
            if (auto group = dynamic_cast<const ControlGroup*>(graphic))
                if (group->IsEnabled() && !group->_isInteractable) return false;
    return true;
}

void ControlGroup::RefreshControls() {
    for (Control* control : Object().GetAllBelow<Control>()) control->Refresh();
}

void ControlGroup::OnEnable() {
    if (!_isInteractable) RefreshControls();
}
void ControlGroup::OnDisable() { OnEnable(); }

}  // namespace Engine

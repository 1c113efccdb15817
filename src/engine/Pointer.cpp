#include "engine/Pointer.h"

#include "engine/Guard.h"
#include "engine/Screen.h"

namespace Engine {

template <class T>
Component* Pointer::FindTarget(SceneObject* from) {
    Component* found = nullptr;
    for (SceneObject* object = from; object; object = object->Parent()) {
        if (object->IsLeaving) return nullptr;
        for (const auto& component : object->Components())
            if (!found && component->IsActiveAndEnabled() && dynamic_cast<T*>(component.get())) found = component.get();
    }
    return found;
}
template Component* Pointer::FindTarget<IPressTarget>(SceneObject*);
template Component* Pointer::FindTarget<IDragTarget>(SceneObject*);

template <class T, class... Parameters, class... Arguments>
void Pointer::Tell(Component* target, void (T::*what)(Parameters...), const Arguments&... event) {
    Guard(target->ActualInfo().Name, "OnPointer", [&] { (dynamic_cast<T*>(target)->*what)(event...); });
}

void Pointer::Press(Vector2 place) {
    _event = {place, place};
    _isPressed = true;
    _hit = _screen->HitAt(place);
    _pressed = FindTarget<IPressTarget>(_hit.get());
    if (_pressed) Tell(_pressed.get(), &IPressTarget::OnPress, _event);
}

void Pointer::Move(Vector2 place) {
    _event.Place = place;
    if (!_isPressed) return;
    if (_dragged) return Tell(_dragged.get(), &IDragTarget::OnDrag, _event);
    if ((place - _event.PressedAt).Length() < DragDistance) return;
    SceneObject* from = _hit.get();
    while (Component* target = FindTarget<IDragTarget>(from)) {
        if (dynamic_cast<IDragTarget*>(target)->WantsDrag(_event)) {
            if (_pressed != target) EndPress();
            _dragged = target;
            return Tell(target, &IDragTarget::OnDragStart, _event);
        }
        from = target->Object().Parent();
    }
}

void Pointer::Release(Vector2 place) {
    if (!_isPressed) return;
    Move(place);
    _isPressed = false;
    if (Component* dragged = std::exchange(_dragged, {}).get()) Tell(dragged, &IDragTarget::OnDragEnd, _event);
    if (_pressed && _pressed->IsActiveAndEnabled() && FindTarget<IPressTarget>(_screen->HitAt(place)) == _pressed.get())
        Tell(_pressed.get(), &IPressTarget::OnTap, _event);
    EndPress();
}

void Pointer::Scroll(Vector2 notches) {
    SceneObject* from = _screen->HitAt(_event.Place);
    while (Component* target = FindTarget<IDragTarget>(from)) {
        if (dynamic_cast<IDragTarget*>(target)->OnWheel(notches)) return;
        from = target->Object().Parent();
    }
}

void Pointer::EndPress() {
    if (Component* pressed = std::exchange(_pressed, {}).get()) Tell(pressed, &IPressTarget::OnRelease);
}

}  // namespace Engine

#include "engine/Pointer.h"

#include "engine/Screen.h"

namespace Engine {

template <class T>
Component* Pointer::FindTarget(SceneObject* from) const {
    for (SceneObject* object = from; object; object = object->Parent())
        for (const auto& component : object->Components())
            if (component->IsActiveAndEnabled() && dynamic_cast<T*>(component.get())) return component.get();
    return nullptr;
}

void Pointer::Press(Vector2 place) {
    _event = {place, place, {}};
    _isPressed = true;
    _hit = _screen->HitAt(place);
    _pressed = FindTarget<IPressTarget>(_hit.get());
    if (_pressed) dynamic_cast<IPressTarget*>(_pressed.get())->OnPress(_event);
}

void Pointer::Move(Vector2 place) {
    _event.Moved = place - _event.Place;
    _event.Place = place;
    if (!_isPressed) return;
    if (_dragged) return dynamic_cast<IDragTarget*>(_dragged.get())->OnDrag(_event);
    if ((place - _event.PressedAt).Length() < DragDistance) return;
    SceneObject* from = _hit.get();
    while (Component* target = FindTarget<IDragTarget>(from)) {
        auto drag = dynamic_cast<IDragTarget*>(target);
        if (drag->WantsDrag(_event)) {
            if (_pressed != target) EndPress();
            _dragged = target;
            drag->OnDragStart(_event);
            return;
        }
        from = target->Object().Parent();
    }
}

void Pointer::Release(Vector2 place) {
    if (!_isPressed) return;
    Move(place);
    _isPressed = false;
    if (Component* dragged = std::exchange(_dragged, {}).get()) dynamic_cast<IDragTarget*>(dragged)->OnDragEnd(_event);
    if (_pressed && _pressed->IsActiveAndEnabled() && FindTarget<IPressTarget>(_screen->HitAt(place)) == _pressed.get())
        dynamic_cast<IPressTarget*>(_pressed.get())->OnTap(_event);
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
    if (Component* pressed = std::exchange(_pressed, {}).get()) dynamic_cast<IPressTarget*>(pressed)->OnRelease();
}

}  // namespace Engine

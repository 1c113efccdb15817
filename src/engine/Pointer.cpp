#include "engine/Pointer.h"

#include "engine/Guard.h"
#include "engine/Lifecycle.h"
#include "engine/Screen.h"

#include <algorithm>

namespace Engine {

template <class T>
Component* Pointer::FindTarget(SceneObject* from) {
    if (!from || from->IsOnItsWayOut()) return nullptr;
    for (SceneObject* object = from; object; object = object->Parent())
        for (const auto& component : object->Components())
            if (component->IsActiveAndEnabled() && dynamic_cast<T*>(component.get())) return component.get();
    return nullptr;
}
template Component* Pointer::FindTarget<IPressTarget>(SceneObject*);
template Component* Pointer::FindTarget<IDragTarget>(SceneObject*);

template <class T, class... Parameters, class... Arguments>
void Pointer::Tell(Component* target, void (T::*what)(Parameters...), const Arguments&... event) {
    Guard(target->ActualInfo().Name, "OnPointer", [&] { (dynamic_cast<T*>(target)->*what)(event...); });
}

// The nearest one around an object that agrees.
template <class F>
static Component* FindDragTarget(SceneObject* from, const F& agrees) {
    while (Component* target = Pointer::FindTarget<IDragTarget>(from)) {
        if (agrees(*dynamic_cast<IDragTarget*>(target))) return target;
        from = target->Object().Parent();
    }
    return nullptr;
}

std::shared_ptr<Finger> Pointer::Find(int64_t id) const {
    auto found = std::ranges::find(_fingers, id, [](const auto& finger) { return finger->Id; });
    return found != _fingers.end() ? *found : nullptr;
}

void Pointer::Initialize() {
    _lifecycle->Paused.Add(On([this](bool isPaused) {
        if (isPaused) LoseFingers(true);
    }));
    _lifecycle->Focused.Add(On([this](bool isFocused) {
        if (!isFocused) LoseFingers(true);  // a mouse that is let go outside isn't heard any more
    }));
}

void Pointer::Press(Vector2 place, int64_t id, bool canTap) {
    if (auto before = Find(id)) Lose(*before);  // it has been lifted unheard
    if (!AreSeveralHeard && !_fingers.empty()) return;
    SceneObject* hit = _screen->HitAt(place);
    bool isCaught = FindDragTarget(hit, [](IDragTarget& target) { return target.OnCatch(); });
    Ref<Component> pressed = !canTap || (isCaught && id != Mouse) ? nullptr : FindTarget<IPressTarget>(hit);
    // A button that is gone by now may be back for another question when the finger on it is lifted.
    auto isGone = [&](const Finger& other) {
        return FindTarget<IPressTarget>(_screen->HitAt(other.PressedAt)) != other.Pressed;
    };
    for (const auto& other : _fingers)
        if (other->Pressed == pressed || isGone(*other)) EndPress(*other);
    _latest = std::make_shared<Finger>(Finger{{place, place}, id, true, hit, pressed, {}, false, canTap});
    _fingers.push_back(_latest);
    if (pressed) Tell(pressed.get(), &IPressTarget::OnPress, *_latest);
}

void Pointer::Move(Vector2 place, int64_t id) {
    if (id == Mouse) _mouse = place;
    auto finger = Find(id);
    if (!finger) return;
    finger->Place = place;
    if (finger->Dragged) return Tell(finger->Dragged.get(), &IDragTarget::OnDrag, *finger);
    if ((place - finger->PressedAt).Length() < DragDistance) return;
    Component* dragged =
        FindDragTarget(finger->Hit.get(), [&](IDragTarget& target) { return target.WantsDrag(*finger); });
    if (!dragged) return;
    if (finger->Pressed != dragged) EndPress(*finger);
    for (const auto& other : _fingers) {
        if (other->Dragged == dragged) other->Dragged = nullptr, other->Hit = nullptr;  // it may lie still, or be gone
        Component* pressed = other->Pressed.get();  // in a list: another row will lie under that finger
        if (pressed && pressed != dragged && pressed->Object().IsBelow(dragged->Object())) EndPress(*other);
    }
    finger->Dragged = dragged;
    Tell(dragged, &IDragTarget::OnDragStart, *finger);
}

void Pointer::Release(Vector2 place, int64_t id) {
    Move(place, id);
    auto finger = Find(id);
    if (!finger) return;
    finger->IsDown = false;
    std::erase(_fingers, finger);
    if (Component* dragged = finger->Dragged.get()) Tell(dragged, &IDragTarget::OnDragEnd, *finger);
    Component* pressed = finger->Pressed.get();
    if (pressed && pressed->IsActiveAndEnabled() && FindTarget<IPressTarget>(_screen->HitAt(place)) == pressed)
        Tell(pressed, &IPressTarget::OnTap, *finger);
    EndPress(*finger);
}

void Pointer::Scroll(Vector2 notches) {
    FindDragTarget(_screen->HitAt(_mouse), [&](IDragTarget& target) { return target.OnWheel(notches); });
}

void Pointer::LoseFingers(bool withMouse) {
    for (const auto& finger : std::vector(_fingers))
        if (finger->Id != Mouse || withMouse) Lose(*finger);
}

void Pointer::Lose(Finger& finger) {
    finger.IsLost = true;
    EndPress(finger);
    Release(finger.Place, finger.Id);
}

void Pointer::EndPress(Finger& finger) {
    if (Component* pressed = std::exchange(finger.Pressed, {}).get()) Tell(pressed, &IPressTarget::OnRelease);
}

}  // namespace Engine

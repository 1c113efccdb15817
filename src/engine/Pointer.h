#pragma once

#include "engine/Container.h"
#include "engine/Geometry.h"

namespace Engine {

class Component;
class SceneObject;
class Screen;

// What a finger or the mouse does, in design pixels of the screen.
struct PointerEvent {
    Vector2 Place, PressedAt;
};

// A widget that can be pressed. It hears of everything that hits itself or what lies on it.
struct IPressTarget {
    virtual ~IPressTarget() = default;
    virtual void OnPress(const PointerEvent&) {}
    // Pressed and released on this widget, with nothing in front.
    virtual void OnTap(const PointerEvent&) = 0;
    // After the tap, or when the press has come to nothing: released elsewhere, dragged away, covered, deactivated.
    virtual void OnRelease() {}
};

// A widget that is dragged: a scroll view, a slider. It takes the press over once the pointer has moved far enough.
struct IDragTarget {
    virtual ~IDragTarget() = default;
    virtual bool WantsDrag(const PointerEvent&) { return true; }
    virtual void OnDragStart(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnDragEnd(const PointerEvent&) {}
    // The mouse wheel over it, in notches. False passes it on to whatever lies around.
    virtual bool OnWheel(Vector2) { return false; }
};

// Brings the pointer's events to the widgets. Only one pointer counts at a time. What stands in a view that is on its
// way out hears of none.
class Pointer : public Service {
public:
    static constexpr float DragDistance = 14;

    void Press(Vector2 place);
    void Move(Vector2 place);
    void Release(Vector2 place);
    void Scroll(Vector2 notches);

    bool IsPressed() const { return _isPressed; }
    Vector2 Place() const { return _event.Place; }

    // Who hears of a press (an `IPressTarget`) or a drag (an `IDragTarget`) that hits an object, or null.
    template <class T>
    static Component* FindTarget(SceneObject* from);

private:
    template <class T, class... Parameters, class... Arguments>
    static void Tell(Component* target, void (T::*what)(Parameters...), const Arguments&... event);
    void EndPress();

    Inject<Screen> _screen;
    PointerEvent _event;
    bool _isPressed = false;
    Ref<SceneObject> _hit;
    Ref<Component> _pressed, _dragged;
};

}  // namespace Engine

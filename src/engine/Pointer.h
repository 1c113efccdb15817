#pragma once

#include "engine/Container.h"
#include "engine/Geometry.h"

#include <memory>
#include <vector>

namespace Engine {

class Component;
class Lifecycle;
class SceneObject;
class Screen;

// What a finger or the mouse does, in design pixels of the screen.
struct PointerEvent {
    Vector2 Place, PressedAt;
};

// One that has come down. Lifted, it stays as it was last, for those who follow it.
struct Finger : PointerEvent {
    int64_t Id = 0;
    bool IsDown = false;
    Ref<SceneObject> Hit;  // where it came down
    Ref<Component> Pressed, Dragged;
    bool IsLost = false;  // nobody knows where it was lifted, so it has tapped nothing
    bool CanTap = true;   // or else it only drags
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
    // A finger has come down on it. True if that has stopped it: then only a mouse presses what lies there.
    virtual bool OnCatch() { return false; }
    virtual bool WantsDrag(const PointerEvent&) { return true; }
    virtual void OnDragStart(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnDragEnd(const PointerEvent&) {}
    // The mouse wheel over it, in notches. False passes it on to whatever lies around.
    virtual bool OnWheel(Vector2) { return false; }
};

// Brings to the widgets what fingers do; the mouse counts as one. Each presses and drags by itself, but a widget
// follows one at a time: the last that presses it or begins to drag it. What stands in a view that is on its way out
// hears of none.
class Pointer : public Service, public IInitializable {
public:
    void Initialize() override;

    static constexpr float DragDistance = 14;
    static constexpr int64_t Mouse = -1;

    bool AreSeveralHeard = true;  // or else only the first finger is

    void Press(Vector2 place, int64_t finger = Mouse, bool canTap = true);
    void Move(Vector2 place, int64_t finger = Mouse);
    void Release(Vector2 place, int64_t finger = Mouse);
    void Scroll(Vector2 notches);
    // Nothing more will be heard of them, so they let go and tap nothing.
    void LoseFingers(bool withMouse = false);

    // All that are down, the first one first.
    const std::vector<std::shared_ptr<Finger>>& Fingers() const { return _fingers; }
    // The one that came down last. Who follows it from frame to frame keeps it: meanwhile another may come down.
    std::shared_ptr<const Finger> Latest() const { return _latest; }
    bool IsPressed() const { return _latest->IsDown && _latest->CanTap; }
    Vector2 Place() const { return _latest->Place; }

    // Who hears of a press (an `IPressTarget`) or a drag (an `IDragTarget`) that hits an object, or null.
    template <class T>
    static Component* FindTarget(SceneObject* from);

private:
    template <class T, class... Parameters, class... Arguments>
    static void Tell(Component* target, void (T::*what)(Parameters...), const Arguments&... event);
    static void EndPress(Finger& finger);
    void Lose(Finger& finger);
    std::shared_ptr<Finger> Find(int64_t id) const;  // null for one that isn't down

    Inject<Screen> _screen;
    Inject<Lifecycle> _lifecycle;
    std::vector<std::shared_ptr<Finger>> _fingers;
    std::shared_ptr<Finger> _latest = std::make_shared<Finger>();
    Vector2 _mouse;
};

}  // namespace Engine

#pragma once

#include "engine/Pointer.h"
#include "engine/SceneObject.h"

namespace Engine {

class Time;

// What happens when the content is dragged beyond its ends.
enum class ScrollEnds : uint8_t {
    Elastic,  // it gives way, and springs back when let go
    Clamped,  // it stops
};
ENUM_NAMES(ScrollEnds, Elastic, Clamped)

// Moves its content under the finger, inside the widget that is the content's parent; a `Mask` there hides the rest.
// Buttons on the content work: a tap is theirs, a drag is the view's. A disabled view keeps its place, and can still be
// sent to another.
class ScrollView : public Component, public IDragTarget {
    COMPONENT(ScrollView, Component)
public:
    bool IsHorizontal = false, IsVertical = true;  // the ways in which it can be dragged
    bool HasInertia = true;
    ScrollEnds Ends = ScrollEnds::Elastic;

    // Whenever the place has changed, or the length of the way.
    Event<Vector2> Scrolled;

    // The place as parts of the way: X is 0 at the left end, Y is 1 at the top and 0 at the bottom. Dragged over an end
    // it is beyond that. When everything fits in, both are 0: the end is in sight.
    Vector2 Position() const;
    void SetHorizontalPosition(float x);
    void SetVerticalPosition(float y);
    void StopMoving() { _speed = {}; }

    SceneObject& Content() const { return *_content; }

    bool OnCatch() override;
    bool WantsDrag(const PointerEvent& event) override;
    void OnDragStart(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;
    bool OnWheel(Vector2 notches) override;

protected:
    void OnDisable() override;
    void LateUpdate() override;
    // Moves content on that nobody holds.
    virtual void Settle(Vector2& corner, float seconds);
    Vector2 Travel() const;  // how far the content can move to the left and upwards

    Inject<Screen> _screen;
    Vector2 _speed;  // of the content, in design pixels a second

private:
    Vector2 ToView(Vector2 place) const;
    void Glide(float& corner, float& speed, float travel, float seconds) const;

    Ref<SceneObject> _content;
    Inject<Time> _time;

    bool _isDragged = false;
    Vector2 _grip;  // from the finger to the content's corner
    Vector2 _lastCorner, _lastTravel;
};

}  // namespace Engine

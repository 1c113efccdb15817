#pragma once

#include "engine/widgets/Control.h"

namespace Engine {

// A value that is set by dragging a handle, or by a tap on its track.
class Slider : public Control, public IDragTarget {
    COMPONENT(Slider, Control)
public:
    Slider() { _pressedScale = 1; }

    Event<float> Changed;

    float Value() const { return _value; }
    void SetValue(float value) { Set(value, true); }
    void SetValueQuietly(float value) { Set(value, false); }

    void OnTap(const PointerEvent& event) override { Follow(event); }
    // Up and down is for the list that it stands in.
    bool WantsDrag(const PointerEvent& event) override;
    void OnDragStart(const PointerEvent& event) override { Follow(event); }
    void OnDrag(const PointerEvent& event) override { Follow(event); }

protected:
    void OnCreate() override { Show(); }

private:
    void Set(float value, bool tells);
    void Follow(const PointerEvent& event);
    void Show();

    float _value = 0, _least = 0, _most = 1;
    bool _isWhole = false;  // only whole numbers
    Ref<SceneObject> _track;
    Optional<SceneObject> _fill, _handle;  // on the track
};

}  // namespace Engine

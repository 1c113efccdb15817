#pragma once

#include "engine/Pointer.h"
#include "engine/SceneObject.h"
#include "engine/Screen.h"
#include "engine/Time.h"

namespace Engine {

// Hands presses to the pointer, but for the second of two quick ones where something has come up over what the first
// one hit: it was meant for that, too. Else whoever taps twice closes what he has just opened, or agrees to what he
// hasn't read.
class DoubleTap : public Service {
public:
    void Press(Vector2 place) {
        bool isStray = IsStray(place);
        _last = _time->UnscaledNow;
        if (isStray) return;
        _place = place;
        _hit = _screen->HitAt(place);
        _pointer->Press(place);
    }
    // Whether a press there would be such a second one.
    bool IsStray(Vector2 place) const {
        constexpr double Gap = 0.3;  // in seconds
        constexpr float Reach = 30;  // in design pixels
        if (_time->UnscaledNow - _last > Gap || (place - _place).Length() > Reach) return false;
        if (!_hit || !_hit->IsWidget() || !_hit->IsActiveInHierarchy()) return false;
        for (const SceneObject* around = _hit.get(); around; around = around->Parent())
            if (around->IsLeaving) return false;
        return _hit->ScreenArea().Contains(_place) && _screen->HitAt(_place) != _hit.get();
    }

private:
    Inject<Pointer> _pointer;
    Inject<Screen> _screen;
    Inject<Time> _time;
    Vector2 _place;         // of the first press
    Ref<SceneObject> _hit;  // by it
    double _last = 0;       // when there was a press
};

}  // namespace Engine

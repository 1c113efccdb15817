#pragma once

#include "engine/Pointer.h"
#include "engine/SceneObject.h"
#include "engine/Screen.h"
#include "engine/Time.h"

namespace Engine {

// Hands presses to the pointer, but for the second of two quick ones where something else has come to lie than what the
// first one hit: it was meant for that, too. Else whoever taps twice closes what he has just opened, agrees to what he
// hasn't read, or is led away from a list that has moved up.
class DoubleTap : public Service {
public:
    void Press(Vector2 place) {
        if (IsStray(place)) return;
        _at = _time->UnscaledNow;
        _place = place;
        _hit = _screen->HitAt(place);
        _hasHit = _hit && _hit->IsWidget();
        _pointer->Press(place);
    }
    // Whether a press there would be such a second one.
    bool IsStray(Vector2 place) const {
        constexpr double Gap = 0.4;  // in seconds
        constexpr float Reach = 30;  // in design pixels
        if (_time->UnscaledNow - _at > Gap || (place - _place).Length() > Reach) return false;
        return _hasHit && _screen->HitAt(_place) != _hit.get();
    }

private:
    Inject<Pointer> _pointer;
    Inject<Screen> _screen;
    Inject<Time> _time;
    // Of the first press: when and where it was, and what it hit.
    double _at = 0;
    Vector2 _place;
    Ref<SceneObject> _hit;
    bool _hasHit = false;
};

}  // namespace Engine

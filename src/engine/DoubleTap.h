#pragma once

#include "engine/Pointer.h"
#include "engine/Time.h"

namespace Engine {

class Button;

// Hands presses to the pointer. The second of two quick ones taps nothing where something else has come to lie than
// what the first one hit: it was meant for that, too. Else whoever taps twice closes what he has just opened, agrees to
// what he hasn't read, or is led away from a list that has moved up.
//
// Costly buttons are kept from slower second taps, too, and from those beside the first one. Whoever goes on tapping
// there pays for nothing, either, until he pauses.
class DoubleTap : public Service {
public:
    void Press(Vector2 place, int64_t finger = Pointer::Mouse);
    // Whether a press there would be such a second one.
    bool IsStray(Vector2 place) const { return IsMeantForEarlier(place, CostlyAt(place)); }
    // The same widgets show something else now, such as the next question: no press until now was meant for it.
    void Renew(const SceneObject& shown);
    // Whether a tap on something comes so soon after the `last` one there that it would only undo that. It notes the
    // time for the next one.
    bool IsSecond(double& last) const { return _time->UnscaledNow - std::exchange(last, _time->UnscaledNow) < 0.3; }

private:
    struct RecentPress {
        double At;
        Ref<SceneObject> Hit;
        std::shared_ptr<const Finger> By;
        bool GoesOn;  // though the one before it was meant for something else
    };
    bool IsMeantForEarlier(Vector2 place, bool isCostly) const;
    Button* CostlyAt(Vector2 place) const;

    Inject<Pointer> _pointer;
    Inject<Screen> _screen;
    Inject<Time> _time;
    std::vector<RecentPress> _recent;  // several, since two thumbs may tap in turn
};

}  // namespace Engine

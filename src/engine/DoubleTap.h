#pragma once

#include "engine/Pointer.h"
#include "engine/SceneObject.h"
#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/widgets/Button.h"

#include <algorithm>

namespace Engine {

// Hands presses to the pointer, but for the second of two quick ones where something else has come to lie than what the
// first one hit: it was meant for that, too. Else whoever taps twice closes what he has just opened, agrees to what he
// hasn't read, or is led away from a list that has moved up. Costly buttons are kept from slower second taps, too.
class DoubleTap : public Service {
public:
    void Press(Vector2 place, int64_t finger = Pointer::Mouse) {
        if (IsStray(place)) {
            // Whoever goes on tapping pays for nothing, either, until he pauses.
            if (auto* button = CostlyAt(place); button && !button->IsForManyTaps())
                for (FirstPress& press : _presses) press.At = _time->UnscaledNow;
            return;
        }
        std::erase_if(_presses, [](const auto& press) { return !press.By->IsDown; });
        Ref<SceneObject> hit = _screen->HitAt(place);
        bool hasHit = hit && hit->IsWidget();
        _pointer->Press(place, finger);
        if (hasHit) _presses.push_back({_time->UnscaledNow, hit, _pointer->Latest()});
    }
    // Whether a press there would be such a second one.
    bool IsStray(Vector2 place) const {
        constexpr double Gap = 0.4, CostlyGap = 0.9;  // in seconds
        constexpr float Reach = 30;                   // in design pixels
        double gap = CostlyAt(place) ? CostlyGap : Gap;
        return std::ranges::any_of(_presses, [&](const auto& press) {
            const Finger& finger = *press.By;
            bool isSecond = _time->UnscaledNow - press.At <= gap && (place - finger.Place).Length() <= Reach;
            return isSecond && !finger.Dragged && _screen->HitAt(finger.PressedAt) != press.Hit.get();
        });
    }

    // The same widgets show something else now, such as the next question: no press until now was meant for it.
    void Renew(const SceneObject& shown) {
        for (FirstPress& press : _presses)
            if (press.Hit && press.Hit->IsBelow(shown)) press.Hit = {};
    }

private:
    Button* CostlyAt(Vector2 place) const {
        auto* button = dynamic_cast<Button*>(Pointer::FindTarget<IPressTarget>(_screen->HitAt(place)));
        return button && button->IsCostly ? button : nullptr;
    }

    Inject<Pointer> _pointer;
    Inject<Screen> _screen;
    Inject<Time> _time;
    // The last one, and those that were still down when it came: two thumbs may tap in turn.
    struct FirstPress {
        double At;
        Ref<SceneObject> Hit;
        std::shared_ptr<const Finger> By;
    };
    std::vector<FirstPress> _presses;
};

}  // namespace Engine

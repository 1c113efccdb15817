#include "engine/DoubleTap.h"

#include "engine/SceneObject.h"
#include "engine/Screen.h"
#include "engine/widgets/Button.h"

#include <algorithm>

namespace Engine {

constexpr double Gap = 0.4, CostlyGap = 0.9, Pause = 0.45;  // in seconds
constexpr float Reach = 30, CostlyReach = 60;               // in design pixels

void DoubleTap::Press(Vector2 place, int64_t finger) {
    std::erase_if(_recent, [this](const RecentPress& press) { return _time->UnscaledNow - press.At > CostlyGap; });
    Ref<SceneObject> hit = _screen->HitAt(place);
    Button* costly = CostlyAt(place);
    // A finger that misses the button goes on, too.
    bool canGoOn = costly ? !costly->IsForManyTaps() : !Pointer::FindTarget<IPressTarget>(hit.get());
    bool goesOn = canGoOn && IsMeantForEarlier(place, true);
    bool isStray = IsStray(place);
    // A first tap into what fades is meant for what comes to light, and so is the next one.
    bool isAhead = hit && hit->IsOnItsWayOut() && std::ranges::none_of(_recent, [&](const RecentPress& press) {
        return (place - press.By->Place).Length() <= CostlyReach;
    });
    _pointer->Press(place, finger, !isStray);
    if (isStray ? goesOn : hit && hit->IsWidget() && !isAhead)
        _recent.push_back({_time->UnscaledNow, hit, _pointer->Latest(), goesOn});
}

void DoubleTap::Renew(const SceneObject& shown) {
    for (RecentPress& press : _recent)
        if (press.Hit && press.Hit->IsBelow(shown)) press.Hit = {};
}

bool DoubleTap::IsMeantForEarlier(Vector2 place, bool isCostly) const {
    return std::ranges::any_of(_recent, [&](const RecentPress& press) {
        double since = _time->UnscaledNow - press.At;
        if ((place - press.By->Place).Length() > (isCostly ? CostlyReach : Reach)) return false;
        if (isCostly && press.GoesOn && since <= Pause) return true;
        if (press.By->Dragged) return false;
        return since <= (isCostly ? CostlyGap : Gap) && _screen->HitAt(press.By->PressedAt) != press.Hit.get();
    });
}

Button* DoubleTap::CostlyAt(Vector2 place) const {
    auto* button = dynamic_cast<Button*>(Pointer::FindTarget<IPressTarget>(_screen->HitAt(place)));
    return button && button->IsCostly ? button : nullptr;
}

}  // namespace Engine

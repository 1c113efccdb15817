#include "story/tutorial/InteractiveTutorialBlocker.h"

#include "data/tutorial/TutorialSignals.h"
#include "engine/SceneObject.h"
#include "engine/Time.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(InteractiveTutorialBlocker, FIELDS(_center, _spot, _above, _below, _left, _right), EVENTS())

void InteractiveTutorialBlocker::OnCreate() {
    for (Button* border : {_above.get(), _below.get(), _left.get(), _right.get()}) {
        border->Clicked.Add(On([this] {
            if (Object().Opacity == 1) _clicked();  // before, the tap was meant for what the lesson covers
        }));
        _signalManager->Subscribe<TutorialDebugToggleSignal>(
            this, [image = Ref<Image>(border->Object().Get<Image>())](const TutorialDebugToggleSignal& signal) {
                image->Tint = {0, 0, 0, signal.IsActive ? 0.5f : 0};
            });
    }
}

// It grows dark slowly, but stays so from one lesson to the next.
void InteractiveTutorialBlocker::OnEnable() {
    if (_time->UnscaledNow - _lastSeen > 0.1) Object().Opacity = 0;
}

void InteractiveTutorialBlocker::Update() {
    _lastSeen = _time->UnscaledNow;
    Object().Opacity = std::min(1.f, Object().Opacity + _time->UnscaledDelta / FadeTime);
}

void InteractiveTutorialBlocker::Init(Callback<> action) {
    _default = std::move(action);
    _clicked = _default;
}

void InteractiveTutorialBlocker::SetBlockerClickedCallback(Callback<> action) {
    _clicked = action ? std::move(action) : _default;
}

void InteractiveTutorialBlocker::SetupBlocker(Vector2 size, Vector2 place) {
    _center->SetSize(size);
    _spot->SetActive(size != Vector2());
    _center->SetWorldPosition({place.X, place.Y, 0});
}

void InteractiveTutorialBlocker::SetHoleOpen(bool isOpen) { _spot->Get<Image>()->CatchesPointers = !isOpen; }

}  // namespace ZVK

#include "foundation/SecondTapGuard.h"

#include "engine/Pointer.h"
#include "engine/SceneObject.h"
#include "engine/Time.h"
#include "foundation/UiSignals.h"

namespace ZVK {

DEFINE_COMPONENT(SecondTapGuard, FIELDS(_pane), EVENTS())

void SecondTapGuard::OnCreate() {
    _signalManager->Subscribe<OpenUISignal>(this, [this] {
        _pane->SetWorldPosition({_pointer->Place().X, _pointer->Place().Y, 0});
        _pane->SetActive(true);
        _end = _time->UnscaledNow + Moment;
    });
}

void SecondTapGuard::Update() {
    if (_pane->IsActive() && _time->UnscaledNow >= _end) _pane->SetActive(false);
}

}  // namespace ZVK

#include "foundation/TapAnimHandler.h"

#include "engine/Layouts.h"
#include "engine/Pointer.h"
#include "foundation/ShareSignals.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(TapAnimHandler, FIELDS(_tapEffect, _dragEffect, _effectCanvas), EVENTS())

void TapAnimHandler::OnCreate() { _signalManager->Subscribe<StartScreenshotSignal>(this, &TapAnimHandler::Pause); }

void TapAnimHandler::Update() {
    bool wasPressed = std::exchange(_wasPressed, _pointer->IsPressed());
    if (!_tapAnimationAllowance) return;
    if (_wasPressed)
        wasPressed ? ShowDragEffect() : ShowTapEffect();
    else if (wasPressed)
        HideDragEffect();
}

void TapAnimHandler::ShowTapEffect() {
    if (_currentDragEffect) return;
    SceneObject& effect = GetEffect(_tapEffectPool, _tapEffect);
    MoveToPointer(effect);
    effect.SetActive(true);
}

void TapAnimHandler::ShowDragEffect() {
    if (!_currentDragEffect) _currentDragEffect = &GetEffect(_dragEffectPool, _dragEffect);
    MoveToPointer(*_currentDragEffect);
    _currentDragEffect->SetActive(true);
}

void TapAnimHandler::HideDragEffect() {
    if (auto effect = std::exchange(_currentDragEffect, nullptr)) effect->SetActive(false);
}

SceneObject& TapAnimHandler::GetEffect(Effects& pool, const Ref<SceneObject>& original) {
    auto free = std::find_if(pool.rbegin(), pool.rend(), [](const auto& effect) { return !effect->IsActive(); });
    if (free != pool.rend()) return **free;
    return *pool.emplace_back(_layouts->Copy(*original, *_effectCanvas));
}

void TapAnimHandler::MoveToPointer(SceneObject& effect) const {
    effect.SetWorldPosition({_pointer->Place().X, _pointer->Place().Y, 0});
}

void TapAnimHandler::SetTapAnimationAllowance(bool isAllowed) {
    HideDragEffect();
    _tapAnimationAllowance = isAllowed;
}

void TapAnimHandler::Pause() {
    if (!_disableParticle) {
        SetTapAnimationAllowance(false);
        _disableParticle = _scheduler->AddScheduledAction(1, On([this] {
            _disableParticle = nullptr;
            SetTapAnimationAllowance(true);
        }));
    }
    for (const Effects& pool : {_tapEffectPool, _dragEffectPool})
        for (const auto& effect : pool) effect->SetActive(false);
}

}  // namespace ZVK

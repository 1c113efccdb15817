#pragma once

#include "engine/Component.h"
#include "foundation/Scheduler.h"

namespace Engine {
class Layouts;
class Pointer;
}  // namespace Engine

namespace ZVK {

class SignalManager;

// The sparks under the player's finger: one burst for each press, and a trail while it is held. It is there in every
// scene, and rests while the screen is covered or being captured.
class TapAnimHandler : public Component {
    COMPONENT(TapAnimHandler, Component)
public:
    void SetTapAnimationAllowance(bool isAllowed);
    void HideDragEffect();

protected:
    void OnCreate() override;
    void Update() override;

private:
    using Effects = std::vector<Ref<SceneObject>>;

    void ShowTapEffect();
    void ShowDragEffect();
    void Pause();
    SceneObject& GetEffect(Effects& pool, const Ref<SceneObject>& original);
    void MoveToPointer(SceneObject& effect) const;

    Ref<SceneObject> _tapEffect, _dragEffect;  // templates. A played tap effect deactivates itself
    Ref<SceneObject> _effectCanvas;

    Inject<SignalManager> _signalManager;
    Inject<Scheduler> _scheduler;
    Inject<Pointer> _pointer;
    Inject<Layouts> _layouts;
    Effects _tapEffectPool, _dragEffectPool;
    Ref<SceneObject> _currentDragEffect;
    bool _tapAnimationAllowance = true, _wasPressed = false;
    SchedulerToken _disableParticle;  // while it is paused
};

}  // namespace ZVK

#pragma once

#include "engine/Animator.h"
#include "engine/Camera.h"
#include "foundation/SignalManager.h"

namespace ZVK {

using namespace Engine;

// The scene's cameras are there: the one that walks through the rooms, and the one for what hangs in the air before it.
struct RegisterLabyrinthCameraSignal : ISignal {
    RegisterLabyrinthCameraSignal(Camera* mainCamera, Camera* fxCamera) : MainCamera(mainCamera), FxCamera(fxCamera) {}
    Ref<Camera> MainCamera, FxCamera;
};

class LabyrinthCameraHandler : public Component {
    COMPONENT(LabyrinthCameraHandler, Component)
protected:
    void Start() override;

private:
    Ref<Camera> _mainCamera, _fxCamera;
    Inject<SignalManager> _signalManager;
};

// Moves the camera through doors, and lets the scene grow dark on the way.
class LabyrinthCameraAnimationHandler : public Component {
    COMPONENT(LabyrinthCameraAnimationHandler, Component)
public:
    void SetCameraAnimationTrigger(bool isAdvance, int doorIndex, Callback<> onAnimationDone);
    void SetCameraAnimationTrigger(bool isAdvance, Callback<> onAnimationDone);
    void ResetCameraDefault();

    // Called by clips.
    void AnimationDone() { _onAnimationDone.RunOnce(); }
    void FadeIn();
    void FadeOut();

protected:
    void OnCreate() override;

private:
    void Move(AnimationName trigger, Callback<> onAnimationDone);

    Ref<Animator> _fadeAnimator;
    Ref<Animator> _cameraAnimator;  // on the object itself
    Callback<> _onAnimationDone;
};

}  // namespace ZVK

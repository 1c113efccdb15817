#pragma once

#include "engine/Animator.h"

namespace Engine {
class ProgressBar;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

// Runs an action when a clip of its object says so.
class LoadingGenericAnimHandler : public Component {
    COMPONENT(LoadingGenericAnimHandler, Component)
public:
    // Sets a value of the animator, whose clip then leads to the action. With `isOnce` it runs only the first time.
    void SetBoolAnimator(AnimationName parameter, bool value, bool isOnce, Callback<> action);
    void SetAction(Callback<> action, bool isOnce);
    void RemoveAction() { _action = {}; }
    void TriggerAction();  // called by the clip

private:
    Ref<Animator> _animator;
    Callback<> _action;
    bool _isOnce = false;
};

// A bar that follows the progress of something long, without jumps: it takes a few seconds to each new value.
class LoadingUiHandler : public Component {
    COMPONENT(LoadingUiHandler, Component)
public:
    void SetTargetProgress(float progress);  // from 0 to 1
    void SetOnProgressBarCompleted(Callback<> action);
    // The same, and the action runs again at the end of the clip that the animator's value leads to.
    void SetOnLoadingCompletedAnimationDone(AnimationName parameter, bool value, bool isOnce, Callback<> action);
    void ResetLoadingUI();

protected:
    void Update() override;

private:
    void Show();

    Ref<ProgressBar> _progressBar;
    Ref<Text> _percentage;
    Optional<LoadingGenericAnimHandler> _animation;
    Inject<Time> _time;
    Callback<> _onCompleted;
    float _prevProgress = 0, _currentProgress = 0, _targetProgress = 0;
    double _changedAt = 0;
};

}  // namespace ZVK

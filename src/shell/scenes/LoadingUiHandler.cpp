#include "shell/scenes/LoadingUiHandler.h"

#include "engine/Format.h"
#include "engine/Time.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"

namespace ZVK {

DEFINE_COMPONENT(LoadingGenericAnimHandler, FIELDS(_animator), EVENTS(TriggerAction))
DEFINE_COMPONENT(LoadingUiHandler, FIELDS(_progressBar, _percentage, _animation), EVENTS())

void LoadingGenericAnimHandler::SetBoolAnimator(AnimationName parameter, bool value, bool isOnce, Callback<> action) {
    SetAction(std::move(action), isOnce);
    _animator->SetBool(parameter, value);
}

void LoadingGenericAnimHandler::SetAction(Callback<> action, bool isOnce) {
    _action = std::move(action);
    _isOnce = isOnce;
}

void LoadingGenericAnimHandler::TriggerAction() { _isOnce ? _action.RunOnce() : _action(); }

void LoadingUiHandler::SetTargetProgress(float progress) {
    if (progress == _targetProgress) return;
    _prevProgress = _currentProgress;
    _targetProgress = progress;
    _changedAt = _time->Now;
}

void LoadingUiHandler::SetOnProgressBarCompleted(Callback<> action) {
    _currentProgress = 0;
    _onCompleted = std::move(action);
}

void LoadingUiHandler::SetOnLoadingCompletedAnimationDone(
    AnimationName parameter, bool value, bool isOnce, Callback<> action) {
    _onCompleted = action;
    if (_animation) _animation->SetBoolAnimator(parameter, value, isOnce, std::move(action));
}

void LoadingUiHandler::ResetLoadingUI() {
    _prevProgress = _currentProgress = _targetProgress = 0;
    Show();
}

void LoadingUiHandler::Update() {
    constexpr float Duration = 3.5f;  // seconds to each new value
    if (_currentProgress != _targetProgress) {
        float share = std::clamp(static_cast<float>(_time->Now - _changedAt) / Duration, 0.0f, 1.0f);
        _currentProgress = share == 1 ? _targetProgress : _prevProgress + (_targetProgress - _prevProgress) * share;
    }
    if (_currentProgress >= 1) _onCompleted.RunOnce();
    Show();
}

void LoadingUiHandler::Show() {
    _progressBar->SetValue(_currentProgress);
    _percentage->SetValue(Format("{:.0f}%", _currentProgress * 100));
}

}  // namespace ZVK

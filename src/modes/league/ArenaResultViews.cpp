#include "modes/league/ArenaResultViews.h"

#include "engine/Animator.h"
#include "engine/Format.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "hub/MainMenuController.h"

namespace ZVK {

DEFINE_COMPONENT(ArenaResultPointUiHandler,
    FIELDS(_previousLadderPointText, _currentLadderPointText, _upText, _downText, _okButton),
    EVENTS(AnimEventShowPreviousLadderPoint, AnimEventShowCurrentLadderPoint))

void ArenaResultPointUiHandler::ShowArenaBattlePointResult(int previous, int current, Callback<> onOk) {
    _previousLadderPoint = previous;
    _currentLadderPoint = current;
    int difference = current - previous;
    if (difference < 0)
        _downText->SetValue(std::to_string(difference));
    else
        _upText->SetValue(Format("+{}", difference));
    _previousLadderPointText->SetValue(std::to_string(previous));
    _currentLadderPointText->SetValue(std::to_string(current));
    _okButton->Clicked.Set(On([this, onOk] {
        if (!std::exchange(_isOkButtonPressed, true)) FadeOut(onOk);
    }));
    Show();
    ResetArenaResultPoint();
    Animator::Trigger(Object().Get<Animator>(), difference < 0 ? "PointDown" : "PointUp");
}

void ArenaResultPointUiHandler::AnimEventShowPreviousLadderPoint() {
    _currentLadderPointText->SetValue(std::to_string(_previousLadderPoint));
}
void ArenaResultPointUiHandler::AnimEventShowCurrentLadderPoint() {
    _currentLadderPointText->SetValue(std::to_string(_currentLadderPoint));
}

DEFINE_COMPONENT(ArenaMenuAnimHandler, FIELDS(), EVENTS(HideParent, OnStartFadeIn, OnCompleteFadeIn))

void ArenaMenuAnimHandler::HideParent() {
    BaseUiHandler::HideParent();
    _mainMenuController->ShowMainMenu(MainTabScreen::City);
}

void ArenaMenuAnimHandler::SetFadeInCallback(Callback<> action) {
    _fadeInAction = std::move(action);
    StartRoutine(WaitForFadeIn());
}

Routine ArenaMenuAnimHandler::WaitForFadeIn() {
    co_await Until([this] { return _isCompleteFadeIn; });
    co_await EndOfFrame();
    _fadeInAction.RunOnce();
}

}  // namespace ZVK

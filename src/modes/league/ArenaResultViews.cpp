#include "modes/league/ArenaResultViews.h"

#include "engine/Animator.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "foundation/RecordRules.h"
#include "hub/MainMenuController.h"
#include "modes/league/FightClubDataExtensions.h"
#include "views/IconManager.h"

namespace ZVK {

DEFINE_COMPONENT(ArenaResultPointUiHandler,
    FIELDS(_previousLadderPointText, _currentLadderPointText, _upText, _downText, _okButton, _panel, _tier, _badge,
        _tierText),
    EVENTS(AnimEventShowPreviousLadderPoint, AnimEventShowCurrentLadderPoint))

void ArenaResultPointUiHandler::ShowArenaBattlePointResult(int previous, int current, Callback<> onOk) {
    _previousLadderPoint = previous;
    _currentLadderPoint = current;
    int difference = current - previous;
    (difference < 0 ? _downText : _upText)->SetValue(DescribeChange(difference));
    _previousLadderPointText->SetValue(std::to_string(previous));
    _currentLadderPointText->SetValue(std::to_string(current));
    _okButton->Clicked.Set(On([this, onOk] {
        if (!std::exchange(_isOkButtonPressed, true)) FadeOut(onOk);
    }));
    Show();
    ResetArenaResultPoint();
    Animator::Trigger(Object().Get<Animator>(), difference < 0 ? "PointDown" : "PointUp");
}

void ArenaResultPointUiHandler::ShowNewTier(const Shared::FightClubTierDataModel* tier) {
    if (_tier->IsActive() != (tier != nullptr)) {
        float height = _tier->Size().Y;  // by which the paper grows
        _panel->SetSize(_panel->Size() + Vector2(0, tier ? height : -height));
    }
    _tier->SetActive(tier != nullptr);
    if (!tier) return;
    _tierText->SetTagValue("[tier]", GetTierName(tier));
    _iconManager->Show(*_badge, nullptr);
    if (auto badge = GetInfo<Shared::TierBadgeInfo>(tier->Info); badge && !badge->BadgeName.empty())
        _iconManager->LoadArenaBadgeIcon(badge->BadgeName, _iconManager->Into(*_badge));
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

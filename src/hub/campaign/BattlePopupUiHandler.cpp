#include "hub/campaign/BattlePopupUiHandler.h"

#include "engine/Animator.h"
#include "engine/widgets/Button.h"
#include "foundation/ActivitySignals.h"
#include "foundation/UiLayerSaverService.h"
#include "story/CampaignPlayer.h"

namespace ZVK {

DEFINE_COMPONENT(BattlePopupUiHandler, FIELDS(_animatorPopupBattle, _buttonCloseFormation, _buttonBattle), EVENTS())

void BattlePopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _buttonBattle->Clicked.Set(On(&BattlePopupUiHandler::StartBattle));
    _buttonCloseFormation->Clicked.Set(On(&BattlePopupUiHandler::OnBackButtonPressed));
}

void BattlePopupUiHandler::Show() {
    BasePopupUiHandler::Show();
    _couldClicked = true;
    _animatorPopupBattle->SetTrigger("Fade In");
}

void BattlePopupUiHandler::Hide() { _onHideAction.RunOnce(); }

void BattlePopupUiHandler::OnBackButtonPressed() {
    if (!std::exchange(_couldClicked, false)) return;
    _onHideAction = On([this] { BasePopupUiHandler::Hide(); });
    Cancel();
}

void BattlePopupUiHandler::StartBattle() {
    if (!std::exchange(_couldClicked, false)) return;
    _onHideAction = On(&BattlePopupUiHandler::PlaySegment);
    _animatorPopupBattle->SetTrigger("FadeOutBattle");
}

void BattlePopupUiHandler::PlaySegment() {
    Callback<> done = On(&BattlePopupUiHandler::OnDone);
    _campaignPlayer->LoadTeamPreset(On([this, done](const auto&) { _campaignPlayer->PlaySegment(done); }), done);
    _signalManager->Fire(ButtonClickedSignal("formation_button"));
}

void BattlePopupUiHandler::OnDone() {
    _couldClicked = true;
    if (UiBackgroundHandler()) UiBackgroundHandler()->LeavePicture();  // it ends behind a curtain of its own
    BasePopupUiHandler::Hide();
}

}  // namespace ZVK

#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Animator;
class Button;
}  // namespace Engine

namespace ZVK {

class CampaignPlayer;

// Asks for the next battle of the campaign. Whichever button is pressed, the popup fades out first, and its clip calls
// `Hide` when that is done.
class BattlePopupUiHandler : public BasePopupUiHandler {
    COMPONENT(BattlePopupUiHandler, BasePopupUiHandler)
public:
    void Show() override;
    void Hide() override;
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    void StartBattle();
    void PlaySegment();
    void OnDone();  // the campaign has come back, or never began

    Ref<Animator> _animatorPopupBattle;
    Ref<Button> _buttonCloseFormation, _buttonBattle;
    Inject<CampaignPlayer> _campaignPlayer;
    bool _couldClicked = true;
    Callback<> _onHideAction;  // runs once
};

}  // namespace ZVK

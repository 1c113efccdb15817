#pragma once

#include "foundation/GameState.h"
#include "foundation/PopupSignals.h"
#include "views/popups/GenericPopup.h"

// Questions and notices that can do a little more than the others.

namespace Engine {
class Animator;
class Device;
class Lifecycle;
}  // namespace Engine

namespace ZVK {

struct ExternalUrlPreset;
class PlayerDataManager;

// Offers to watch an advertisement. Yes can be pressed while there is one, and a tap beside the paper leaves the
// question without an answer.
class WatchAdsPopup : public GenericPopup {
    COMPONENT(WatchAdsPopup, GenericPopup)
protected:
    void OnCreate() override;
    void Update() override;

private:
    Ref<Button> _fullButton;        // the screen beside the paper
    Ref<Animator> _yesLoadingIcon;  // turns while there is none
    Inject<IAdvertisementState, Maybe> _advertisementManager;
};

// Asks before premium currency is spent, and shows how much the player has.
class SpendingNoticePopupUiHandler : public GenericPopup {
    COMPONENT(SpendingNoticePopupUiHandler, GenericPopup)
public:
    void Ask(Request request) override;
    // What the next Yes does. With `fadeOutWaitRequest` the popup stays, its buttons locked, until the action has
    // called back; `onWait` runs when that begins.
    void SetOkAction(Step okAction, bool fadeOutWaitRequest, Callback<> onWait);

protected:
    void SayYes() override;

private:
    Ref<Text> _playerPremium;
    Ref<Animator> _yesLoadingIcon;  // turns while the popup waits for its action
    Step _okAction;
    bool _fadeOutWaitRequest = false;
    Callback<> _onWait;
    Inject<PlayerDataManager> _playerDataManager;
};

// Tells of maintenance to come, once in a run of the client, or that it has begun, which leaves only the way out.
// Neither interrupts a story.
class MaintenancePopup : public GenericPopup {
    COMPONENT(MaintenancePopup, GenericPopup)
public:
    void Ask(Request request) override;
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;
    void SayYes() override;

private:
    void HideForStory();

    MaintenancePopupType _type = MaintenancePopupType::Maintenance;
    bool _isAlreadyDisplayed = false;
    Optional<Button> _discordButton;
    Inject<ICampaignState, Maybe> _campaignPlayer;
    Inject<const ExternalUrlPreset> _externalUrlConfig;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
};

}  // namespace ZVK

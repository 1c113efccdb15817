#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Animator;
class Button;
}  // namespace Engine

namespace ZVK {

class HubButton;
class HubFeatures;
class MainMenuController;

// The bar at the top of the main menu: who plays, what he owns, and the side bar. The controller decides what of it
// each screen shows.
class HeaderMenuUiHandler : public BaseUiHandler {
    COMPONENT(HeaderMenuUiHandler, BaseUiHandler)
public:
    void DisplayCurrencyHud(bool isActive);
    void DisplayPlayerHud(bool isActive);
    void DisplaySideMenu(bool isActive);
    void DisplayDailyBonusButton(bool isActive);
    void DisplayEventButton(bool isActive);

    // For what flies into the purse.
    SceneObject& GoldPurse() const;
    void PlayIncreaseGoldAnimation();
    void PlayIncreasePremiumAnimation();

protected:
    void OnCreate() override;
    void Start() override;

private:
    void RequestSettingBadge();

    Ref<SceneObject> _currencyHud, _playerHud, _sideMenu, _buttonDailyBonus;
    Ref<HubButton> _buttonSetting, _buttonEvent;
    Ref<Button> _buttonDiamond;
    Ref<Animator> _goldAnimator, _premiumAnimator;

    Inject<MainMenuController> _controller;
    Inject<HubFeatures> _features;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK

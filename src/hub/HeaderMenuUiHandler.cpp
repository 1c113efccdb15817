#include "hub/HeaderMenuUiHandler.h"

#include "engine/Animator.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "foundation/StartupSignals.h"
#include "hub/HubButton.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuController.h"

namespace ZVK {

DEFINE_COMPONENT(HeaderMenuUiHandler,
    FIELDS(_currencyHud, _playerHud, _sideMenu, _buttonDailyBonus, _buttonSetting, _buttonDiamond, _buttonEvent,
        _goldAnimator, _premiumAnimator),
    EVENTS())

void HeaderMenuUiHandler::OnCreate() {
    _buttonSetting->Button().Clicked.Add(On([this] { _controller->ShowSubMenu(SubMenu::Setting, true); }));
    _buttonDiamond->Clicked.Add(On([this] { _features->Open(HubFeature::PremiumShop); }));
}

void HeaderMenuUiHandler::Start() {
    RequestSettingBadge();
    _signalManager->Subscribe<LateBindingSignal>(this, &HeaderMenuUiHandler::RequestSettingBadge);
}

void HeaderMenuUiHandler::RequestSettingBadge() {
    _features->GetNotification(HubFeature::Setting, On([this](int count) { _buttonSetting->SetNotification(count); }));
}

void HeaderMenuUiHandler::DisplayCurrencyHud(bool isActive) { _currencyHud->SetActive(isActive); }
void HeaderMenuUiHandler::DisplayPlayerHud(bool isActive) { _playerHud->SetActive(isActive); }
void HeaderMenuUiHandler::DisplaySideMenu(bool isActive) { _sideMenu->SetActive(isActive); }
void HeaderMenuUiHandler::DisplayDailyBonusButton(bool isActive) { _buttonDailyBonus->SetActive(isActive); }
void HeaderMenuUiHandler::DisplayEventButton(bool isActive) { _buttonEvent->Object().SetActive(isActive); }

SceneObject& HeaderMenuUiHandler::GoldPurse() const { return _goldAnimator->Object(); }
void HeaderMenuUiHandler::PlayIncreaseGoldAnimation() { Animator::Trigger(_goldAnimator, "Increase"); }
void HeaderMenuUiHandler::PlayIncreasePremiumAnimation() { Animator::Trigger(_premiumAnimator, "Increase"); }

}  // namespace ZVK

#include "views/popups/SpecialPopups.h"

#include "data/player/PlayerDataManager.h"
#include "engine/Animator.h"
#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/IAudioManager.h"
#include "records/UrlPresets.h"
#include "views/DisplayPlayerDataHandler.h"

namespace ZVK {

// ---- Advertisements

DEFINE_COMPONENT(WatchAdsPopup, FIELDS(_fullButton, _yesLoadingIcon), EVENTS())

void WatchAdsPopup::OnCreate() {
    GenericPopup::OnCreate();
    _yesLoadingIcon->SetKeepsState(true);
    _fullButton->Clicked.Add(On(&WatchAdsPopup::SayNothing));
}

void WatchAdsPopup::Update() {
    bool isReady = _advertisementManager && _advertisementManager->IsRewardedVideoAdsAvailable();
    _panel->Yes()->SetInteractable(isReady);
    _yesLoadingIcon->SetBool("IsLoading", !isReady);
}

// ---- Spending

DEFINE_COMPONENT(SpendingNoticePopupUiHandler, FIELDS(_playerPremium, _yesLoadingIcon), EVENTS())

void SpendingNoticePopupUiHandler::SetOkAction(Step okAction, bool fadeOutWaitRequest, Callback<> onWait) {
    _okAction = std::move(okAction);
    _fadeOutWaitRequest = fadeOutWaitRequest;
    _onWait = std::move(onWait);
}

void SpendingNoticePopupUiHandler::Ask(Request request) {
    if (_playerDataManager->IsPlayerDataAvailable())
        _playerPremium->SetValue(PurseAmount::Write(_playerDataManager->GetCurrency(Shared::CurrencyType::Premium)));
    _panel->Yes()->SetInteractable(true);
    _yesLoadingIcon->SetBool("IsLoading", false);
    GenericPopup::Ask(std::move(request));
}

void SpendingNoticePopupUiHandler::SayYes() {
    if (!TakeAnswer()) return;
    if (!_fadeOutWaitRequest || !_okAction) {
        _okAction({});
        return Close("SFX_ButtonAccept", Finish());
    }
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    _panel->Yes()->SetInteractable(false);
    _panel->No()->SetInteractable(false);
    _yesLoadingIcon->SetBool("IsLoading", true);
    _okAction(On([this] {
        if (std::exchange(_fadeOutWaitRequest, false)) FadeOutWith(Finish(), true);
    }));
    _onWait();
}

// ---- Maintenance

DEFINE_COMPONENT(MaintenancePopup, FIELDS(_type, _discordButton), EVENTS())

void MaintenancePopup::OnCreate() {
    GenericPopup::OnCreate();
    if (_campaignPlayer) _campaignPlayer->OnVNStartsPlaying.Add(On(&MaintenancePopup::HideForStory));
    if (_discordButton)
        _discordButton->Clicked.Add(On([this] { _device->OpenUrl(_externalUrlConfig->GetUrl("Discord")); }));
}

void MaintenancePopup::Ask(Request request) {
    bool isPlayingStory = _campaignPlayer && _campaignPlayer->IsPlayingStory();
    if (isPlayingStory || (_type == MaintenancePopupType::PreMaintenance && std::exchange(_isAlreadyDisplayed, true)))
        return request.OnHide();
    GenericPopup::Ask(std::move(request));
}

void MaintenancePopup::SayYes() {
    if (_type == MaintenancePopupType::Maintenance)
        _lifecycle->Quit();
    else
        GenericPopup::SayYes();
}

void MaintenancePopup::OnBackButtonPressed() {
    if (_type == MaintenancePopupType::PreMaintenance) GenericPopup::OnBackButtonPressed();
}

void MaintenancePopup::HideForStory() {
    if (TakeAnswer()) SetOnHideAction(Finish());
    if (Object().IsActive()) Hide();
}

}  // namespace ZVK

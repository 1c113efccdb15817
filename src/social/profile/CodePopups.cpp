#include "social/profile/CodePopups.h"

#include "data/player/PlayerDataManager.h"
#include "data/requests/SystemRequests.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "integrations/DeviceManager.h"
#include "records/ErrorCodes.h"

namespace ZVK {

// ---- The player's ids

DEFINE_COMPONENT(IdPopupUiHandler, FIELDS(_acceptButton, _closeFullButton, _codeText), EVENTS())
DEFINE_COMPONENT(PlayerIdUiHandler, FIELDS(), EVENTS())
DEFINE_COMPONENT(AsteriskCodeUiHandler, FIELDS(), EVENTS())

void IdPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _acceptButton->Clicked.Add(On([this] { FadeOut(); }));
    _closeFullButton->Clicked.Add(On([this] { Cancel(); }));
}

void IdPopupUiHandler::ShowId(const std::string& id) {
    _codeText->SetTagValue("[code]", id);
    _deviceManager->CopyToClipboard(id);
    BasePopupUiHandler::Show();
}

void PlayerIdUiHandler::Show() { ShowId(_playerDataManager->PlayerId()); }

void AsteriskCodeUiHandler::Show() {
    _requests->GetId({_playerDataManager->PlayerId()}, On([this](std::shared_ptr<GetTopUpIdResponse> reply) {
        if (reply->IsSuccess) return ShowId(reply->AliasId);
        TellRefusal(*_signalManager, *reply, "popup.not_done");
    }));
}

// ---- Promotional codes

DEFINE_COMPONENT(
    RedeemCodePopupUiHandler, FIELDS(_codeInputField, _confirmButton, _cancelButton, _closeFullButton), EVENTS())

void RedeemCodePopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _confirmButton->Clicked.Add(On(&RedeemCodePopupUiHandler::RedeemCode));
    for (const auto& button : {_cancelButton, _closeFullButton})
        button->Clicked.Add(On(&RedeemCodePopupUiHandler::OnBackButtonPressed));
    _codeInputField->Changed.Add(
        On([this](const std::string& code) { _confirmButton->SetInteractable(!code.empty()); }));
    _codeInputField->Submitted.Add(On([this](const std::string& code) {
        if (!code.empty()) RedeemCode();
    }));
}

void RedeemCodePopupUiHandler::Show() {
    BasePopupUiHandler::Show();
    ResetRedeemCodePopup();
}

void RedeemCodePopupUiHandler::ResetRedeemCodePopup() {
    _codeInputField->SetValue("");
    _confirmButton->SetInteractable(false);
    _isAllowedToInput = true;
}

void RedeemCodePopupUiHandler::RedeemCode() {
    if (!std::exchange(_isAllowedToInput, false)) return;
    _requests->ClaimRedeemCode({_playerDataManager->PlayerId(), _codeInputField->Value()},
        On([this](std::shared_ptr<ClaimRedeemCodeResponse> reply) {
            if (reply->IsSuccess) {
                ResetRedeemCodePopup();
                return _signalManager->Fire(ShowPopupSignal("popup.redeem_success"));
            }
            _isAllowedToInput = true;  // it may be a slip of the finger, or the same code may do later
            if (reply->ErrorCode == ErrorCodes::RedeemCodeUnknown || reply->ErrorCode == ErrorCodes::RedeemCodeUsed)
                return _signalManager->Fire(ShowPopupSignal("popup.redeem_failed"));
            TellRefusal<ShowTimedPopupSignal>(*_signalManager, *reply, "popup.not_done");
        }));
}

void RedeemCodePopupUiHandler::OnBackButtonPressed() {
    if (std::exchange(_isAllowedToInput, false)) FadeOut();
}

}  // namespace ZVK

#include "social/profile/TextPopups.h"

#include "data/player/PlayerProgress.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "hub/HubFeatures.h"
#include "social/settings/SettingMenuUiHandler.h"
#include "views/DisplayPlayerDataHandler.h"

namespace ZVK {

using Shared::CurrencyType;

// ---- What both have in common

DEFINE_COMPONENT(ProfileTextPopupUiHandler,
    FIELDS(_inputField, _lengthText, _confirmButton, _closeButton, _closeFullButton, _maxCharacter, _autoFocusDelay),
    EVENTS())

void ProfileTextPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _inputField->SetLimit(_maxCharacter);
    _inputField->Changed.Add(On([this](const std::string&) { ShowLength(); }));
    _confirmButton->Clicked.Add(On([this] { Submit(); }));
    _inputField->Submitted.Add(On([this](const std::string&) {
        if (_confirmButton->IsInteractable()) Submit();
    }));
    _closeButton->Clicked.Add(On([this] {
        if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
        FadeOut();
    }));
    _closeFullButton->Clicked.Add(On([this] { Cancel(); }));
}

void ProfileTextPopupUiHandler::OnEnable() {
    SetSending(false);
    _inputField->SetValue(CurrentText());
    ShowLength();
    StartRoutine(FocusLater());
}

void ProfileTextPopupUiHandler::ShowLength() {
    _lengthText->SetValue(Format("{0}/{1}", _inputField->Length(), _maxCharacter));
}

Routine ProfileTextPopupUiHandler::FocusLater() {
    co_await Seconds(_autoFocusDelay);
    _inputField->Focus();
}

const std::string& ProfileTextPopupUiHandler::TypedText() const { return _inputField->Value(); }

bool ProfileTextPopupUiHandler::IsUnchanged() {
    if (TypedText() != CurrentText()) return false;
    _signalManager->Fire(ShowPopupSignal("popup." + PopupName() + "_unchanged"));
    return true;
}

void ProfileTextPopupUiHandler::SetSending(bool isSending) { _confirmButton->SetInteractable(!isSending); }

void ProfileTextPopupUiHandler::OnAnswer(const BaseResponse& reply) {
    if (reply.IsSuccess) _settingMenu->RefreshScreen();
    if (reply.IsSuccess || !HasPopupOfItsOwn(reply))
        _signalManager->Fire(ShowPopupSignal("popup." + PopupName() + (reply.IsSuccess ? "_success" : "_failed")));
    if (Object().IsActive()) FadeOut();  // the back key may have been faster
}

// ---- The name

DEFINE_COMPONENT(PlayerNameUiHandler, FIELDS(_costText), EVENTS())

int PlayerNameUiHandler::GetCurrentCost() const {
    return NameChangeCost(_playerDataManager->Player().Miscellaneous.NameChangeCount);
}

void PlayerNameUiHandler::OnEnable() {
    ProfileTextPopupUiHandler::OnEnable();
    _costText->SetValue(std::to_string(GetCurrentCost()));
}

void PlayerNameUiHandler::SetPlayerName() {
    int cost = GetCurrentCost();
    if (!_playerDataManager->CheckResourceAvailability(CurrencyType::Premium, cost)) {
        FadeOut();
        return _features->TellMissing(
            {CurrencyType::Premium}, On([this] { _features->Open(HubFeature::PremiumShop); }));
    }
    if (IsUnchanged()) return;
    std::string name = TypedText();
    _playerProgress->ChangeProfileName(
        _playerDataManager->PlayerId(), name, Finish<ChangePlayerNameResponse>([this, name, cost] {
            _playerDataManager->RemoveCurrencies(CurrencyType::Premium, cost);
            _playerProgress->ChangePlayerName(name);
            _playerPanel->DisplayPlayerData();
        }));
}

// ---- The text below it

DEFINE_COMPONENT(PlayerDescriptionUiHandler, FIELDS(), EVENTS())

void PlayerDescriptionUiHandler::SetPlayerDescription() {
    if (IsUnchanged()) return;
    std::string text = TypedText();
    _playerProgress->ChangeProfileBio(_playerDataManager->PlayerId(), text,
        Finish<ChangePlayerBioResponse>([this, text] { _playerDataManager->Player().PlayerInfo.Bio = text; }));
}

}  // namespace ZVK

#include "shell/front/AccountSheetUiHandler.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"

namespace ZVK {

DEFINE_COMPONENT(
    AccountSheetUiHandler, FIELDS(_email, _password, _note, _faultStyle, _login, _create, _close), EVENTS())

void AccountSheetUiHandler::Initialize() {
    _signalManager->Subscribe<QXT::ShowAccountSheetSignal>(this, &AccountSheetUiHandler::Open);
}

void AccountSheetUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _login->Clicked.Add(On([this] { Submit(false); }));
    _create->Clicked.Add(On([this] { Submit(true); }));
    _close->Clicked.Add(On([this] { Cancel(); }));
    _email->Submitted.Add(On([this](const std::string&) { StartRoutine(GoToPassword()); }));
    _email->Tabbed.Add(On([this] { _password->Focus(); }));
    _password->Submitted.Add(On([this](const std::string&) { Submit(false); }));
}

void AccountSheetUiHandler::Open(const QXT::ShowAccountSheetSignal& signal) {
    _onSend = signal.OnSend;
    _onClose = signal.OnClose;
    _password->SetValue("");
    Tell("LABEL_HELP");
    SetWaiting(false);
    Show();
}

// A frame later, since the same press of the enter key would send the sheet.
Routine AccountSheetUiHandler::GoToPassword() {
    co_await NextFrame();
    _password->Focus();
}

void AccountSheetUiHandler::Submit(bool isNew) {
    if (!_login->IsInteractable()) return;
    SetWaiting(true);
    Tell("LABEL_WAITING");
    _onSend(isNew, {_email->Value(), _password->Value()}, On([this](const std::string& fault) {
        SetWaiting(false);
        if (!fault.empty()) return Tell(fault, true);
        _onClose = {};
        _email->SetValue("");
        _password->SetValue("");
        FadeOut();
    }));
}

void AccountSheetUiHandler::Tell(const std::string& text, bool isFault) {
    _note->SetStringID(text);
    _note->Object().Get<Text>()->SetStyleInstead(isFault ? _faultStyle : "");
}

void AccountSheetUiHandler::SetWaiting(bool isWaiting) {
    for (const auto& button : {_login, _create, _close}) button->SetInteractable(!isWaiting);
}

void AccountSheetUiHandler::Cancel(Callback<> onHideAction) {
    if (!_close->IsInteractable()) return;  // what was sent is answered soon
    _password->SetValue("");
    BasePopupUiHandler::Cancel(std::move(onHideAction));
    _onClose.RunOnce();
}

}  // namespace ZVK

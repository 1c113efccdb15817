#pragma once

#include "foundation/BaseUiHandler.h"
#include "integrations/account/TrialAccountNative.h"

namespace Engine {
class Button;
class InputField;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;

// The page of the account service, as long as it has none of its own on this device: e-mail and password, for an
// account that is there or a new one. It tells what went wrong by itself, and stays open until the player is in or goes
// back.
class AccountSheetUiHandler : public BasePopupUiHandler, public IInitializable {
    COMPONENT(AccountSheetUiHandler, BasePopupUiHandler)
public:
    using BasePopupUiHandler::Cancel;
    void Initialize() override;
    void Cancel(Callback<> onHideAction) override;

protected:
    void OnCreate() override;

private:
    void Open(const QXT::ShowAccountSheetSignal& signal);
    Routine GoToPassword();
    void Submit(bool isNew);
    void Tell(const std::string& text, bool isFault = false);
    void SetWaiting(bool isWaiting);

    Ref<InputField> _email, _password;
    Ref<LocalizationObject> _note;
    std::string _faultStyle;  // of the note, when it tells what went wrong
    Ref<Button> _login, _create, _close;
    QXT::ShowAccountSheetSignal::Send _onSend;
    Callback<> _onClose;
};

}  // namespace ZVK

#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class InputField;
}  // namespace Engine
namespace QXT {
class DeviceManager;
}

namespace ZVK {

class LocalizationObject;
class PlayerDataManager;
struct RedeemCodeRequestManager;
struct TopUpRequestManager;

// Shows an id of the player's and puts it into the clipboard.
class IdPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(IdPopupUiHandler, BasePopupUiHandler)
protected:
    void OnCreate() override;
    void ShowId(const std::string& id);

    Inject<PlayerDataManager> _playerDataManager;

private:
    Ref<Button> _acceptButton, _closeFullButton;
    Ref<LocalizationObject> _codeText;
    Inject<QXT::DeviceManager> _deviceManager;
};

// By which support finds the player.
class PlayerIdUiHandler : public IdPopupUiHandler {
    COMPONENT(PlayerIdUiHandler, IdPopupUiHandler)
public:
    void Show() override;
};

// By which shops outside of the game know him.
class AsteriskCodeUiHandler : public IdPopupUiHandler {
    COMPONENT(AsteriskCodeUiHandler, IdPopupUiHandler)
public:
    void Show() override;

private:
    Inject<TopUpRequestManager> _requests;
};

// Takes promotional codes, one after another. Until the server has answered it can neither send nor close.
class RedeemCodePopupUiHandler : public BasePopupUiHandler {
    COMPONENT(RedeemCodePopupUiHandler, BasePopupUiHandler)
public:
    void Show() override;
    void RedeemCode();
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    void ResetRedeemCodePopup();

    Ref<InputField> _codeInputField;
    Ref<Button> _confirmButton, _cancelButton, _closeFullButton;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<RedeemCodeRequestManager> _requests;
    bool _isAllowedToInput = true;
};

}  // namespace ZVK

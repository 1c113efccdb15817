#pragma once

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class InputField;
class Text;
}  // namespace Engine

namespace ZVK {

class DisplayPlayerDataHandler;
class HubFeatures;
class SettingMenuUiHandler;

// What the player says about himself, typed into a field. The server hears of a change first; whatever it answers, the
// popup closes.
class ProfileTextPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(ProfileTextPopupUiHandler, BasePopupUiHandler)
protected:
    void OnCreate() override;
    void OnEnable() override;
    virtual const std::string& CurrentText() const = 0;
    virtual void Submit() = 0;
    // Of the popups that tell how it went: "set_player_name" is followed by "_unchanged", "_success" or
    // "_failed".
    virtual std::string PopupName() const = 0;

    const std::string& TypedText() const;
    bool IsUnchanged();  // and the player has been told
    // Keeps the answer of the server: `apply` brings it into the player's record.
    template <class Reply, class F>
    Answer<Reply> Finish(F apply) {
        SetSending(true);
        return On([this, apply](std::shared_ptr<Reply> reply) {
            if (reply->IsSuccess) apply();
            OnAnswer(*reply);
        });
    }

    Inject<PlayerDataManager> _playerDataManager;
    Inject<PlayerProgress> _playerProgress;

private:
    void ShowLength();
    Routine FocusLater();
    void SetSending(bool isSending);
    void OnAnswer(const BaseResponse& reply);

    Ref<InputField> _inputField;
    Ref<Text> _lengthText;
    Ref<Button> _confirmButton, _closeButton, _closeFullButton;
    int32_t _maxCharacter = 0;
    float _autoFocusDelay = 0.2f;  // seconds
    Inject<SettingMenuUiHandler> _settingMenu;
};

// The first new name is free.
class PlayerNameUiHandler : public ProfileTextPopupUiHandler {
    COMPONENT(PlayerNameUiHandler, ProfileTextPopupUiHandler)
public:
    int GetCurrentCost() const;

protected:
    void OnEnable() override;
    const std::string& CurrentText() const override { return _playerDataManager->Player().PlayerInfo.Name; }
    void Submit() override { SetPlayerName(); }
    std::string PopupName() const override { return "set_player_name"; }

private:
    void SetPlayerName();

    Ref<Text> _costText;
    Inject<DisplayPlayerDataHandler> _playerPanel;
    Inject<HubFeatures> _features;
};

class PlayerDescriptionUiHandler : public ProfileTextPopupUiHandler {
    COMPONENT(PlayerDescriptionUiHandler, ProfileTextPopupUiHandler)
protected:
    const std::string& CurrentText() const override { return _playerDataManager->Player().PlayerInfo.Bio; }
    void Submit() override { SetPlayerDescription(); }
    std::string PopupName() const override { return "set_player_description"; }

private:
    void SetPlayerDescription();
};

}  // namespace ZVK

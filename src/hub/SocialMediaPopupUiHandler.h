#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Device;
}  // namespace Engine

namespace ZVK {

class PlayerProgress;
class QuestionairePopupUiHandler;
class SideUiHandler;
struct ExternalUrlPreset;

// The ways to the game's community, and to the survey. The server may have a reward for some of them, so it hears
// first.
class SocialMediaPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(SocialMediaPopupUiHandler, BasePopupUiHandler)
public:
    void Cancel() override { FadeOut(); }  // without a sound

protected:
    void OnCreate() override;

private:
    void ValidateDiscord();
    void ValidateTwitter();
    void OpenURL(std::string_view key);
    void Follow(std::string_view key);  // there may be a quest for it

    Ref<Button> _discordButton, _facebookButton, _instagramButton, _twitterButton, _surveyButton, _backButton;
    Inject<QuestionairePopupUiHandler, Maybe> _questionnaire;
    Inject<SideUiHandler, Maybe> _sideBar;
    Inject<PlayerProgress> _playerProgress;
    Inject<const ExternalUrlPreset> _urlPreset;
    Inject<Device> _device;
};

// Asks for the player's opinion.
class QuestionairePopupUiHandler : public BasePopupUiHandler {
    COMPONENT(QuestionairePopupUiHandler, BasePopupUiHandler)
protected:
    void OnCreate() override;

private:
    void OpenLink();

    Ref<Button> _openLink, _closeButton;
    Inject<SideUiHandler, Maybe> _sideBar;
    Inject<PlayerProgress> _playerProgress;
    Inject<const ExternalUrlPreset> _urlPreset;
    Inject<Device> _device;
};

}  // namespace ZVK

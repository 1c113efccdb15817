#pragma once

#include "foundation/BaseUiHandler.h"
#include "foundation/LocalizationManager.h"

namespace Engine {
class Animator;
class Button;
class Clock;
class Scenes;
class Text;
}  // namespace Engine

namespace ZVK {

class LocalSettingsUtility;
class LoginManager;
class PlayerDataManager;
struct IdCheckSignal;
struct LoginDoneSignal;
struct VersionSettings;

// The title. It asks a new player for his language, and leads to the main menu once the game has loaded. What is seen
// when is up to its clips, which learn of each step by a trigger.
class FrontScreenHandler : public BaseUiHandler {
    COMPONENT(FrontScreenHandler, BaseUiHandler)
public:
    void OpenGame();  // called by the clip that leaves the title, at its end

protected:
    void OnCreate() override;

private:
    void DecideShowingLogin(const IdCheckSignal& check);
    void DecideFirstScreen(const LoginDoneSignal& login);
    void FinishLoadInitialData();
    void ButtonGuestPressed();
    void SelectLanguage(Language language);
    void ButtonFingerPressed();
    void StartLoadScene();
    void LoadMain();

    Ref<Animator> _animator;
    Ref<Button> _tapButton, _guestButton;
    Ref<Text> _playerId, _version;

    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<LoginManager> _loginManager;
    Inject<PlayerDataManager> _player;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<LocalizationManager> _localization;
    Inject<Device> _device;
    Inject<Clock> _clock;
    Inject<Scenes> _scenes;
    Inject<const VersionSettings> _versionSettings;
    bool _isInitDataLoaded = false, _isDataLoaded = false, _isAnimationCompleted = false, _isLeaving = false;
};

}  // namespace ZVK

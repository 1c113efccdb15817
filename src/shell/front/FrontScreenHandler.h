#pragma once

#include "foundation/BaseUiHandler.h"
#include "foundation/LocalizationManager.h"

namespace Engine {
class Animator;
class Button;
class Clock;
class Lifecycle;
class Text;
}  // namespace Engine

namespace ZVK {

class AssetBundleManager;
class FrontFlowController;
class LocalSettingsUtility;
class LocalizationObject;
class LoginManager;
class PlayerDataManager;
class PlayerMemory;
class PlayerProgress;
class TermsOfServiceUIHandler;
class TutorialManager;
class VersionManager;
struct IdCheckSignal;
struct LoginDoneSignal;

struct TappedToStartSignal : ISignal {};  // the player wants to go in

// The title. It asks a new player for his account and his language, shows him the terms of service, and leads to the
// main menu once the game has loaded. What is seen when is up to its clips, which learn of each step by a trigger.
class FrontScreenHandler : public BaseUiHandler {
    COMPONENT(FrontScreenHandler, BaseUiHandler)
public:
    void OpenTerms();  // called by clips, like the next one
    void OpenGame();   // the title has gone

protected:
    void OnCreate() override;

private:
    void DecideShowingLogin(const IdCheckSignal& check);
    void DecideFirstScreen(const LoginDoneSignal& login);
    void FinishLoadInitialData();
    void ButtonLoginPressed();
    void ButtonGuestPressed();
    void EnableButtons(bool areEnabled);
    void SelectLanguage(Language language);
    void ButtonFingerPressed();
    void StartLoadScene();
    void Leave();

    Ref<Animator> _animator;
    Ref<Button> _tapButton, _loginButton, _guestButton;
    Ref<Text> _version;
    Ref<LocalizationObject> _loginLabel, _playerId;
    Ref<TermsOfServiceUIHandler> _terms;

    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<LoginManager> _loginManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _playerProgress;
    Inject<PlayerMemory> _playerMemory;
    Inject<TutorialManager> _tutorialManager;
    Inject<FrontFlowController> _flow;
    Inject<AssetBundleManager> _bundles;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<VersionManager> _versionManager;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
    Inject<Clock> _clock;
    bool _isInitDataLoaded = false, _isLeaving = false;
    int _choice = 0;  // counts the presses on how to log in
};

}  // namespace ZVK

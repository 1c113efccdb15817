#include "shell/front/FrontScreenHandler.h"

#include "data/player/PlayerDataManager.h"
#include "engine/Animator.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Scenes.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/AnalyticSignals.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/PopupSignals.h"
#include "foundation/StartupSignals.h"
#include "shell/front/LoginManager.h"
#include "shell/front/SystemMonitor.h"

namespace ZVK {

DEFINE_COMPONENT(FrontScreenHandler, FIELDS(_animator, _tapButton, _guestButton, _playerId, _version), EVENTS(OpenGame))

void FrontScreenHandler::OnCreate() {
    _signalManager->SubscribeOnce<IdCheckSignal>(this, &FrontScreenHandler::DecideShowingLogin, Retroactive);
    _signalManager->SubscribeOnce<LoginDoneSignal>(this, &FrontScreenHandler::DecideFirstScreen, Retroactive);
    _signalManager->SubscribeOnce<InitialLoadDoneSignal>(this, &FrontScreenHandler::FinishLoadInitialData, Retroactive);
    _signalManager->SubscribeOnce<AllLoadDoneSignal>(
        this,
        [this] {
            _isDataLoaded = true;
            LoadMain();
        },
        Retroactive);
    _tapButton->Clicked.Add({this, [this] { ButtonFingerPressed(); }});
    _guestButton->Clicked.Add({this, [this] { ButtonGuestPressed(); }});
    _version->SetValue("Version " + _versionSettings->ClientVersionFull());
    _device->SetAwake(true);
    if (_audioManager) _audioManager->PlaySfx("SFX_AppOpen");
}

void FrontScreenHandler::DecideShowingLogin(const IdCheckSignal& check) {
    if (check.HasPlayerId)
        _loginManager->SkipLogin();
    else
        _animator->SetTrigger("NeedLogin");
}

void FrontScreenHandler::ButtonGuestPressed() {
    ShowChoicePopupSignal language;
    language.Title = "Select Language";
    language.Content =
        "Please select the language to be used in-game for <b><color=#76c4c6>Story</color></b> and "
        "<b><color=#76c4c6>Tutorial</color></b>.";
    language.YesText = "English";
    language.NoText = "Indonesia";
    language.OkAction = {this, [this] { SelectLanguage(Language::EN); }};
    language.NoAction = {this, [this] { SelectLanguage(Language::ID); }};
    _signalManager->Fire(ShowChoicePopupSignal("popup.guest_account_warning", {},
                                               {this, [this, language] { _signalManager->Fire(language); }}));
}

void FrontScreenHandler::SelectLanguage(Language language) {
    _signalManager->Fire(SetLanguageSignal(language));
    _player->Setting.LanguageSetting = language;
    _player->SaveSetting();
    _loginManager->SkipLogin();
}

void FrontScreenHandler::DecideFirstScreen(const LoginDoneSignal& login) {
    _animator->SetTrigger(login.IsFirstTime ? "FirstTime" : "NotFirstTime");
    if (login.IsFirstTime) _localSettings->ResetTermsOfService();
    _playerId->SetValue("Player " + _loginManager->PlayerId().substr(0, 12));
}

void FrontScreenHandler::FinishLoadInitialData() {
    _animator->SetTrigger("DataLoaded");
    _isInitDataLoaded = true;
}

void FrontScreenHandler::ButtonFingerPressed() {
    if (!_isInitDataLoaded || std::exchange(_isLeaving, true)) return;
    _localSettings->SaveFtueZeroFinishedFlag();
    _localSettings->SaveTermOfService("TOS_AGREE_" + _loginManager->PlayerId().substr(0, 12) + "_" +
                                      _clock->LocalNow().ToText().substr(0, 10));
    StartLoadScene();
}

void FrontScreenHandler::StartLoadScene() {
    // A player who is still in the first chapter begins the story anew.
    if (_player->Player().HasReset || _player->CurrentCampaignChapterInt() != 0) {
        _animator->SetTrigger("Tapped");
        return;
    }
    _isLeaving = false;
    _signalManager->Fire(ShowPopupSignal("popup.reset_player_ftue_confirm", {}, {this, [this] {
                                             _loginManager->ResetAccount({this, [this] {
                                                                              _localSettings->SaveTutorial(0);
                                                                              _isLeaving = true;
                                                                              _animator->SetTrigger("Tapped");
                                                                          }});
                                         }}));
}

void FrontScreenHandler::OpenGame() {
    _isAnimationCompleted = true;
    LoadMain();
}

void FrontScreenHandler::LoadMain() {
    if (_isAnimationCompleted && _isDataLoaded) _scenes->Load("Main");
}

}  // namespace ZVK

#include "shell/front/FrontScreenHandler.h"

#include "bundles/AssetBundleManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Animator.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/EitherPopupSignal.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalSettingsUtility.h"
#include "foundation/LocalizationObject.h"
#include "foundation/StartupSignals.h"
#include "shell/front/FrontFlowController.h"
#include "shell/front/LoginManager.h"
#include "shell/front/TermsOfServiceUIHandler.h"
#include "shell/front/VersionManager.h"

namespace ZVK {

DEFINE_COMPONENT(FrontScreenHandler,
    FIELDS(_animator, _tapButton, _loginButton, _guestButton, _loginLabel, _playerId, _version, _terms),
    EVENTS(OpenTerms, OpenGame))

void FrontScreenHandler::OnCreate() {
    _signalManager->SubscribeOnce<IdCheckSignal>(this, &FrontScreenHandler::DecideShowingLogin, Retroactive);
    _signalManager->SubscribeOnce<LoginDoneSignal>(this, &FrontScreenHandler::DecideFirstScreen, Retroactive);
    _signalManager->SubscribeOnce<InitialLoadDoneSignal>(this, &FrontScreenHandler::FinishLoadInitialData, Retroactive);
    _signalManager->Subscribe<LoginCheckedSignal>(this, [this] { _animator->SetTrigger("LoginChecked"); });
    _signalManager->Subscribe<LoginCanceledSignal>(this, [this] { EnableButtons(true); });
    _lifecycle->Focused.Add(On([this](bool isFocused) {
        if (isFocused && !_loginManager->HasChosen()) EnableButtons(true);
    }));
    _loginButton->Clicked.Add(On([this] { ButtonLoginPressed(); }));
    _guestButton->Clicked.Add(On([this] { ButtonGuestPressed(); }));
    _tapButton->Clicked.Add(On([this] { ButtonFingerPressed(); }));
    _version->SetValue(_versionManager->ClientVersion());
    Log::Info("Six Lanterns {}", _versionManager->ClientVersion());
    _device->SetAwake(true);
    if (_audioManager) _audioManager->PlaySfx("SFX_AppOpen");
}

// ---- Who plays

void FrontScreenHandler::DecideShowingLogin(const IdCheckSignal& check) {
    if (_signalManager->IsInHistory<LoginDoneSignal>()) return;  // the title is shown again
    if (check.HasAccountId)
        _loginManager->CheckLogin();
    else if (check.HasPlayerId)
        _loginManager->SkipLogin();
    else
        _animator->SetTrigger("NeedLogin");
}

void FrontScreenHandler::EnableButtons(bool areEnabled) {
    _loginButton->SetInteractable(areEnabled);
    _guestButton->SetInteractable(areEnabled);
    if (areEnabled) _loginLabel->SetStringID("LOGIN");
}

void FrontScreenHandler::ButtonLoginPressed() {
    EnableButtons(false);
    _loginLabel->SetStringID("CONNECTING");
    _loginManager->CheckLoginServerConnection(On([this, choice = ++_choice](bool isReachable) {
        if (choice != _choice) return;  // the buttons came back meanwhile, and one was pressed
        if (isReachable) return _loginManager->CheckLogin();
        _signalManager->Fire(ShowPopupSignal("popup.login_failed_connection"));
        EnableButtons(true);
    }));
}

void FrontScreenHandler::ButtonGuestPressed() {
    ++_choice;
    EnableButtons(false);
    ShowEitherPopupSignal language;
    language.Title = "Select Language";
    language.Content =
        "Please select the language to be used in-game for <b><color=#B92A1C>Story</color></b> and "
        "<b><color=#B92A1C>Tutorial</color></b>.";
    language.YesText = "English";
    language.NoText = "Indonesia";
    language.OkAction = On([this] { SelectLanguage(Language::EN); });
    language.NoAction = On([this] { SelectLanguage(Language::ID); });
    Callback<> stay = On([this] { EnableButtons(true); });
    language.OnBack = stay;
    _signalManager->Fire(ShowChoicePopupSignal(
        "popup.guest_account_warning", {}, On([this, language] { _signalManager->Fire(language); }), stay));
}

void FrontScreenHandler::SelectLanguage(Language language) {
    _signalManager->Fire(SetLanguageSignal(language));
    _playerMemory->Setting.LanguageSetting = language;
    _playerMemory->SaveSetting();
    _loginManager->SkipLogin();
}

void FrontScreenHandler::DecideFirstScreen(const LoginDoneSignal& login) {
    bool isFirstTime = login.IsFirstTime && !_bundles->BYPASS_POPUP;
    _animator->SetTrigger(isFirstTime ? "FirstTime" : "NotFirstTime");
    if (isFirstTime) {
        _signalManager->Fire(TrackAnalyticSignal("splash_screen"));
        _localSettings->ResetTermsOfService();
    }
    // The whole id would let whoever reads it play in his place.
    std::string id = _loginManager->PlayerId().substr(0, 12);
    Log::Info("Player {}", id);
    _playerId->SetTagValue("[id]", id);
    _playerId->SetStringID("PLAYER");
}

// ---- On to the game

void FrontScreenHandler::FinishLoadInitialData() {
    _animator->SetTrigger(_localSettings->IsAgreeWithTermOfService() ? "DataLoaded" : "DataLoadedAndOpenTOS");
    _isInitDataLoaded = true;
    if (!_localSettings->IsFtueZeroFinished()) _signalManager->Fire(FtueStep("ftue00-05_InitMasterData"));
}

void FrontScreenHandler::OpenTerms() { _terms->FadeIn(); }

void FrontScreenHandler::ButtonFingerPressed() {
    if (!_isInitDataLoaded || std::exchange(_isLeaving, true)) return;
    _signalManager->Fire(TappedToStartSignal());
    if (!_localSettings->IsFtueZeroFinished()) {
        _signalManager->Fire(FtueStep("ftue00-06_TapFingerPrint"));
        _signalManager->Fire(TrackAnalyticSignal("ftue_main", {{"main_id", "ftue00_init"}}, true));
        _localSettings->SaveFtueZeroFinishedFlag();
        _signalManager->Fire(TrackAnalyticSignal("fingerprint_click"));
    }
    _localSettings->SaveTermOfService(
        "TOS_AGREE_" + _loginManager->PlayerId().substr(0, 12) + "_" + _clock->LocalNow().ToText().substr(0, 10));
    StartLoadScene();
}

void FrontScreenHandler::StartLoadScene() {
    // A player who is still in the first chapter begins the story anew.
    if (_player->Player().HasReset || _playerProgress->Place() >= CampaignPlaces::ChapterOne) return Leave();
    _isLeaving = false;
    Callback<> begin = On([this] {
        _tutorialManager->ResetTutorial();
        Leave();
    });
    Callback<> stay = On([this] { _isLeaving = false; });
    _signalManager->Fire(ShowPopupSignal("popup.reset_player_ftue_confirm", {}, On([this, begin, stay] {
        if (!std::exchange(_isLeaving, true)) _loginManager->ResetAccount(begin, stay);
    })));
}

void FrontScreenHandler::Leave() {
    _animator->SetTrigger("Tapped");
    _flow->StartLoadScene(On([this] {
        _animator->SetTrigger("Stayed");
        _isLeaving = false;
    }));
}

void FrontScreenHandler::OpenGame() { _flow->CompleteAnimation(); }

}  // namespace ZVK

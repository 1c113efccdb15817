#include "battle/view/BattleUiHandler.h"

#include "battle/FrontBattleInfo.h"
#include "battle/IBattleManager.h"
#include "battle/view/BattleFormationManager.h"
#include "battle/view/BattleSceneInput.h"
#include "battle/view/BattleScreenController.h"
#include "battle/view/BattleScreenSignals.h"
#include "battle/view/BattleViewHeroState.h"
#include "battle/view/BattleViewTimescaleManager.h"
#include "battle/view/CharacterDisplayView.h"
#include "battle/view/DisplayResultHandlers.h"
#include "battle/view/PauseBattleView.h"
#include "data/player/Landing.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "engine/Device.h"
#include "engine/Lifecycle.h"
#include "engine/SceneObject.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "engine/Tweens.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/EndTimedPopupSignal.h"
#include "foundation/GameState.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/UiSignals.h"

namespace ZVK::Battle {

namespace {
constexpr const char* AutoPlayKey = "autoplay";
constexpr const char* INDICATOR_DEFAULT_LOCALIZATION_STRINGID = "LABEL_BATTLE_BEGIN";
}  // namespace

DEFINE_COMPONENT(BattleSpeedOption, FIELDS(ButtonBehaviour, BattleSpeedValue, Button, ButtonCheckmarkList), EVENTS())

void BattleSpeedOption::ShowSpeed(BattleSpeed speed) {
    for (const auto& mark : ButtonCheckmarkList) mark->SetActive(false);
    size_t at = static_cast<size_t>(speed);
    if (at < ButtonCheckmarkList.size()) ButtonCheckmarkList[at]->SetActive(true);
}

DEFINE_COMPONENT(BattleUiHandler,
    FIELDS(_battleHeaderUIHandler, _battleFooterUIHandler, _heroSelectionHeaderUIHandler, _heroSelectionFooterUIHandler,
        _battleStartIndicatorUIHandler, _battleStartIndicatorText, _round, _textRound, _loadingScreen,
        _maxBattleSpeedNotice, _pauseMenu, _characterDisplayViews, _buttonBack, _autoButton, _resumeButton, _exitButton,
        _autoButtonCheckmark, _battleSpeedOptions, _displayVictoryHandler, _displayDefeatHandler),
    EVENTS())

void BattleUiHandler::OnCreate() {
    RegisterReturnEventSubscriber(*_signalManager);
    _device->SetAwake(true);  // nobody touches it while a battle fights by itself
    _loadingScreen->SetActive(true);
    StartRoutine(HideLoadingScreen());
    if (!IsBattleButtonAccessible()) {
        ChangeAuto(false);
        SetBattleSpeed(BattleSpeed::Normal, false, true);
    }
    _buttonBack->Object().SetActive(IsAccountStateInFreePlay());
    _buttonBack->Clicked.Add(On([this] { OnBackButtonPressed(); }));
    _autoButton->Object().SetActive(IsBattleButtonAccessible());
    _autoButton->Clicked.Add(On(&BattleUiHandler::ToggleAutoPlay));
    for (const auto& option : _battleSpeedOptions) {
        option->Button->Object().SetActive(IsBattleButtonAccessible());
        if (!IsBattleButtonAccessible()) continue;
        option->Button->Clicked.Add(On([this, speed = option->BattleSpeedValue, how = option->ButtonBehaviour] {
            if (how == BattleSpeedButtonBehaviour::Specific)
                SetBattleSpeed(speed, false, true);
            else
                CycleBattleSpeed(false, false, true);
        }));
    }
    SetSpeedButtonsEnabled(true);
    _lifecycle->Paused.Add(On([this](bool isPaused) { PauseUnless(!isPaused); }));
    _lifecycle->Focused.Add(On(&BattleUiHandler::PauseUnless));
    _resumeButton->Clicked.Add(On([this] { SetBattleSpeed(_currentNonHaltBattleSpeed, false, true); }));
    _exitButton->Clicked.Add(On([this] {
        if (_tutorialManager && _tutorialManager->IsTutorialInProgress()) return;
        Leave();
    }));
}

void BattleUiHandler::OnEnable() { _signalManager->Fire(OpenUISignal(this)); }

// However the battle was left, the next scene runs at its own pace and can be heard.
void BattleUiHandler::OnDestroy() {
    _signalManager->Fire(CloseUISignal(this));
    _time->Scale = 1;
    if (_audioManager) _audioManager->SetBlockSFXAudio(false);
}

Routine BattleUiHandler::HideLoadingScreen() {
    co_await RealSeconds(1.2f);
    _tweens->Fade(*_loadingScreen, 0, 0.3f).InRealTime().Then(On([this] { _loadingScreen->SetActive(false); }));
}

bool BattleUiHandler::IsAccountStateInFreePlay() const { return _playerProgress->IsInFreePlay(); }
bool BattleUiHandler::IsBattleButtonAccessible() const { return _playerProgress->IsBattleButtonAccessible(); }

CharacterDisplayView* BattleUiHandler::GetCharacterDisplayView(int slot) const {
    size_t at = static_cast<size_t>(slot);
    return slot >= 0 && at < _characterDisplayViews.size() ? _characterDisplayViews[at].get() : nullptr;
}

void BattleUiHandler::Init(BattleViewHeroState& heroState) {
    heroState.OnAvatarPointsValueChanged.Add(On([this](int slot, int, int, float health, float energy) {
        if (auto* view = GetCharacterDisplayView(slot)) view->UpdateValue(health, energy);
    }));
    heroState.OnInitValue.Add(On([this](int slot, int, int, float health, float energy) {
        if (auto* view = GetCharacterDisplayView(slot)) view->InitValue(health, energy);
    }));
}

// ---- The start

void BattleUiHandler::ShowBattle(Callback<> onSequenceDone) {
    const auto& party = _battleManager->PlayerPartyRosterIds();
    for (size_t slot = 0; slot < _characterDisplayViews.size(); ++slot) {
        _characterDisplayViews[slot]->Hide();
        const HeroDetailStat* participant = _battleManager->CurrentBattleInfo()->GetParticipant(static_cast<int>(slot));
        const Hero::HeroFrontData* hero =
            participant ? _heroLibrary->TryGetHeroFrontData(participant->HeroId) : nullptr;
        if (!hero) continue;
        std::string rosterId = slot < party.size() ? party[slot] : "";
        auto roster = _playerHeroes->HeroRosterDictionary.ValueOr(rosterId, nullptr);
        _characterDisplayViews[slot]->Show(roster.get(), *hero, static_cast<int>(slot));
    }
    DisplayRound(0, -1);
    bool isAuto = false;
    if (IsAccountStateInFreePlay()) {
        int saved = _battleTimeScaleManager->GetSavedTimeScaleState();
        bool isSpeed = saved >= 1 && saved <= static_cast<int>(BattleSpeed::Quadruple);
        SetBattleSpeed(isSpeed ? static_cast<BattleSpeed>(saved) : BattleSpeed::Normal, true, true);
        isAuto = _settings->GetInt(AutoPlayKey, 1) > 0;
    }
    ChangeAuto(isAuto);

    _heroSelectionHeaderUIHandler->FadeOut();
    _heroSelectionFooterUIHandler->FadeOut(On([this, onSequenceDone = std::move(onSequenceDone)] {
        _battleHeaderUIHandler->Show();
        _battleFooterUIHandler->SetOnUiAnimationDoneAction(
            On([this, onSequenceDone] { ShowBattleStartIndicator({}, onSequenceDone); }));
        _battleFooterUIHandler->Show();
    }));
}

void BattleUiHandler::ShowBattleStartIndicator(const std::string& text, Callback<> onDone) {
    if (auto* localized = _battleStartIndicatorText->Object().Get<LocalizationObject>())
        localized->SetStringID(text.empty() ? INDICATOR_DEFAULT_LOCALIZATION_STRINGID : "");
    if (!text.empty()) _battleStartIndicatorText->SetValue(text);
    _battleStartIndicatorUIHandler->SetOnUiAnimationDoneAction(On([this, onDone = std::move(onDone)] {
        _battleStartIndicatorUIHandler->Hide();
        onDone();
    }));
    _battleStartIndicatorUIHandler->Show();
}

void BattleUiHandler::DisplayRound(int round, int maxRound) {
    std::string text = round > 0 ? std::to_string(round) : "";
    if (round > 0 && maxRound > 0) text += "/" + std::to_string(maxRound);
    _textRound->SetValue(text);
    _textRound->SetStyleInstead(round == maxRound ? "last round" : "");
    if (round > 0)
        _round->Show();
    else
        _round->Hide();
}

void BattleUiHandler::SetFormationUIActiveState(
    bool isActive, bool useFadeTransition, bool waitFadeTransition, Callback<> callback) {
    SetUIElementActiveState({_heroSelectionHeaderUIHandler, _heroSelectionFooterUIHandler}, isActive, useFadeTransition,
        waitFadeTransition, std::move(callback));
}

void BattleUiHandler::SetBattleUIActiveState(
    bool isActive, bool useFadeTransition, bool waitFadeTransition, Callback<> callback) {
    SetUIElementActiveState({_battleHeaderUIHandler, _battleFooterUIHandler}, isActive, useFadeTransition,
        waitFadeTransition, std::move(callback));
}

void BattleUiHandler::SetUIElementActiveState(
    const Panels& panels, bool isActive, bool useFade, bool waitFade, Callback<> callback) {
    bool waits = waitFade && (isActive || useFade);
    for (size_t i = 0; i < panels.size(); ++i) {
        BaseUiHandler& panel = *panels[i];
        bool isAwaited = waits && i + 1 == panels.size();
        if (isActive) {
            if (isAwaited) panel.SetOnUiAnimationDoneAction(callback);  // somebody else may wait for the others
            panel.Show();
        } else if (useFade) {
            panel.FadeOut(isAwaited ? callback : Callback<>());
        } else {
            panel.Hide();
        }
    }
    if (!waits) callback();
}

// ---- Speed, auto mode, pause

void BattleUiHandler::SetBattleSpeed(BattleSpeed target, bool blockMaxSpeedNotice, bool saveState) {
    _battleTimeScaleManager->SetBattleSpeed(target, saveState);
    OnBattleSpeedUpdated(_battleTimeScaleManager->CurrentBattleSpeed(), blockMaxSpeedNotice);
}

void BattleUiHandler::CycleBattleSpeed(bool includePause, bool blockMaxSpeedNotice, bool saveState) {
    _battleTimeScaleManager->CycleBattleSpeed(includePause, saveState);
    OnBattleSpeedUpdated(_battleTimeScaleManager->CurrentBattleSpeed(), blockMaxSpeedNotice);
}

void BattleUiHandler::OnBattleSpeedUpdated(BattleSpeed speed, bool blockMaxSpeedNotice) {
    if (speed == _currentBattleSpeed) return;
    BattleSpeed before = std::exchange(_currentBattleSpeed, speed);
    if (speed == BattleSpeed::Double)
        _signalManager->Fire(ButtonClickedSignal("toggle_double_time"));
    else if (_audioManager)
        _audioManager->PlaySfx("SFX_ButtonAccept");
    if (_audioManager) _audioManager->SetBlockSFXAudio(speed == BattleSpeed::Quadruple);
    if (speed != BattleSpeed::Pause) _currentNonHaltBattleSpeed = speed;
    if (speed == BattleSpeed::Quadruple && before != BattleSpeed::Pause && !blockMaxSpeedNotice) {
        _maxBattleSpeedNotice->SetActive(false);
        _maxBattleSpeedNotice->SetActive(true);  // its clip lasts two seconds and hides it
    }
    for (const auto& option : _battleSpeedOptions) option->ShowSpeed(speed);
    if (before == BattleSpeed::Pause || speed == BattleSpeed::Pause) Pause(speed == BattleSpeed::Pause);
}

// The first battles show the pause, but only the back key does it yet.
void BattleUiHandler::SetSpeedButtonsEnabled(bool isEnabled) {
    for (const auto& option : _battleSpeedOptions)
        option->Button->SetInteractable(isEnabled && IsBattleButtonAccessible());
}

void BattleUiHandler::Pause(bool isPaused) {
    _signalManager->Fire(PauseBattleSignal(isPaused));
    _signalManager->Fire(ButtonClickedSignal("battle_toggle_pause"));
    SetSpeedButtonsEnabled(!isPaused);
    if (!isPaused) return _pauseMenu->FadeOut();
    _pauseMenu->FadeIn();  // it may still be fading out
    _exitButton->SetInteractable(!_tutorialManager || !_tutorialManager->IsTutorialInProgress());
}

void BattleUiHandler::PauseUnless(bool isLookedAt) {
    if (!isLookedAt && _battleScreenController->IsBattleOngoing()) SetBattleSpeed(BattleSpeed::Pause, false, true);
}

void BattleUiHandler::AllowPause(bool canPause) {
    _isDisableHardBackButton = !canPause;
    _exitButton->Object().SetActive(canPause);
    for (const auto& option : _battleSpeedOptions)
        if (option->BattleSpeedValue == BattleSpeed::Pause) option->Button->Object().SetActive(canPause);
}

void BattleUiHandler::ToggleAutoPlay() {
    ChangeAuto(!_battleInput->IsAutoMode());
    _signalManager->Fire(ButtonClickedSignal("toggle_auto_play"));
    _settings->SetInt(AutoPlayKey, _battleInput->IsAutoMode());
}

void BattleUiHandler::ChangeAuto(bool isOn) {
    _battleInput->SetAuto(isOn);
    _autoButtonCheckmark->SetActive(isOn);
}

void BattleUiHandler::CharacterDisplayCastSkill(int avatarIndex) {
    if (auto* view = GetCharacterDisplayView(avatarIndex)) view->PlayAnimCastSkill();
}

// ---- The end

void BattleUiHandler::OnBattleFinished() {
    _isInBattle = false;
    SetBattleSpeed(BattleSpeed::Normal, false, false);
    SetSpeedButtonsEnabled(false);
    for (const auto& view : _characterDisplayViews)
        if (!view->IsDead()) view->StopAnimation();
}

void BattleUiHandler::DisplayVictory(const BattleConfirmResult& confirmResult) {
    OnBattleFinished();
    _displayVictoryHandler->Show(confirmResult);
}

void BattleUiHandler::DisplayDefeat() {
    OnBattleFinished();
    _displayDefeatHandler->Show();
}

void BattleUiHandler::SetToReturnToChronicle() {
    if (_battleManager->CurrentBattleType() == BattleType::Chronicle && !_landing->LastChronicleZiviId.empty())
        _landing->QuickMenu = QuickMenu::CHRONICLE;
}

void BattleUiHandler::QuitBattle() {
    SetToReturnToChronicle();
    SetBattleSpeed(BattleSpeed::Normal, false, false);
    _battleManager->CancelBattle();
}

void BattleUiHandler::Leave() {
    if (!BeginLeaving()) return;
    _signalManager->Fire(EndTimedPopupSignal("popup.party_full"));
    _signalManager->Fire(GlobalFadeOutSignal(On(&BattleUiHandler::QuitBattle)));
}

void BattleUiHandler::OnBackButtonPressed() {
    if ((_isDisableHardBackButton && _isInBattle) || _isLeft) return;
    bool isPaused = _currentBattleSpeed == BattleSpeed::Pause;
    if (isPaused || _battleScreenController->IsBattleOngoing())
        return SetBattleSpeed(isPaused ? _currentNonHaltBattleSpeed : BattleSpeed::Pause, true, true);
    if (_battleScreenController->CurState() == BattleScreenController::State::Done) {
        if (_displayVictoryHandler->IsActiveAndEnabled()) _displayVictoryHandler->OnBackButtonPressed();
        if (_displayDefeatHandler->IsActiveAndEnabled()) _displayDefeatHandler->OnBackButtonPressed();
        return;
    }
    // Whoever goes to train first finds his six as he has placed them; who only looked, those of the campaign as
    // before. A club's guard counts only once it is set, and the server keeps the parties of duels and dungeons once
    // they have fought.
    BattleType battleType = _battleManager->CurrentBattleType();
    if (_formation->IsComplete() && _formation->HasChanged() && battleType != BattleType::Arena)
        _formation->RememberParty(battleType);
    Leave();
    _signalManager->Fire(BackFromBattleSignal());
    _signalManager->Fire(CloseUISignal(this));
}

}  // namespace ZVK::Battle

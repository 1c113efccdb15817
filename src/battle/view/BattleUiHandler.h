#pragma once

#include "battle/view/BattleViewTypes.h"
#include "foundation/BaseUiHandler.h"
#include "simulation/BattleConfirmResult.h"

namespace Engine {
class Button;
class Device;
class Lifecycle;
class Settings;
class Text;
class Tweens;
}  // namespace Engine

namespace ZVK {
class PlayerHeroes;
class PlayerProgress;
struct IHeroFrontLibrary;
struct ITutorialState;
struct Landing;
}  // namespace ZVK

namespace ZVK::Battle {

class BattleFormationManager;
class BattleScreenController;
class BattleSceneInput;
class BattleViewHeroState;
class BattleViewTimescaleManager;
class CharacterDisplayView;
class DisplayDefeatHandler;
class DisplayVictoryHandler;
class PauseBattleView;
struct IBattleManager;

// A control that sets the speed: to one value, or to the next with each press. It shows the mark of the present speed.
enum class BattleSpeedButtonBehaviour { Specific, Cycle };
ENUM_NAMES(BattleSpeedButtonBehaviour, Specific, Cycle)

class BattleSpeedOption : public Component {
    COMPONENT(BattleSpeedOption, Component)
public:
    BattleSpeedButtonBehaviour ButtonBehaviour = BattleSpeedButtonBehaviour::Cycle;
    BattleSpeed BattleSpeedValue = BattleSpeed::Normal;
    Ref<Engine::Button> Button;
    std::vector<Ref<SceneObject>> ButtonCheckmarkList;  // by speed; one may stand for several
    void ShowSpeed(BattleSpeed speed);
};

// The battle's interface: portraits, speed, auto mode and pause. At the end it hands over to the result. Before the
// battle, BattleSelection lets the player put the party together.
class BattleUiHandler : public BaseUiHandler {
    COMPONENT(BattleUiHandler, BaseUiHandler)
public:
    void Init(BattleViewHeroState& heroState);
    void ShowBattle(Callback<> onSequenceDone);
    void DisplayRound(int round, int maxRound);
    void ShowBattleStartIndicator(const std::string& text, Callback<> onDone);  // without a text: "Battle begin"
    void SetFormationUIActiveState(bool isActive, bool useFadeTransition, bool waitFadeTransition, Callback<> callback);
    void SetBattleUIActiveState(bool isActive, bool useFadeTransition, bool waitFadeTransition, Callback<> callback);
    void CharacterDisplayCastSkill(int avatarIndex);
    CharacterDisplayView* GetCharacterDisplayView(int slot) const;
    void DisplayVictory(const BattleConfirmResult& confirmResult);
    void DisplayDefeat();
    void ChangeAuto(bool isOn);
    void SetBattleSpeed(BattleSpeed target, bool blockMaxSpeedNotice, bool saveState);
    void CycleBattleSpeed(bool includePause, bool blockMaxSpeedNotice, bool saveState);
    void ResetTimeScale() { SetBattleSpeed(BattleSpeed::Normal, false, false); }
    void OnBackButtonPressed() override;
    // The back key, a button of the pause menu or of the result: whoever leaves first may do it, and nobody after him.
    bool BeginLeaving() { return !std::exchange(_isLeft, true); }
    bool IsLeft() const { return _isLeft; }
    void SetToReturnToChronicle();  // to the hero's page, if the battle is part of his chronicle
    ZVK::Battle::DisplayDefeatHandler* DisplayDefeatHandler() const { return _displayDefeatHandler.get(); }

    void BeginBattle() { _isInBattle = true; }
    void StopBattle() { _isInBattle = false; }  // the party was refused
    void AllowPause(bool canPause);             // not in battles against others
    bool IsAccountStateInFreePlay() const;
    bool IsBattleButtonAccessible() const;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    using Panels = std::vector<Ref<BaseUiHandler>>;
    void SetUIElementActiveState(const Panels& panels, bool isActive, bool useFade, bool waitFade, Callback<> callback);
    Routine HideLoadingScreen();
    void OnBattleSpeedUpdated(BattleSpeed speed, bool blockMaxSpeedNotice);
    void Pause(bool isPaused);
    void PauseUnless(bool isLookedAt);
    void ToggleAutoPlay();
    void SetSpeedButtonsEnabled(bool isEnabled);
    void OnBattleFinished();
    void QuitBattle();
    void Leave();

    Ref<BaseUiHandler> _battleHeaderUIHandler, _battleFooterUIHandler, _heroSelectionHeaderUIHandler,
        _heroSelectionFooterUIHandler, _battleStartIndicatorUIHandler;
    Ref<BaseUiHandler> _round;  // around the text, only while that says something
    Ref<Text> _battleStartIndicatorText, _textRound;
    Ref<SceneObject> _loadingScreen, _maxBattleSpeedNotice;
    Ref<PauseBattleView> _pauseMenu;
    std::vector<Ref<CharacterDisplayView>> _characterDisplayViews;
    Ref<Button> _buttonBack, _autoButton, _resumeButton, _exitButton;
    Ref<SceneObject> _autoButtonCheckmark;
    std::vector<Ref<BattleSpeedOption>> _battleSpeedOptions;
    Ref<ZVK::Battle::DisplayVictoryHandler> _displayVictoryHandler;
    Ref<ZVK::Battle::DisplayDefeatHandler> _displayDefeatHandler;

    BattleSpeed _currentBattleSpeed = BattleSpeed::Normal, _currentNonHaltBattleSpeed = BattleSpeed::Normal;
    bool _isInBattle = false, _isLeft = false, _isDisableHardBackButton = false;

    Inject<IAudioManager, Maybe> _audioManager;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerProgress> _playerProgress;
    Inject<Landing> _landing;
    Inject<IBattleManager> _battleManager;
    Inject<BattleViewTimescaleManager> _battleTimeScaleManager;
    Inject<BattleSceneInput> _battleInput;
    Inject<BattleScreenController> _battleScreenController;
    Inject<BattleFormationManager> _formation;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<SignalManager> _signalManager;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
    Inject<Settings> _settings;
    Inject<Time> _time;
    Inject<Tweens> _tweens;
    Inject<IHeroFrontLibrary> _heroLibrary;
};

}  // namespace ZVK::Battle

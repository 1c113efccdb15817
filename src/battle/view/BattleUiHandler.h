#pragma once

#include "battle/view/BattleViewController.h"
#include "battle/view/BattleViewTypes.h"
#include "foundation/BaseUiHandler.h"
#include "records/Stats.h"
#include "simulation/BattleConfirmResult.h"

namespace Engine {
class Button;
class Device;
class Lifecycle;
class Settings;
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {
class LocalizationObject;
class TutorialManager;
struct IHeroFrontLibrary;
struct ITutorialState;
}  // namespace ZVK

namespace ZVK::Battle {

class BattleAvatarManager;
class BattleScreenController;
class BattleSceneInput;
class BattleViewHeroState;
class BattleViewTimescaleManager;
class CharacterDisplayView;
class DisplayDefeatHandler;
class DisplayVictoryHandler;
class PauseBattleView;
class SelectBoxList;
struct IBattleManager;
struct IHeroDetailPopup;
struct ILabyrinthParty;
struct ISpecialRulePanel;
struct SelectBoxInfo;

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

// A faction among which the heroes can be filtered; None shows all.
class ZiviBoxFilter : public Component {
    COMPONENT(ZiviBoxFilter, Component)
public:
    Hero::FactionType Faction{};
    Ref<Engine::Toggle> Toggle;
};

// The battle's interface: first the heroes from whom the party is chosen, then portraits, speed, auto mode and pause,
// and at the end it hands over to the result.
class BattleUiHandler : public BaseUiHandler {
    COMPONENT(BattleUiHandler, BaseUiHandler)
public:
    // ---- During the battle (BattleUiHandler.cpp)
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
    ZVK::Battle::DisplayDefeatHandler* DisplayDefeatHandler() const { return _displayDefeatHandler.get(); }

    // ---- While the party is put together (BattleSelection.cpp)
    void ShowHeroSelection(BattleType battleType);
    void DisplayRating();
    void WaitAvatarSpawn(float delay);
    void InitializeBattleButton(bool canBeCalledMultipleTimes, Callback<ReenableBattleButtonDelegate> action,
        const std::string& buttonStringId, bool canPause);
    void EnableBattleButton();  // and gives back all that the press has taken
    void CheckBattle();
    void EnableBoxOverlays();
    void DisableBoxOverlays();
    void ValidateBoxHandlerRestrictions();
    void InvokeSelection(const std::string& rosterId);
    void HeroHoldAction(const std::string& rosterId);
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
    void SetToReturnToChronicle();
    void QuitBattle();
    void Leave(Callback<> onHidden);

    void InstallFilters();
    void DisplayHeroesBox(BattleType battleType);
    std::optional<SelectBoxInfo> CreateSelectBoxInfo(const std::string& rosterId, const std::string& heroId, int level,
        BattleType battleType) const;
    void OnBattlePressed(bool canBeCalledMultipleTimes, Callback<ReenableBattleButtonDelegate> action);
    Routine StartBattle(Callback<ReenableBattleButtonDelegate> action);

    Ref<BaseUiHandler> _battleHeaderUIHandler, _battleFooterUIHandler, _heroSelectionHeaderUIHandler,
        _heroSelectionFooterUIHandler, _battleStartIndicatorUIHandler;
    Ref<Text> _battleStartIndicatorText, _textRound;
    Ref<SceneObject> _loadingScreen, _maxBattleSpeedNotice;
    Ref<PauseBattleView> _pauseMenu;
    std::vector<Ref<CharacterDisplayView>> _characterDisplayViews;
    Ref<Button> _buttonBack, _autoButton, _resumeButton, _exitButton;
    Ref<SceneObject> _autoButtonCheckmark;
    std::vector<Ref<BattleSpeedOption>> _battleSpeedOptions;
    Ref<ZVK::Battle::DisplayVictoryHandler> _displayVictoryHandler;
    Ref<ZVK::Battle::DisplayDefeatHandler> _displayDefeatHandler;

    Ref<SelectBoxList> _scrollPaging;
    std::vector<Ref<ZiviBoxFilter>> _toggleFilter;
    Ref<Button> _buttonBattle;
    Ref<LocalizationObject> _buttonBattleText;
    Ref<Text> _textPlayerTotalRating, _textEnemyTotalRating;

    BattleSpeed _currentBattleSpeed = BattleSpeed::Normal, _currentNonHaltBattleSpeed = BattleSpeed::Normal;
    bool _pauseState = false, _autoPlayState = false;
    bool _battleInitialized = false, _isInBattle = false, _isLeft = false;
    bool _isDisableHardBackButton = false, _isAllowingInput = false;

    Inject<IAudioManager, Maybe> _audioManager;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<IBattleManager> _battleManager;
    Inject<BattleViewTimescaleManager> _battleTimeScaleManager;
    Inject<BattleSceneInput> _battleInput;
    Inject<BattleScreenController> _battleScreenController;
    Inject<ITutorialState, Maybe> _tutorialManager;
    Inject<SignalManager> _signalManager;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
    Inject<Settings> _settings;
    Inject<Time> _time;
    Inject<IHeroFrontLibrary> _heroLibrary;
    Inject<BattleFormationManager> _battleFormationManager;
    Inject<BattleFormationLevelManager> _battleFormationLevelManager;
    Inject<BattleAvatarManager> _battleAvatarManager;
    Inject<BattleRestrictionData> _battleRestrictionData;
    Inject<ILabyrinthParty, Maybe> _labyrinth;
    Inject<IHeroDetailPopup, Maybe> _ziviDetailPopup;
    Inject<ISpecialRulePanel, Maybe> _specialRule;
};

}  // namespace ZVK::Battle

#pragma once

#include "engine/DateTime.h"
#include "foundation/BaseUiHandler.h"
#include "records/Labyrinth.h"

namespace Engine {
class Animator;
class Button;
class Camera;
class Image;
class Screen;
class Text;
class Toggle;
class Tweens;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;
class Countdown;
class GameClock;
class IAudioManager;
class LabyrinthController;
class LabyrinthDataManager;
class LabyrinthElixirPopupUiHandler;
class LabyrinthFloorProgressHandler;
class LabyrinthHealingPopupUiHandler;
class LabyrinthHeroList;
class LabyrinthView;
class LocalizationObject;
class TutorialManager;
struct IUiLayerSaverService;
struct Landing;

struct ElixirUsageSuccessSignal : ISignal {
    std::string_view SoundName() const override { return "SFX_Heal"; }
};

// What lies over the labyrinth's scene: where the player stands, what waits behind the doors, how long this labyrinth
// stays, how the heroes are, and the elixir for them. While one of its panels is open, a still stands in for the scene.
class LabyrinthMenuUiHandler : public BaseUiHandler {
    COMPONENT(LabyrinthMenuUiHandler, BaseUiHandler)
public:
    using Doors = std::vector<Shared::LabyrinthRoom>;

    void SetLabyrinthMenu(const Doors& currentRoomDoors);  // for the room that is shown now
    void SetActiveAdaptableUIs(bool value);                // everything but the panels

    // ---- For the scene. The first two ask before the door that was tapped last is opened.
    void HealPopup();
    void ResurrectPopup(bool hasAnybodyFallen);
    void HealNoticePopup();
    void ResurrectNoticePopup(bool hadAnybodyFallen);
    void DoorLockedPopup();

    void OnBackButtonPressed() override;
    void QuitLabyrinth();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    void SetHeader();
    void SetZiviListView();
    void SetRoomLevelTexts(const Doors& doors);
    void LeaveWhenOver();
    void ScheduleNotification(DateTime resetTime) const;
    void Notice(const char* text);

    void OnZiviListToggled(bool isOn);
    void OnElixirToggled(bool isOn);
    void OnInformationButtonClicked();
    void SetPanelOpen(bool isOpen);
    void ProcessBackground();
    Routine ShowBackground();
    void SetCamerasOn(bool areOn);

    void OnElixirSuccess();
    void OnElixirInsufficient();
    void GoToStore();
    bool MayLeave() const;

    Ref<LocalizationObject> _floorIndicatorText, _roomIndicatorText;
    Ref<Countdown> _resetCountdownText;
    Ref<Text> _statText, _explorerLevelText;
    Ref<Animator> _roomIndicatorAnimator, _ziviListAnimator;
    std::vector<Ref<LocalizationObject>> _roomLevelTexts;  // by door; each on a sign of its own
    Ref<Button> _backButton, _storeButton, _informationButton;
    Ref<Toggle> _ziviListToggle, _elixirToggle;
    Ref<SceneObject> _doneNotice;  // once there is nothing left to do
    Ref<LabyrinthHeroList> _ziviList;
    std::vector<Ref<SceneObject>> _adaptableUI;
    Ref<Image> _rawImage;

    bool _isBackgroundActive = false;
    RoutineId _showing;
    Ref<Camera> _mainCamera, _fxCamera;

    Inject<LabyrinthController> _controller;
    Inject<LabyrinthDataManager> _labyrinthData;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<LabyrinthView> _view;
    Inject<LabyrinthFloorProgressHandler> _floorProgress;
    Inject<LabyrinthElixirPopupUiHandler> _elixirPopup;
    Inject<LabyrinthHealingPopupUiHandler> _healingPopup;
    Inject<TutorialManager> _tutorialManager;
    Inject<AnalyticDataManager> _analyticDataManager;
    Inject<IUiLayerSaverService> _uiLayerSaverService;
    Inject<Landing> _landing;
    Inject<SignalManager> _signalManager;
    Inject<Screen> _screen;
    Inject<Tweens> _tweens;
    Inject<GameClock> _clock;
};

}  // namespace ZVK

#include "modes/labyrinth/LabyrinthMenuUiHandler.h"

#include "data/player/Landing.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Screen.h"
#include "engine/Tweens.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/DateTimeUtility.h"
#include "foundation/GameClock.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/NotificationSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/TellOpened.h"
#include "foundation/UiLayerSaverService.h"
#include "integrations/analytics/AnalyticDataManager.h"
#include "modes/labyrinth/LabyrinthCameras.h"
#include "modes/labyrinth/LabyrinthController.h"
#include "modes/labyrinth/LabyrinthEnvironments.h"
#include "modes/labyrinth/LabyrinthFloorProgressHandler.h"
#include "modes/labyrinth/LabyrinthHeroList.h"
#include "modes/labyrinth/LabyrinthPopups.h"
#include "modes/labyrinth/LabyrinthView.h"
#include "views/Countdown.h"

#include <algorithm>

namespace ZVK {

using Shared::LabyrinthRoomType;

DEFINE_COMPONENT(LabyrinthMenuUiHandler,
    FIELDS(_floorIndicatorText, _roomIndicatorText, _resetCountdownText, _statText, _explorerLevelText,
        _roomIndicatorAnimator, _ziviListAnimator, _roomLevelTexts, _backButton, _storeButton, _informationButton,
        _ziviListToggle, _elixirToggle, _ziviList, _doneNotice, _adaptableUI, _rawImage),
    EVENTS())

void LabyrinthMenuUiHandler::OnCreate() {
    if (_audioManager) _audioManager->PlayBgm("BGM_GeneralMenu", -1, 1, BGMAudioType::CALM);  // not as in battle
    RegisterReturnEventSubscriber(*_signalManager);
    _signalManager->Subscribe<RegisterLabyrinthCameraSignal>(this, [this](const RegisterLabyrinthCameraSignal& signal) {
        _mainCamera = signal.MainCamera;
        _fxCamera = signal.FxCamera;
    });
    _screen->Resized.Add(On([this] {
        if (std::exchange(_isBackgroundActive, false)) ProcessBackground();  // the still would be stretched
    }));
    _elixirPopup->OnElixirSuccess.Add(On(&LabyrinthMenuUiHandler::OnElixirSuccess));
    _elixirPopup->OnElixirFailed.Add(On([this] {
        if (!_labyrinthData->IsRefusalTold) _signalManager->Fire(ShowPopupSignal("popup.labyrinth_use_elixir_failed"));
    }));
    _elixirPopup->OnElixirInsufficient.Add(On(&LabyrinthMenuUiHandler::OnElixirInsufficient));
    _backButton->Clicked.Add(On(&LabyrinthMenuUiHandler::QuitLabyrinth));
    _storeButton->Clicked.Add(On(&LabyrinthMenuUiHandler::GoToStore));
    _informationButton->Clicked.Add(On(&LabyrinthMenuUiHandler::OnInformationButtonClicked));
    _ziviListToggle->Changed.Add(On(&LabyrinthMenuUiHandler::OnZiviListToggled));
    _elixirToggle->Changed.Add(On(&LabyrinthMenuUiHandler::OnElixirToggled));
}

void LabyrinthMenuUiHandler::OnEnable() {
    StartRoutine(TellOpened(_signalManager.get(), "labyrinth_screen"));
    _signalManager->Fire(OpenUISignal(this));
}

void LabyrinthMenuUiHandler::OnDisable() { _signalManager->Fire(CloseUISignal(this)); }

// ---- The room

void LabyrinthMenuUiHandler::SetActiveAdaptableUIs(bool value) {
    for (const auto& part : _adaptableUI) part->SetActive(value);
}

void LabyrinthMenuUiHandler::SetLabyrinthMenu(const Doors& currentRoomDoors) {
    SetActiveAdaptableUIs(true);
    SetHeader();
    _doneNotice->SetActive(_view->IsComplete());
    _elixirToggle->Object().SetActive(!_view->IsComplete());  // there is no way on to drink for
    SetZiviListView();
    SetRoomLevelTexts(currentRoomDoors);
    DateTime resetTime = _clock->UtcNow() + _labyrinthData->LabyrinthTimeLeft();
    _resetCountdownText->CountTo(resetTime, On(&LabyrinthMenuUiHandler::LeaveWhenOver));
    ScheduleNotification(resetTime);
}

void LabyrinthMenuUiHandler::SetHeader() {
    const Shared::LabyrinthPlayerModel& player = *_labyrinthData->LabyrinthPlayerModel;
    _explorerLevelText->SetValue(std::to_string(player.ExplorerLevel));
    _statText->SetValue(
        std::to_string(static_cast<int>(LabyrinthDataManager::GetStatBoost(player.ExplorerLevel, true))) + "%");

    // Before the stairs, and after the last of them, the player stands in the last room of a floor. What the data show
    // is one floor ahead by then.
    int floor = std::min(player.Floor, _labyrinthData->MaxFloorIndex);
    int stairRoom = _labyrinthData->GetStairRoomIndex(floor);
    bool isAtStairs = _view->IsComplete() || _labyrinthData->UnfinishedRoomType == LabyrinthRoomType::Stairs;
    int room = isAtStairs ? stairRoom : _labyrinthData->CurrentRoomIndex;
    std::vector<int> bossRooms = _labyrinthData->GetBossRoomIndex(floor);

    _floorIndicatorText->SetTagValue("[floor]", std::to_string(floor + 1));
    _roomIndicatorText->SetTagValue("[room]", std::to_string(room + 1));
    _roomIndicatorText->SetStringID(std::ranges::count(bossRooms, room)     ? "HEADER_BOSS"
                                    : room != stairRoom                     ? "HEADER_ROOM"
                                    : floor < _labyrinthData->MaxFloorIndex ? "HEADER_STAIRS"
                                                                            : "HEADER_FINAL");
    _roomIndicatorAnimator->SetTrigger("Room Indicator");
    _floorProgress->Setup(room + 1, stairRoom + 1, bossRooms);
}

void LabyrinthMenuUiHandler::SetZiviListView() {
    _ziviList->Show([](float, float) { return true; }, true);
}

void LabyrinthMenuUiHandler::SetRoomLevelTexts(const Doors& doors) {
    for (const auto& label : _roomLevelTexts) label->Object().Parent()->SetActive(false);
    for (const Shared::LabyrinthRoom& door : doors) {
        if (door.DoorNo < 0 || static_cast<size_t>(door.DoorNo) >= _roomLevelTexts.size()) continue;
        LocalizationObject& label = *_roomLevelTexts[static_cast<size_t>(door.DoorNo)];
        switch (door.RoomType) {
            case LabyrinthRoomType::Battle:
            case LabyrinthRoomType::BossBattle:
                label.SetTagValue("[level]", std::to_string(door.Value));
                label.SetStringID(_labyrinthData->IsBossDoor(door.Value) ? "LABEL_DOOR_BOSS" : "LABEL_DOOR_LEVEL");
                break;
            case LabyrinthRoomType::Event: label.SetStringID("LABEL_DOOR_EVENT"); break;
            case LabyrinthRoomType::Challenge: label.SetStringID("LABEL_DOOR_CHALLENGE"); break;
            case LabyrinthRoomType::Heal: label.SetStringID("LABEL_DOOR_HEAL"); break;
            case LabyrinthRoomType::Resurrect: label.SetStringID("LABEL_DOOR_RESURRECT"); break;
            case LabyrinthRoomType::Stairs: label.SetStringID("LABEL_DOOR_STAIRS"); break;
            case LabyrinthRoomType::None: break;
        }
        label.Object().Parent()->SetActive(true);
    }
}

// The signs hang over their doors on every screen.
void LabyrinthMenuUiHandler::LateUpdate() {
    if (!_mainCamera || !_mainCamera->IsActiveAndEnabled()) return;
    auto doors = _view->CurrentEnvironmentHandler()->Doors();
    for (size_t i = 0; i < std::min(_roomLevelTexts.size(), doors.size()); ++i) {
        Vector3 place = _mainCamera->WorldToScreen(doors[i]->Sign().WorldPosition());
        _roomLevelTexts[i]->Object().Parent()->SetWorldPosition({place.X, place.Y, 0});
    }
}

// ---- How long this labyrinth stays

void LabyrinthMenuUiHandler::LeaveWhenOver() {
    if (!MayLeave()) return _resetCountdownText->CountTo(_clock->UtcNow(), On(&LabyrinthMenuUiHandler::LeaveWhenOver));
    _controller->KickWhenOver();  // an answer may have led into the next one already
}

void LabyrinthMenuUiHandler::ScheduleNotification(DateTime resetTime) const {
    DateTime now = _clock->ToLocal(_clock->UtcNow()), reset = _clock->ToLocal(resetTime);
    auto schedule = [&](const char* name, DateTime moment) {
        _signalManager->Fire(ScheduleNotificationsSignal(name, static_cast<int>((moment - now).TotalSeconds())));
    };
    // In the player's morning and evening after the new one has come, and in the evening before that.
    constexpr int Morning = 9, Evening = 17;
    schedule("labyrinth_reset", NextHour(reset, Morning));
    schedule("labyrinth_new_reminder", NextHour(reset, Evening));
    schedule("labyrinth_end_reminder", NextHour(reset, Evening + 1) - TimeSpan::FromDays(1));
}

// ---- The way out

bool LabyrinthMenuUiHandler::MayLeave() const { return !_controller->IsRequesting && !_view->IsOnTheWay(); }

void LabyrinthMenuUiHandler::QuitLabyrinth() {
    if (!MayLeave()) return;
    _signalManager->Fire(BackToCityMenuSignal());
    _signalManager->Fire(GlobalFadeOutSignal({_controller.get(), &LabyrinthController::QuitLabyrinth}));
}

void LabyrinthMenuUiHandler::OnBackButtonPressed() {
    if (_ziviListToggle->IsOn())
        _ziviListToggle->SetOn(false);
    else if (_elixirToggle->IsOn())
        _elixirToggle->SetOn(false);
    else
        QuitLabyrinth();
}

void LabyrinthMenuUiHandler::GoToStore() {
    if (_tutorialManager->IsFeatureLocked(TutorialMenuLock::GENERALSTORE))
        return _signalManager->Fire(ShowLockedFeaturePopupSignal(TutorialMenuLock::GENERALSTORE, true));
    if (!MayLeave()) return;
    _landing->QuickMenu = QuickMenu::GENERALSTORE;
    _landing->LeadsBackToLabyrinth = true;
    QuitLabyrinth();
}

// ---- Questions and notices

void LabyrinthMenuUiHandler::HealPopup() {
    _healingPopup->ShowLabyrinthHealingPopup(
        {_view.get(), &LabyrinthView::OpenDoor}, On([this] { _view->SetRoomSelectionAllowance(true); }));
}

void LabyrinthMenuUiHandler::ResurrectPopup(bool hasAnybodyFallen) {
    _signalManager->Fire(
        ShowChoicePopupSignal(hasAnybodyFallen ? "popup.labyrinth_resurrect_zivi" : "popup.labyrinth_nobody_fallen", {},
            {_view.get(), &LabyrinthView::OpenDoor}, On([this] { _view->SetRoomSelectionAllowance(true); })));
}

void LabyrinthMenuUiHandler::HealNoticePopup() { Notice("HEAL"); }
void LabyrinthMenuUiHandler::ResurrectNoticePopup(bool hadAnybodyFallen) {
    Notice(hadAnybodyFallen ? "RESSURECT" : "NOBODY_FALLEN");
}

void LabyrinthMenuUiHandler::Notice(const char* text) {
    ShowTimedPopupSignal notice;
    notice.Content = LocalizationManager::GetLocalizedString("RAW_LABYRINTH_INFORMATION", text);
    _signalManager->Fire(std::move(notice));
    SetZiviListView();
}

void LabyrinthMenuUiHandler::DoorLockedPopup() {
    LabyrinthEnvironmentHandler* room = _view->CurrentEnvironmentHandler();
    room->LockOtherDoors();
    _signalManager->Fire(ShowTimedPopupSignal(
        "popup.labyrinth_door_locked", {}, {room, [room] { room->SetRoomSelectionAllowance(true); }}));
}

void LabyrinthMenuUiHandler::OnInformationButtonClicked() {
    _view->SetAllInteractableState(false, true);
    _signalManager->Fire(ShowInformationSignal(
        InformationType::Labyrinth, On([this] { _view->RestoreAllTemporaryInteractableState(); })));
}

// ---- Panels

void LabyrinthMenuUiHandler::OnZiviListToggled(bool isOn) {
    SetPanelOpen(isOn);
    _ziviListAnimator->SetTrigger(isOn ? "Show" : "Hide");
    if (isOn) _ziviList->ScrollToTop();
    _signalManager->Fire(ButtonClickedSignal("labyrinth_zivi_list_toggle"));
}

void LabyrinthMenuUiHandler::OnElixirToggled(bool isOn) {
    SetPanelOpen(isOn);
    _elixirPopup->ToggleElixir(isOn);
    _signalManager->Fire(ButtonClickedSignal("labyrinth_elixir_toggle"));
}

// The other panel, if it was open, has closed before.
void LabyrinthMenuUiHandler::SetPanelOpen(bool isOpen) {
    ProcessBackground();
    if (isOpen)
        _view->SetAllInteractableState(false, true);
    else
        _view->RestoreAllTemporaryInteractableState();
}

void LabyrinthMenuUiHandler::ProcessBackground() {
    StopRoutine(_showing);
    if (_ziviListToggle->IsOn() || _elixirToggle->IsOn()) {
        _showing = StartRoutine(ShowBackground());
        return;
    }
    SetCamerasOn(true);
    _isBackgroundActive = false;
    _tweens->Fade(_rawImage->Object(), 0, 0.25f).Then(On([this] { _rawImage->Object().SetActive(false); }));
}

Routine LabyrinthMenuUiHandler::ShowBackground() {
    co_await EndOfFrame();
    _tweens->Kill(_rawImage->Object());
    _rawImage->Object().Opacity = 1;
    if (!std::exchange(_isBackgroundActive, true)) {
        // Of what both cameras see.
        uint32_t layers = std::exchange(_mainCamera->Layers, _mainCamera->Layers | _fxCamera->Layers);
        _rawImage->ShowTexture(_mainCamera->TakePicture());
        _mainCamera->Layers = layers;
    }
    _rawImage->Object().SetActive(_rawImage->Shown != nullptr);
    SetCamerasOn(!_rawImage->Shown);
}

void LabyrinthMenuUiHandler::SetCamerasOn(bool areOn) {
    if (CameraHandler* handler = _uiLayerSaverService->GetMainCameraHandler()) handler->ChangeCameraState(areOn);
    if (_fxCamera) _fxCamera->SetEnabled(areOn);
}

// ---- Elixirs

void LabyrinthMenuUiHandler::OnElixirSuccess() {
    _elixirToggle->SetOn(false);
    _signalManager->Fire(ElixirUsageSuccessSignal());
    _signalManager->Fire(ShowElixirUsedPopupSignal());
    SetZiviListView();
    _analyticDataManager->TrackLabyrinth_Elixir(
        _labyrinthData->CurrentFloorIndex + 1, _labyrinthData->LabyrinthPlayerModel->LabyrinthId);
}

void LabyrinthMenuUiHandler::OnElixirInsufficient() {
    _signalManager->Fire(
        ShowInsufficientResourcePopupSignal(DepletableResource::Elixir, On(&LabyrinthMenuUiHandler::GoToStore)));
}

}  // namespace ZVK

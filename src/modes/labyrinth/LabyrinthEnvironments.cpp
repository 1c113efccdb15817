#include "modes/labyrinth/LabyrinthEnvironments.h"

#include "data/heroes/HeroDataLibrary.h"
#include "engine/Pictures.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/StringExtensions.h"
#include "modes/labyrinth/LabyrinthCameras.h"
#include "modes/labyrinth/LabyrinthDataManager.h"
#include "modes/labyrinth/LabyrinthMenuUiHandler.h"
#include "modes/labyrinth/LabyrinthView.h"

namespace ZVK {

DEFINE_COMPONENT(LabyrinthEnvironmentHandler, FIELDS(_cameraAnimation), EVENTS())
DEFINE_COMPONENT(LabyrinthMainRoomEnvironmentHandler,
    FIELDS(_healIncident, _resurrectIncident, _eventIncident, _doorList, _lightingAnimator), EVENTS())
DEFINE_COMPONENT(LabyrinthChestEnvironmentHandler, FIELDS(_chestIncident), EVENTS())
DEFINE_COMPONENT(LabyrinthStaircaseEnvironmentHandler, FIELDS(_doorAnimator), EVENTS())
DEFINE_COMPONENT(LabyrinthFinalEnvironmentHandler, FIELDS(_doorAnimation), EVENTS())

// ---- All rooms

void LabyrinthEnvironmentHandler::OnCreate() { InitEnvironmentVariable(); }

void LabyrinthEnvironmentHandler::Add(LabyrinthIncident& incident, void (LabyrinthView::*use)()) {
    incident.OnInteracted.Add(On([this, &incident, use] {
        incident.SetActive(true, false);
        _tapped = &incident;
        (_view.get()->*use)();
    }));
    _interactables.push_back(&incident);
}

void LabyrinthEnvironmentHandler::ReturnIncident() {
    if (_tapped) _tapped->SetIncidentHasBeenUsed(false);
}

void LabyrinthEnvironmentHandler::SetDoorsInteractable(bool value, int unfinishedDoorIndex) {
    for (const auto& door : Doors()) {
        bool isOpenToChoice = unfinishedDoorIndex == -1 || unfinishedDoorIndex == door->DoorIndex();
        door->SetInteractable(value, false);
        door->SetSelectableMaterial(value && isOpenToChoice);
    }
}

void LabyrinthEnvironmentHandler::LockOtherDoors() {
    for (const auto& door : Doors()) door->SetInteractable(door->DoorIndex() == _unfinishedDoorIndex, false);
}

void LabyrinthEnvironmentHandler::SetAllInteractableState(bool value, bool temporary) {
    for (const auto& interactable : _interactables) interactable->SetInteractable(value, temporary);
}

void LabyrinthEnvironmentHandler::RestoreAllTemporaryInteractableState() {
    for (const auto& interactable : _interactables) interactable->RestoreTemporaryInteractableState();
}

void LabyrinthEnvironmentHandler::ResetAllInteractables() {
    for (const auto& interactable : _interactables) interactable->Reset();
}

void LabyrinthEnvironmentHandler::ResetCamera() { _cameraAnimation->ResetCameraDefault(); }

void LabyrinthEnvironmentHandler::ShowRewardLater(Callback<> onOKButton) {
    _signalManager->Fire(
        SetGlobalFadeInCallbackSignal(On([this, onOKButton] { _view->ShowRewardPopup(onOKButton); }), 0.5f));
}

// ---- Doors

void LabyrinthMainRoomEnvironmentHandler::InitEnvironmentVariable() {
    for (const auto& door : _doorList) {
        door->OnInteracted.Add(On(&LabyrinthMainRoomEnvironmentHandler::OnDoorInteracted));
        _interactables.push_back(door);
        door->OnRefused.Add(On([this] {
            for (const auto& incident : {_healIncident, _resurrectIncident, _eventIncident}) incident->Hop();
        }));
    }
    Add(*_healIncident, &LabyrinthView::HealFountainInteracted);
    Add(*_resurrectIncident, &LabyrinthView::ResurrectFountainInteracted);
    Add(*_eventIncident, &LabyrinthView::EventChestInteracted);
}

void LabyrinthMainRoomEnvironmentHandler::ResetView(
    const DoorRecords& currentRoomDoors, bool isLastBusinessDone, bool lastActionIsBattle, bool lastBattleWasWon) {
    int doorIndex = _labyrinthData->GetLastXDoorIndex(1);
    SetActiveState(true);
    SetLabyrinthEnvironment(currentRoomDoors, _labyrinthData->CurrentRoomType, _labyrinthData->UnfinishedRoomType,
        _labyrinthData->UnfinishedDoorIndex);
    _menu->SetActiveAdaptableUIs(false);
    if (!isLastBusinessDone) {
        // Back out of the door whose battle wasn't won.
        SetRoomSelectionAllowance(false);
        return StartEnvironmentAnimation(false, doorIndex, On([this, currentRoomDoors] {
            _menu->SetLabyrinthMenu(currentRoomDoors);
            SetRoomSelectionAllowance(true);
            ResetCamera();
        }));
    }
    ResetCamera();
    if (!lastActionIsBattle || !lastBattleWasWon) return _menu->SetLabyrinthMenu(currentRoomDoors);
    SetRoomSelectionAllowance(false);
    ShowRewardLater(On([this, currentRoomDoors] {
        _menu->SetLabyrinthMenu(currentRoomDoors);
        SetRoomSelectionAllowance(true);
    }));
}

LabyrinthIncident* LabyrinthMainRoomEnvironmentHandler::IncidentOf(RoomType roomType) const {
    switch (roomType) {
        case RoomType::Heal: return _healIncident.get();
        case RoomType::Resurrect: return _resurrectIncident.get();
        case RoomType::Event: return _eventIncident.get();
        default: return nullptr;
    }
}

void LabyrinthMainRoomEnvironmentHandler::SetLabyrinthEnvironment(
    const DoorRecords& currentRoomDoors, RoomType roomType, RoomType unfinishedRoomType, int unfinishedDoorIndex) {
    _unfinishedDoorIndex = unfinishedDoorIndex;
    ResetAllInteractables();
    for (const Shared::LabyrinthRoom& door : currentRoomDoors)
        if (door.DoorNo >= 0 && static_cast<size_t>(door.DoorNo) < _doorList.size())
            _doorList[static_cast<size_t>(door.DoorNo)]->ActivateDoor(door.RoomType, true);
    SetLighting(roomType);
    // The way on is closed until the player has used what stands here.
    LabyrinthIncident* incident = IncidentOf(roomType);
    bool isWaiting = incident && unfinishedRoomType == roomType;
    if (incident) incident->SetIncidentHasBeenUsed(!isWaiting);
    SetDoorsInteractable(!isWaiting, unfinishedDoorIndex);
}

// Through a door's paper one sees the master, or the first of those who wait there. While something stands here that
// waits for the player, the record still tells of the room before.
void LabyrinthMainRoomEnvironmentHandler::SetDoorsInteractable(bool value, int unfinishedDoorIndex) {
    LabyrinthEnvironmentHandler::SetDoorsInteractable(value, unfinishedDoorIndex);
    if (!value) return;
    for (const auto& door : _doorList) {
        std::string seen;
        for (const auto& enemy : _labyrinthData->GetEnemiesInDoor(door->DoorIndex()))
            if (LabyrinthDataManager::IsWaiting(enemy.get()) && (seen.empty() || enemy->Type == Shared::NPCType::Boss))
                seen = enemy->HeroId;
        auto hero = seen.empty() ? nullptr : _heroes->TryGetHeroFrontData(seen);
        std::string picture = hero ? "hero/" + ToLower(hero->DefaultSkinAssetId) + "/stage" : "";
        door->ShowFigure(_pictures->Has(picture) ? _pictures->Get(picture) : nullptr);
    }
}

void LabyrinthMainRoomEnvironmentHandler::SetLighting(RoomType roomType) {
    if (roomType == RoomType::BossBattle) roomType = RoomType::Battle;
    if (roomType == RoomType::Stairs) roomType = RoomType::None;
    if (roomType == RoomType::Challenge) roomType = RoomType::Event;
    _lightingAnimator->SetInt("LightingSetting", static_cast<int>(roomType));
}

void LabyrinthMainRoomEnvironmentHandler::OnDoorInteracted(int doorIndex) {
    if (_unfinishedDoorIndex != -1 && _unfinishedDoorIndex != doorIndex) return _menu->DoorLockedPopup();
    _view->DoorInteracted(doorIndex);
    SetRoomSelectionAllowance(false);
}

void LabyrinthMainRoomEnvironmentHandler::OnInitiateEventSuccess(Callback<> callback) {
    _eventIncident->StartInteractionAnimation(std::move(callback));
}

void LabyrinthMainRoomEnvironmentHandler::StartEnvironmentAnimation(
    bool isAdvancing, int doorIndex, Callback<> onAnimationDone) {
    _cameraAnimation->SetCameraAnimationTrigger(isAdvancing, doorIndex, std::move(onAnimationDone));
    if (doorIndex < 0 || static_cast<size_t>(doorIndex) >= _doorList.size()) return;
    LabyrinthDoor& door = *_doorList[static_cast<size_t>(doorIndex)];
    door.SetSelectableMaterial(true);  // its light falls on whoever walks through
    door.StartDoorAnimation(isAdvancing);
}

// ---- Chests

void LabyrinthChestEnvironmentHandler::InitEnvironmentVariable() {
    Add(*_chestIncident, &LabyrinthView::EventChestInteracted);
}

void LabyrinthChestEnvironmentHandler::OnInitiateStairsSuccess(Callback<> callback) {
    _chestIncident->StartInteractionAnimation(std::move(callback));
}

// ---- The stairs

void LabyrinthStaircaseEnvironmentHandler::ResetView(
    const DoorRecords&, bool, bool lastActionIsBattle, bool lastBattleWasWon) {
    SetActiveState(true);
    _menu->SetLabyrinthMenu({});
    _menu->SetActiveAdaptableUIs(false);
    ResetCamera();
    ResetAllInteractables();
    _chestIncident->SetIncidentHasBeenUsed(false);
    Callback<> goOn = On([this] {
        _menu->SetActiveAdaptableUIs(true);
        SetAllInteractableState(true, false);
    });
    if (!lastActionIsBattle || !lastBattleWasWon) return goOn();
    SetAllInteractableState(false, false);
    ShowRewardLater(goOn);
}

void LabyrinthStaircaseEnvironmentHandler::StartEnvironmentAnimation(bool isAdvancing, Callback<> onAnimationDone) {
    _cameraAnimation->SetCameraAnimationTrigger(isAdvancing, std::move(onAnimationDone));
    _doorAnimator->SetTrigger("DoorOpen");
}

// ---- The last room

void LabyrinthFinalEnvironmentHandler::ResetView(const DoorRecords&, bool, bool, bool) {
    SetActiveState(true);
    _menu->SetLabyrinthMenu({});
    ResetAllInteractables();
    bool isComplete = _view->IsComplete();
    _chestIncident->SetIncidentHasBeenUsed(isComplete);
    if (isComplete) return;
    SetAllInteractableState(false, false);
    _menu->SetActiveAdaptableUIs(false);
    StartEnvironmentAnimation(true, On([this] {
        SetAllInteractableState(true, false);
        _menu->SetActiveAdaptableUIs(true);
    }));
}

void LabyrinthFinalEnvironmentHandler::StartEnvironmentAnimation(bool, Callback<> onAnimationDone) {
    _doorAnimation->SetTrigger("DoorIdleClose", {}, {});
    _cameraAnimation->SetCameraAnimationTrigger(
        true, On([this, onAnimationDone] { _doorAnimation->SetTrigger("DoorOpen", {}, onAnimationDone); }));
}

}  // namespace ZVK

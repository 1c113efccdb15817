#pragma once

#include "modes/labyrinth/LabyrinthPieces.h"
#include "modes/labyrinth/LabyrinthSignals.h"

#include <span>

namespace ZVK {

class LabyrinthCameraAnimationHandler;
class LabyrinthMenuUiHandler;
class LabyrinthView;
struct IHeroFrontLibrary;

// The kinds of room: one with doors, the stairs to the next floor, and the last room of all. Each shows itself, moves
// the camera about, and hands taps to the view. What a kind doesn't have, it does nothing for.
struct ILabyrinthEnvironment {
    using DoorRecords = std::vector<Shared::LabyrinthRoom>;
    using RoomType = Shared::LabyrinthRoomType;

    virtual ~ILabyrinthEnvironment() = default;
    // Shows where the player stands, after what has happened last.
    virtual void ResetView(const DoorRecords& currentRoomDoors, bool isLastBusinessDone, bool lastActionIsBattle,
        bool lastBattleWasWon) = 0;
    virtual void SetLabyrinthEnvironment(const DoorRecords& currentRoomDoors, RoomType roomType,
        RoomType unfinishedRoomType, int unfinishedDoorIndex) = 0;
    // Open the chest, then call back.
    virtual void OnInitiateEventSuccess(Callback<> callback) = 0;
    virtual void OnInitiateStairsSuccess(Callback<> callback) = 0;
    // The way on, or back. The last action runs when the camera stands still.
    virtual void StartEnvironmentAnimation(bool isAdvancing, Callback<> onAnimationDone) = 0;
    virtual void StartEnvironmentAnimation(bool isAdvancing, int doorIndex, Callback<> onAnimationDone) = 0;
};

class LabyrinthEnvironmentHandler : public Component, public ILabyrinthEnvironment {
    COMPONENT(LabyrinthEnvironmentHandler, Component)
public:
    void ResetView(const DoorRecords&, bool, bool, bool) override {}
    void SetLabyrinthEnvironment(const DoorRecords&, RoomType, RoomType, int) override {}
    void OnInitiateEventSuccess(Callback<>) override {}
    void OnInitiateStairsSuccess(Callback<>) override {}
    void StartEnvironmentAnimation(bool, Callback<>) override {}
    void StartEnvironmentAnimation(bool, int, Callback<>) override {}

    virtual std::span<const Ref<LabyrinthDoor>> Doors() const { return {}; }  // by number
    void SetActiveState(bool value) { Object().SetActive(value); }
    void SetRoomSelectionAllowance(bool value) { SetDoorsInteractable(value, _unfinishedDoorIndex); }
    // All doors answer or none does. Those other than the unfinished one look as if they didn't.
    virtual void SetDoorsInteractable(bool value, int unfinishedDoorIndex);
    void LockOtherDoors();  // than the unfinished one
    void SetAllInteractableState(bool value, bool temporary);
    void RestoreAllTemporaryInteractableState();
    void ReturnIncident();  // the one tapped last can be used after all

protected:
    void OnCreate() override;
    virtual void InitEnvironmentVariable() {}
    void Add(LabyrinthIncident& incident, void (LabyrinthView::*use)());
    void ResetAllInteractables();
    void ResetCamera();
    // Shows what a won battle has brought, once the curtain is open.
    void ShowRewardLater(Callback<> onOKButton);

    Ref<LabyrinthCameraAnimationHandler> _cameraAnimation;
    int _unfinishedDoorIndex = -1;
    std::vector<Ref<LabyrinthInteractable>> _interactables;
    Ref<LabyrinthIncident> _tapped;
    Inject<LabyrinthView> _view;
    Inject<LabyrinthMenuUiHandler> _menu;
    Inject<LabyrinthDataManager> _labyrinthData;
    Inject<SignalManager> _signalManager;
};

// A wall with up to three doors. Behind some of them waits a fountain or a chest, which then stands in the next room.
class LabyrinthMainRoomEnvironmentHandler : public LabyrinthEnvironmentHandler {
    COMPONENT(LabyrinthMainRoomEnvironmentHandler, LabyrinthEnvironmentHandler)
public:
    void ResetView(const DoorRecords& currentRoomDoors, bool isLastBusinessDone, bool lastActionIsBattle,
        bool lastBattleWasWon) override;
    void SetLabyrinthEnvironment(const DoorRecords& currentRoomDoors, RoomType roomType, RoomType unfinishedRoomType,
        int unfinishedDoorIndex) override;
    void OnInitiateEventSuccess(Callback<> callback) override;
    void StartEnvironmentAnimation(bool isAdvancing, int doorIndex, Callback<> onAnimationDone) override;
    std::span<const Ref<LabyrinthDoor>> Doors() const override { return _doorList; }
    void SetDoorsInteractable(bool value, int unfinishedDoorIndex) override;

protected:
    void InitEnvironmentVariable() override;

private:
    void OnDoorInteracted(int doorIndex);
    LabyrinthIncident* IncidentOf(RoomType roomType) const;  // null for most rooms
    void SetLighting(RoomType roomType);

    Ref<LabyrinthIncident> _healIncident, _resurrectIncident, _eventIncident;
    std::vector<Ref<LabyrinthDoor>> _doorList;
    Ref<Animator> _lightingAnimator;
    Inject<IHeroFrontLibrary> _heroes;
    Inject<Pictures> _pictures;
};

// A room without doors, which ends with a chest.
class LabyrinthChestEnvironmentHandler : public LabyrinthEnvironmentHandler {
    COMPONENT(LabyrinthChestEnvironmentHandler, LabyrinthEnvironmentHandler)
public:
    void OnInitiateStairsSuccess(Callback<> callback) override;

protected:
    void InitEnvironmentVariable() override;

    Ref<LabyrinthIncident> _chestIncident;
};

// The end of a floor: the stairs lie behind a gate.
class LabyrinthStaircaseEnvironmentHandler : public LabyrinthChestEnvironmentHandler {
    COMPONENT(LabyrinthStaircaseEnvironmentHandler, LabyrinthChestEnvironmentHandler)
public:
    void ResetView(const DoorRecords& currentRoomDoors, bool isLastBusinessDone, bool lastActionIsBattle,
        bool lastBattleWasWon) override;
    void StartEnvironmentAnimation(bool isAdvancing, Callback<> onAnimationDone) override;

private:
    Ref<Animator> _doorAnimator;
};

// The end of the labyrinth: the last chest, behind a gate that opens for the player.
class LabyrinthFinalEnvironmentHandler : public LabyrinthChestEnvironmentHandler {
    COMPONENT(LabyrinthFinalEnvironmentHandler, LabyrinthChestEnvironmentHandler)
public:
    void ResetView(const DoorRecords& currentRoomDoors, bool isLastBusinessDone, bool lastActionIsBattle,
        bool lastBattleWasWon) override;
    void StartEnvironmentAnimation(bool isAdvancing, Callback<> onAnimationDone) override;

private:
    Ref<LabyrinthGenericAnimHandler> _doorAnimation;
};

}  // namespace ZVK
